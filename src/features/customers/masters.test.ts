/*
 * Follows doctors, hospitals, chemists and groups from a filled form to the stored rows and back.
 * Mostly, an entry becomes a request, the request passes through the wire format, a service works
 * on the database, and another service or plain SQL shows what came of it. Each test gets a
 * database of its own, but the steps within a test build on the rows of those before, so their
 * order counts. The edit tests send only the difference between two requests, which is how two
 * people can work on one record.
 */
import { beforeEach, expect, test } from 'vitest'
import { operations } from '../../../demo-server/operations/customers.ts'
import { openFirm, store } from '../../../demo-server/test-firm.ts'
import { business } from '../../business/index.ts'
import { FrameworkContext, nobody } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { getFirstDateOfMonth, getOpenEndDate, getToday } from '../../framework/days.ts'
import { copyBusinessData } from '../../framework/record.ts'
import { entryOf, type Service } from '../../framework/services.ts'
import { Sql } from '../../framework/sql.ts'
import { readRequest, writeRequest } from '../../framework/wire.ts'
import type { Position } from '../../platform/index.ts'
import { CustomerGroupingData } from '../../records/call-planning.ts'
import { CallManagerData } from '../../records/calls.ts'
import { Customer, CustomerContact, CustomerEducation } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { HospitalBedDetailsData, HospitalMasterData } from '../../records/hospitals.ts'
import { loadRecords } from '../../records/index.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { shell } from '../../shell/index.ts'
import { feature as calls } from '../calls/index.ts'
import { changesSince } from './changes.ts'
import { chemistEntryOf, chemistRequest } from './chemist-master.ts'
import { customerEditRequest, customerEntryOf } from './customer-edit.ts'
import { customerMasterRequest, type Sent } from './customer-master.ts'
import { ChemistEntry, CustomerEntry, HospitalEntry, ProgrammeCustomerEntry } from './entries.ts'
import { hospitalRequest } from './hospital-master.ts'
import { feature } from './index.ts'
import { programmeCustomerRequest } from './programme.ts'

let db: Database

// The city is there to be found by its name, the hospitals and chemists to be linked to. What else
// the tests count on, such as doctor D1 or Person 1, comes with the firm itself.
beforeEach(async () => {
  db = await openFirm({
    osp_city: [{ cityCode: 'KSP', cityName: 'Kesarpur', stateCode: 'SUV', countryCode: 'IN' }],
    sfa_hospital_master: ['H1', 'H2'].map(hospitalId => ({ hospitalId, hospitalName: hospitalId })),
    sfa_dealer_detail: ['C2', 'C3'].map(dealerCode => ({ dealerCode, dealerName: dealerCode })),
  })
})

/**
 * The app's own services are searched before the demo server's, so they win if both have the id.
 * Areas are loaded one after another, and the search stops at the first match.
 */
const service = async (id: string): Promise<Service | undefined> => {
  for (const areas of [business, feature, calls, shell].flatMap(({ services = {} }) => Object.values(services))) {
    const found = entryOf(await areas(), id)
    if (found) return found
  }
  for (const areas of Object.values(operations)) {
    const found = entryOf(await areas(), id)
    if (found) return found
  }
  return undefined
}
/** As a request that travels: what is empty doesn't arrive. */
async function run(id: string, { data = {}, lists = {} }: Partial<Sent> = {}): Promise<FrameworkContext> {
  const sent = new FrameworkContext()
  for (const [key, value] of Object.entries(data)) if (value) sent.addInputData(key, value)
  for (const [key, list] of Object.entries(lists)) if (list) sent.addInputListData(key, [...list])
  // A second context, so that the service sees only what came through the wire format and nothing
  // that was merely set on the sender's side.
  const context = new FrameworkContext()
  readRequest(writeRequest(sent), context, await loadRecords())
  // The services work for employee E1, whichever test calls them.
  context.session = { ...nobody, employeeCode: 'E1' }
  // An id that no service has runs nothing and gives the context back as it was read.
  await (await service(id))?.(context, db)
  return context
}
/**
 * One text for each row, its columns joined by commas in the order of the select. A null becomes
 * an empty text, as between the two commas in 'Customer,,pictures/anu.jpg'.
 */
const rows = (text: string) => db.rows(new Sql(text)).then(all => all.map(row => Object.values(row).join()))

const hospitals = ['H1', 'H2'].map(hospitalId => new HospitalMasterData().with({ hospitalId }))
/**
 * Only names for the city and the area, no codes. The city differs from the stored Kesarpur in its
 * capitals, so a save has to find it without regard to case.
 */
const place = {
  countryCode: 'IN',
  stateCode: 'SUV',
  cityName: 'KESARPUR',
  locationName: 'FORT GATE',
  pincode: '585109',
}
/**
 * A function, so that each caller has an entry of its own. Months count from 0: the anniversary is
 * 1 May 2010.
 */
const entered = () =>
  new CustomerEntry().with({
    ...place,
    customerName: 'ANU',
    specialityCode: 'CARD',
    qualification: 'MD',
    phone: '9876543210',
    hospitals,
    anniversary: new Date(2010, 4, 1),
    photo: 'pictures/anu.jpg',
    address: '4 New Road',
  })

test('a new doctor is there with all that belongs to it, and can be visited today', async () => {
  await store(db, { fw_list_value: [{ domain: 'SET_CURRENT_DATE_AS_FIRST_DATE', code: 'TRUE' }] })
  const { data, lists } = customerMasterRequest(entered(), { specialities: [], position: undefined })
  const group = new CustomerGroupingData().with({ groupID: 'G1' })
  // The group is put beside what the form sends, as customerMasterRequest isn't given it.
  const saved = await run('CUSTOMER_MASTER_SAVE_MOBILE_SERVICE', { data: { ...data, CUSTOMER_GROUPING: group }, lists })
  // A refusal would stand in the message, so an empty one means that the save went through.
  expect(saved.message).toBe('')

  const day = new CallManagerData().with({ accountManagerCode: 'AM1' })
  const parties = await run('LOAD_CALL_MANAGER_DATA', { data: { CALL_MANAGER_DETAIL: day } })
  // Found by name, because the entry has no code: the doctor gets it in the save, and the queries
  // below need it.
  const doctor = parties.list(CallManagerData, 'QUERY_DATA_LIST').find(({ partyName }) => partyName === 'ANU')
  expect(doctor?.locationName).toBe('FORT GATE')
  const code = doctor?.partyCode
  const month = getFirstDateOfMonth(new Date()).getTime()
  // Two rows, for H1 and H2, with two different ids, the earlier start being the first of the
  // month in milliseconds. SQLite allows the account manager beside the counts without grouping,
  // and takes it from the row with the smallest start date.
  expect(
    await rows(`select count(*), count(distinct id), min(startdate), accountmanagercode
    from sfa_customer_hospital_map where customercode = '${code}'`),
  ).toEqual([`2,2,${month},AM1`])
  // There is no condition, so this also shows that the save made one row and no more.
  expect(await rows('select customercode, startdate from sfa_customer_grouping_map')).toEqual([`${code},${month}`])
  // The typed city is the one that the firm knows; the area is new.
  expect(
    await rows(`select city, areaname from cm_postal_address join osp_location on areacode = location
    where addressownerid = '${code}'`),
  ).toEqual(['KSP,FORT GATE'])
  // The photo has its path on the device but no image path yet, which is why the check below finds
  // one upload pending.
  expect(
    await rows(`select ownertype, imagepath, localfilepath from sfa_customer_image_map where ownerid = '${code}'`),
  ).toEqual(['Customer,,pictures/anu.jpg'])
  expect((await run('CHECK_IMAGE_UPLOAD_PENDING_DETAILS')).outputListData.get('QUERY_DATA_LIST')).toHaveLength(1)
})

test('a programme cannot give a doctor the code of another', async () => {
  const employee = new EmployeeDetail()
  const entry = new ProgrammeCustomerEntry().with({ customerName: 'ANU', customerCode: 'D1', hospitals })
  // D1 is already the code of Dr 1. The message alone wouldn't do: the name is read afterwards to
  // show that the stored doctor wasn't overwritten.
  const refused = await run('SAVE_PROGRAMME_CUSTOMER', programmeCustomerRequest(entry, [], employee))
  expect(refused.message).toBe('The code D1 belongs to another doctor.')
  expect(await rows("select customername from sfa_customer where customercode = 'D1'")).toEqual(['Dr 1'])
  await run('SAVE_PROGRAMME_CUSTOMER', programmeCustomerRequest(entry.with({ customerCode: 'S9' }), [], employee))
  // A programme's doctor starts today, not on the first of the month like the doctor in the test
  // before.
  expect(await rows("select startdate from sfa_customer where customercode = 'S9'")).toEqual([
    `${getToday().getTime()}`,
  ])
})

test('a new hospital has its own id in every row, and only beds that were counted', async () => {
  // A bed type without a number wasn't counted, while 0 is a count. So ICU with 0 has to be stored
  // and GEN has to be dropped.
  const bed = (bedType: string, numberOfBed?: number) => new HospitalBedDetailsData().with({ bedType, numberOfBed })
  const entry = new HospitalEntry().with({
    ...place,
    hospitalName: 'RIVER CLINIC',
    beds: [bed('ICU', 0), bed('GEN')],
    contacts: [new CustomerContact().with({ contactPersonName: 'RAVI' })],
  })
  const route = new CustomerGroupingData().with({ groupID: 'G1' })
  // Built anew for each save, so that two hospitals of the same name are sent and not one request
  // twice.
  const request = () => hospitalRequest(entry, { employee: new EmployeeDetail(), position: undefined, route })
  await run('HOSPITAL_MASTER_SAVE_DATA', request())
  await run('HOSPITAL_MASTER_SAVE_DATA', request())
  const made = "select hospitalid from sfa_hospital_master where hospitalname = 'RIVER CLINIC'"
  expect(new Set(await rows(made)).size).toBe(2)
  // These are inner joins, so a hospital shows only if its beds, contact, group and account
  // manager all carry its id. Two hospitals with one bed row and one contact each give two rows;
  // had GEN been stored as well, there would be four.
  expect(
    await rows(`select beds.numberofbed, beds.bedtype, contact.contactpersonname, place, map.accountmanagercode from (${made}) made
      join sfa_hospital_master hospital on hospital.hospitalid = made.hospitalid
      join sfa_hospital_bed_details beds on beds.hospitalcode = made.hospitalid
      join sfa_customer_contact contact on contact.customercode = made.hospitalid
      join sfa_customer_grouping_map seat on seat.customercode = made.hospitalid
      join sfa_cust_acctmgr_map map on map.customercode = made.hospitalid`),
  ).toEqual(['0,ICU,RAVI,KESARPUR,AM1', '0,ICU,RAVI,KESARPUR,AM1'])
})

test('a new hospital without a route can be visited, too', async () => {
  const entry = new HospitalEntry().with({ ...place, hospitalName: 'RIVER CLINIC' })
  // The route is left out, so nothing puts the hospital into a group. It has to turn up among the
  // unplanned visits all the same.
  await run(
    'HOSPITAL_MASTER_SAVE_DATA',
    hospitalRequest(entry, { employee: new EmployeeDetail(), position: undefined }),
  )
  const day = new CallManagerData().with({ accountManagerCode: 'AM1' }).setPropertyValue('type', 'HOSPITAL')
  const parties = await run('LOAD_DCR_UNPLANNED_DATA_SERVICE', { data: { CALL_MANAGER_DETAIL: day } })
  const names = parties.list(CallManagerData, 'QUERY_DATA_LIST').map(({ partyName }) => partyName)
  // Other hospitals may be listed as well, so only the presence of this one is asked for.
  expect(names).toContain('RIVER CLINIC')
})

test('a group belongs to who made it, and keeps a name with quotes', async () => {
  // The start lies in 1970, so the group has long begun when it is listed.
  const group = new CustomerGroupingData().with({
    groupID: 'GID1',
    groupName: 'NORTH',
    groupType: 'Chemist',
    startDate: new Date(0),
  })
  await run('CUSTOMER_GROUPING_NAME_SAVE_SERVICE', { data: { TO_GET_GROUP_NAME: group } })
  // The name holds quotes and a piece that reads like SQL. Pasted into the statement, it would end
  // at a quote and could set another group id; it has to come back letter for letter, under GID1.
  const renamed = new CustomerGroupingData().with({ groupID: 'GID1', groupName: "O'NEILL'S', groupid = 'X" })
  await run('CUSTOMER_GROUPING_NAME_UPDATE_SERVICE', { data: { CUSTOMER_UPDATE_DATA: renamed } })
  const listed = await run('CUSTOMER_GROUPING_OFFLINE_SERVICE', { data: { CUSTOMER_GROUPING_INPUT: group } })
  const [first] = listed.list(CustomerGroupingData, 'QUERY_DATA_LIST')
  // Neither request names an employee, so the name has to be added on the answering side.
  expect([first?.groupID, first?.groupName, first?.employeeName]).toEqual(['GID1', renamed.groupName, 'Person 1'])
})

test('a new doctor stands at no place that the phone knows only roughly', () => {
  // With an accuracy of 2000 the position is too rough to be kept, so the latitude stays
  // undefined. Both request builders have to hold to this, and nothing needs to be sent to see it.
  const about = { specialities: [], position: { latitude: 17.6, longitude: 77.5, accuracy: 2000, time: 0 } }
  for (const requestOf of [customerMasterRequest, customerEditRequest])
    expect(requestOf(entered(), about).data.CUSTOMER).toMatchObject({ customerName: 'ANU', latitude: undefined })
})

// Two people open the same doctor and save one after the other from what each had opened. A field
// that one of them didn't touch must not be sent, or it would bring back a value that the other
// has replaced.
test("a doctor's form changes what its user has changed, and leaves a colleague's changes", async () => {
  const chemist = (dealerCode: string) => new DealerDetail().with({ dealerCode })
  const at = (latitude: number) => ({ latitude, longitude: 77.5 }) as Position
  const created = entered().with({ email: 'anu@clinic.example', chemists: [chemist('C2'), chemist('C3')] })
  await run('SAVE_Q_CUSTOMER_DETAILS', customerEditRequest(created, { specialities: [], position: at(17.6) }))
  // Goes the way of the form: the list, the chosen row, then the stored details. It returns the
  // record beside the entry, because a save needs both.
  const open = async () => {
    const list = await run('GET_CUSTOMER_ALL_LIST')
    const customer = list.list(Customer, 'QUERY_DATA_LIST').find(({ customerName }) => customerName === 'ANU')
    const answer = await run('CUSTOMER_MASTER_ONLOAD_SERVICE', { data: { SELECTED_CUSTOMER_DETAILS: customer } })
    const stored = answer.output(Customer, 'SELECTED_CUSTOMER_DETAILS') ?? new Customer()
    return { customer: stored, entry: customerEntryOf(answer) ?? new CustomerEntry() }
  }
  const save = ({ customer, entry }: Awaited<ReturnType<typeof open>>, change: Partial<CustomerEntry>) => {
    const about = { specialities: [], stored: { customer, chemists: entry.chemists ?? [] } }
    // Changes a copy, as the opened entry is what the changes are measured against. That also lets
    // a test save twice from one opening.
    const changed = copyBusinessData(entry, new CustomerEntry()).with(change)
    // The changed request is sent from latitude 12 and the one it is compared with has no
    // position. The doctor must still stay where he was entered, at 17.6.
    const sent = customerEditRequest(changed, { ...about, position: at(12) })
    return run(
      'UPDATE_CUSTOMER_DETAILS',
      changesSince(sent, customerEditRequest(entry, { ...about, position: undefined })),
    )
  }
  // Both open before either saves, so Meera's form keeps the old phone and email after Asha has
  // emptied them.
  const asha = await open()
  const meera = await open()
  const { startDate, endDate, chemists = [] } = asha.entry
  // The firm doesn't ask for the dates: he can be visited all the same.
  const day = { CALL_MANAGER_DETAIL: new CallManagerData().with({ accountManagerCode: 'AM1' }) }
  const parties = (await run('LOAD_CALL_MANAGER_DATA', { data: day })).list(CallManagerData, 'QUERY_DATA_LIST')
  expect(parties.map(({ partyName }) => partyName)).toContain('ANU')
  // The entry had no dates, so the save filled them in: from the first of this month to the open
  // end.
  expect([startDate, endDate]).toEqual([getFirstDateOfMonth(new Date()), getOpenEndDate()])
  // Undefined stands for a field that the user has emptied, and the shorter list for chemist C3
  // taken away.
  await save(asha, {
    qualification: undefined,
    dateOfBirth: new Date(1980, 4, 1),
    phone: undefined,
    email: undefined,
    chemists: chemists.slice(0, 1),
  })
  // Opened after Asha's save and before Meera's, so this form shows no phone, email or
  // qualification.
  const emptied = await open()
  await save(meera, { potential: 40, maritalStatus: 'Single' })
  const { customer, entry } = await open()
  expect(entry).toMatchObject({ potential: 40, dateOfBirth: new Date(1980, 4, 1), maritalStatus: 'Single' })
  // Meera's form still held these three when she saved. They stay empty because she hadn't changed
  // them.
  expect([entry.email, entry.qualification, entry.phone]).toEqual([undefined, undefined, undefined])
  expect([entry.chemists?.map(({ dealerCode }) => dealerCode), customer.latitude]).toEqual([['C2'], '17.6'])

  // The second save comes from Meera's first opening, where the phone is still 9876543210. Only
  // her email may go out, or the new phone would be lost.
  await save(emptied, { phone: '9000000001' })
  await save(meera, { email: 'new@clinic.example' })
  const last = await open()
  expect([last.entry.phone, last.entry.email]).toEqual(['9000000001', 'new@clinic.example'])

  // What he has studied is entered once and stays until it is taken away; lists show where he has moved to.
  const study = new CustomerEducation().with({ university: 'Pune', courseName: 'MD' })
  await save(last, { education: [study], locationCode: 'NORTH' })
  const taught = await open()
  // Saves something else, to see that the study is neither dropped nor stored a second time.
  await save(taught, { potential: 50 })
  const again = await open()
  expect(again.entry.education?.map(({ courseName }) => courseName)).toEqual(['MD'])
  // A study that has nothing left but its id is one to take away.
  await save(again, { education: again.entry.education?.map(({ id }) => new CustomerEducation().with({ id })) ?? [] })
  expect((await open()).entry.education).toEqual([])
  expect(await rows("select location from sfa_customer where customername = 'ANU'")).toEqual(['NORTH'])

  // The code is changed on the opened record, so the request names a doctor outside the territory.
  // It is refused even though no field was changed.
  last.customer.customerCode = 'D9'
  expect((await save(last, {})).message).toBe('This doctor is not in your territory.')
})

test("a chemist's form does so, too", async () => {
  // Here the city and the area come with their codes, so neither has to be found by name.
  const city = { ...place, cityCode: 'KSP', locationCode: 'KSP1', address: '1 Lane' }
  const created = new ChemistEntry().with({ ...city, chemistName: 'CORNER', contactPerson: 'ANU', tinNumber: 'T1' })
  await run('SAVE_DATA_SERVICE', chemistRequest(created.with({ endDate: getOpenEndDate() })))
  const open = async () => {
    const list = (await run('GET_CHEMIST_ALL_LIST')).list(DealerDetail, 'QUERY_DATA_LIST')
    const data = { SELECTED_CHMEIST_DETAILS: list.find(({ dealerName }) => dealerName === 'CORNER') }
    const answer = await run('CHEMIST_MASTER_DETAILS_ONLOAD_SERVICE', { data })
    // If the chemist isn't found, an empty record takes its place and the expectations below fail
    // on its fields.
    const [stored = new DealerDetail()] = answer.list(DealerDetail, 'CHEMIST_MASTER_DETAILS_LIST_FOR_MODIFY')
    return stored
  }
  // Two entries are made from the one stored record: the first takes the change, the second shows
  // how the form was opened.
  const save = (stored: DealerDetail, change: Partial<ChemistEntry>) =>
    run(
      'UPDATE_DATA_SERVICE',
      changesSince(
        chemistRequest(chemistEntryOf(stored).with(change), stored),
        chemistRequest(chemistEntryOf(stored), stored),
      ),
    )
  const opened = await open()
  await save(opened, { contactPerson: undefined, phone: '9000000001' })
  // Saved from the same opening, where the contact person is still ANU. He must not come back, the
  // phone must stay, and the address, which neither save touches, must be as it was entered.
  await save(opened, { tinNumber: undefined, landmark: 'Gate' })
  const { contactPerson, phone, tinNumber, landmark, address } = chemistEntryOf(await open())
  expect([contactPerson, phone, tinNumber, landmark, address]).toEqual([
    undefined,
    '9000000001',
    undefined,
    'Gate',
    '1 Lane',
  ])
})
