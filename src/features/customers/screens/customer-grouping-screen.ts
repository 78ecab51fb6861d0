import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { getFirstDateOfMonth, getOpenEndDate } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { copyBusinessData } from '../../../framework/record.ts'
import { SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { hinted } from '../../../shell/widgets/hinted.ts'
import { asking } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { MobileTextField } from '../../../toolkit/text-field.ts'

export type GroupedParty = 'Customer' | 'Chemist' | 'Hospital'

const texts: Record<GroupedParty, [title: string, heading: string]> = {
  Customer: ['Customer Grouping', 'Customer '],
  Chemist: ['Retailer Grouping', 'Retailer '],
  Hospital: ['New Hospital Route', 'Hospital: '],
}

interface NameQuestion {
  caption: string
  label: string
  button: string
  name?: string | undefined
  /** What is wrong with the name; the dialog stays until it is mended. */
  fault: (name: string) => string | undefined
}

const askName = ({ caption, label, button, name, fault }: NameQuestion): Promise<string | undefined> =>
  asking(caption, (dialog, answer) => {
    const field = hinted(new MobileTextField(), label)
    field.setTextFieldCase('UPPER')
    field.setTextFieldValue(name ?? null)
    field.setFieldAutofocus(true)
    const ok = new MobileButton(button, () => {
      const typed = field.getTextFieldValue()?.trim() ?? ''
      const why = fault(typed)
      if (why) showAlert(why)
      else answer(typed)
    })
    dialog.add(field, new RowPanel('dialog-buttons').add(ok))
  })

/** What is wrong with a group's new name. */
function renameFault(name: string, group: CustomerGroupingData, all: readonly CustomerGroupingData[]) {
  const same = (other: CustomerGroupingData): boolean => is(other.groupName, name)
  if (!name) return ' Group Name is Mandatory !'
  if (same(group)) return ' Group Name Should not be Same as Previous..'
  return all.some(same) ? ' Warning ! Group Name already Exists..' : undefined
}

/** The groups and routes into which parties of one type are put for planning. */
export class CustomerGroupingScreen extends PartyListScreen<CustomerGroupingData> {
  constructor(groupType: GroupedParty) {
    const [title, heading] = texts[groupType]
    super({
      pageId: 'CustomerGroupingScreen',
      title,
      record: CustomerGroupingData,
      load: () =>
        request('COMMON', 'CUSTOMER_GROUPING_OFFLINE_SERVICE', {
          CUSTOMER_GROUPING_INPUT: new CustomerGroupingData().with({ groupType }),
        }),
      heading: () => heading,
      empty: 'No data retrieved',
      card: {
        lines: group => [
          `${this.parties.indexOf(group) + 1}. ${group.groupName}`,
          group.employeeName,
          group.divisionName,
        ],
        taps: () => (this.#mayRename ? { edit: group => this.#rename(group) } : {}),
      },
      tools: () => [['resources/images/addbuttonwhite.png', 'Add', () => this.#add(groupType)]],
    })
  }

  get #mayRename(): boolean {
    const [known] = this.answer?.list(SystemParameterData, 'GROUP_NAME_UPDATE') ?? []
    return is(known?.value, 'true')
  }

  async #add(groupType: GroupedParty): Promise<void> {
    const groupName = await askName({
      caption: 'New Customer Grouping',
      label: 'Group Name',
      button: 'Ok',
      fault: name => (name ? undefined : 'Please select group name '),
    })
    if (!groupName) return
    const group = new CustomerGroupingData().with({
      groupID: newPrefixedRecordId('GID'),
      groupName,
      groupType,
      approvalStatus: 'New',
      status: 'Active',
      startDate: getFirstDateOfMonth(new Date()),
      endDate: getOpenEndDate(),
    })
    await this.#save('CUSTOMER_GROUPING_NAME_SAVE_SERVICE', 'TO_GET_GROUP_NAME', group, this.saving)
  }

  async #rename(group: CustomerGroupingData): Promise<void> {
    const groupName = await askName({
      caption: 'Edit Group Name',
      label: 'Edit Group Name',
      button: 'UPDATE',
      name: group.groupName,
      fault: name => renameFault(name, group, this.parties),
    })
    if (!groupName) return
    const renamed = copyBusinessData(group, new CustomerGroupingData()).with({ groupName })
    await this.#save('CUSTOMER_GROUPING_NAME_UPDATE_SERVICE', 'CUSTOMER_UPDATE_DATA', renamed)
  }

  async #save(service: string, key: string, group: CustomerGroupingData, saving?: string): Promise<void> {
    const answer = await request('COMMON', service, { [key]: group }, { saving })
    if (!answer.ok) return
    showToast('Group Name saved successfully.', 2000)
    this.reload()
  }
}
