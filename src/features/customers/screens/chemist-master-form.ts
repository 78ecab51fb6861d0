import type { FieldSettings } from '../../../business/parties/master-rules.ts'
import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import { placeFields } from '../../../business/parties/place-lists.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getOpenEndDate } from '../../../framework/days.ts'
import { User } from '../../../framework/records/security.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { currentAccountManager, getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { type FieldCheck, mobileFault } from '../../../shell/widgets/field-checks.ts'
import { changesSince } from '../changes.ts'
import { chemistChecks, chemistEntryOf, chemistRequest } from '../chemist-master.ts'
import { ChemistEntry } from '../entries.ts'
import { askServer, isLocked, lockOf } from './ask-server.ts'

const module = 'CHEMIST_MASTER_ONLINE_MODULE'

/** Registers a chemist on the server, changes one, or only shows it. */
export class ChemistMasterFormScreen extends MasterScreen<ChemistEntry> {
  #chemist: DealerDetail | undefined

  constructor(chemist?: DealerDetail, viewOnly = false) {
    super({
      pageId: 'CHEMIST_MASTER_FORM',
      title: chemist?.dealerName ?? 'New Chemist',
      entry: ChemistEntry,
      saved: `Chemist details ${chemist ? 'updated' : 'created'} successfully.`,
      places: { fixedPincode: true },
      modifies: Boolean(chemist),
      viewOnly,
    })
    this.#chemist = chemist
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    const data = {
      ACC_MANAGER: currentAccountManager,
      USER: new User().with({ employeeID: getLoggedInEmployee().employeeCode }),
      LOCK_TYPE_DETAILS: lockOf('Chemist Master'),
      SELECTED_CHMEIST_DETAILS: this.#chemist,
    }
    return request(module, 'CHEMIST_MASTER_DETAILS_ONLOAD_SERVICE', data, { action: true, remote: true })
  }

  protected sections(settings: FieldSettings): MasterSection<ChemistEntry>[] {
    const places = {
      countryCode: 'Country *',
      stateCode: 'State *',
      districtCode: settings.hasDistricts ? 'District *' : undefined,
      cityCode: 'City *',
      locationCode: 'Area *',
      address: 'Address *',
      pincode: 'Pincode *',
      landmark: 'Landmark',
    }
    return [
      {
        title: 'Chemist Details',
        open: true,
        fields: [
          { kind: 'text', key: 'chemistName', hint: 'Chemist Name*', upper: true },
          { kind: 'text', key: 'contactPerson', hint: 'Contact Person', upper: true, named: 'Contact Person' },
          { kind: 'date', key: 'endDate', hint: 'End Date', required: true },
          { kind: 'check', key: 'isCFormAvail', label: 'isCFormAvailable', named: 'isCFormAvailable' },
          { kind: 'text', key: 'tinNumber', hint: 'TIN Number', named: 'TIN Number' },
          { kind: 'date', key: 'tinDate', hint: 'TIN Date', named: 'TIN Date' },
          { kind: 'text', key: 'cstNumber', hint: 'CST Number', named: 'CST Number' },
          { kind: 'date', key: 'cstDate', hint: 'CST Date', named: 'CST Date' },
        ],
      },
      {
        title: 'Chemist Address',
        fields: [
          ...placeFields(places),
          { kind: 'phone', key: 'phone', hint: 'Mobile No ', check: mobileFault, named: 'Mobile No' },
          { kind: 'email', key: 'email', hint: 'E-Mail', named: 'E-Mail' },
        ],
      },
    ]
  }

  protected checks(settings: FieldSettings, before: ChemistEntry | undefined): FieldCheck<ChemistEntry>[] {
    return chemistChecks(settings, before)
  }

  protected override fresh(): ChemistEntry {
    const isCFormAvail = this.settings?.shows('isCFormAvailable')
    return new ChemistEntry().with({ endDate: getOpenEndDate(), isCFormAvail })
  }

  protected override canSave(answer: FrameworkContext): boolean {
    return !isLocked(answer)
  }

  protected override opened(answer: FrameworkContext): ChemistEntry | undefined {
    const [stored] = answer.list(DealerDetail, 'CHEMIST_MASTER_DETAILS_LIST_FOR_MODIFY')
    // The list's record has only what the list shows.
    this.#chemist = stored ?? this.#chemist
    return stored && chemistEntryOf(stored)
  }

  protected send(entry: ChemistEntry, before: ChemistEntry | undefined): Promise<FrameworkContext> {
    const now = new Date()
    const all = chemistRequest(entry, this.#chemist, now)
    const sent = before ? changesSince(all, chemistRequest(before, this.#chemist, now)) : all
    return askServer(module, this.#chemist ? 'UPDATE_DATA_SERVICE' : 'SAVE_DATA_SERVICE', sent, this.saving)
  }
}
