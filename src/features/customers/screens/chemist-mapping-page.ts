import type { DealerDetail } from '../../../records/dealers.ts'
import { rowTexts } from '../../../shell/widgets/rows.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'

/** Ticks the chemists of a doctor. Those that the firm has mapped already are taken away in the doctor's form only. */
export class ChemistMappingPage extends TickPage<DealerDetail> {
  constructor(
    found: readonly DealerDetail[],
    mapped: readonly DealerDetail[],
    done: (ticked: DealerDetail[]) => void,
    stored: readonly DealerDetail[] = [],
  ) {
    const codes = mapped.map(({ dealerCode }) => dealerCode)
    const fixed = stored.map(({ dealerCode }) => dealerCode)
    super({
      pageId: 'Chemist Mapping Details',
      title: 'Chemist Details',
      search: 'Chemist Name',
      rows: found,
      key: chemist => chemist.dealerCode,
      text: chemist => chemist.dealerName,
      row: chemist => rowTexts(chemist.dealerName, chemist.locationName),
      ticked: ({ dealerCode }) => codes.includes(dealerCode),
      fixed: ({ dealerCode }) => fixed.includes(dealerCode) && codes.includes(dealerCode),
      done,
    })
  }
}
