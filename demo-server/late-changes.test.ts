/*
 * Plays out conflicts between phones that changed the same plan without knowing of each other.
 * Each test starts with a new server and new phones, lets the phones work on their own databases,
 * and then synchronises them in a chosen order. That order decides the outcome: what reaches the
 * server first stands, and a change based on an older state is refused with a message. The tests
 * then compare the rows on the server and on the phones.
 */
import { beforeEach, expect, test } from 'vitest'
import { activitySaves } from '../src/features/campaigns/services/activity-saves.ts'
import { approvalServices } from '../src/features/campaigns/services/approvals.ts'
import { moveMonth } from '../src/features/planner/services/month-status.ts'
import { FrameworkContext, nobody } from '../src/framework/context.ts'
import { getToday } from '../src/framework/days.ts'
import { Decimal } from '../src/framework/decimal.ts'
import { ListValue } from '../src/framework/records/foundation.ts'
import { sql } from '../src/framework/sql.ts'
import { CampActivityDetails, CampaignApproval } from '../src/records/campaigns.ts'
import { type DemoServer, startServer } from './server.ts'
import { ask } from './test-firm.ts'
import { openPhone, type Phone } from './test-phone.ts'

const today = getToday()
/**
 * Gives one row for each approval step, with the plan's own columns repeated. The level is
 * compared as a number, highest first, so the step at level 3 comes before the one at level 2.
 */
const plans = sql`select plan.id, estimationcost as cost, campapprovalstatus as status, hierachylevel as level,
    approverstatus as step, plan.lastmodifiedon as changed
  from sfa_camp_activity_details plan join sfa_camp_approval_status on campactid = plan.id order by cast(hierachylevel as int) desc`

let server: DemoServer
let asha: Phone
let tablet: Phone
let meera: Phone

beforeEach(async () => {
  server = await startServer(undefined, ['people', 'places'])
  await server.db.write([
    sql`insert into sfa_camp_master(id, campcode, campname) values('C1', 'C1', 'Heart Check')`,
    sql`insert into fw_list_value(id, domain, code, description) values(1, 'CAMP_APPROVAL_TYPE', '01', '10000')`,
    // Above Meera stands Kiran.
    sql`update sfa_account_manager_relation set parentacmcode = iif(accountmanagercode = 'AM3', 'AM4', null)
      where accountmanagercode in ('AM3', 'AM4')`,
    sql`insert into sfa_callplanner_status(id, accountmanagercode, month, year, processstatus, createdon)
      values(7, 'AM1', ${today.getMonth() + 1}, ${today.getFullYear()}, 'REVIEW', ${today})`,
  ])
  asha = await openPhone(server)
  tablet = await openPhone(server)
  meera = await openPhone(server, 'meera')
})

/**
 * This doesn't just read messages: it runs a whole synchronisation, which uploads the phone's
 * changes. The order of these calls in the tests is therefore part of what is tested.
 */
const told = async (phone: Phone) => (await phone.synchronise()).returnStatus.messages.map(({ message }) => message)
/**
 * Holds exactly one message, so being told twice about the same plan would fail as well.
 */
const late = [expect.stringMatching(/^The (campaign Heart Check|plan of \d+\/\d+) was changed or decided on meanwhile/)]

/**
 * Works on a phone's database or the server's. If a plan is there already, its id is passed on and
 * the plan is changed; on an empty table the id stays undefined and a new plan is made.
 */
async function save({ db }: Pick<Phone, 'db'>, cost: number): Promise<void> {
  const [known] = await db.rows(plans)
  const activity = new CampActivityDetails().with({
    id: known ? String(known.id) : undefined,
    campCode: 'C1',
    campType: 'PLANNED',
    campStatus: 'PENDING',
    campPlanFromDate: today,
    campPlanToDate: today,
    estimationCost: Decimal.from(cost),
  })
  const answer = await ask(db, activitySaves.CAMP_ACTIVITY_SAVE_DATA, { CAMP_ACTIVITY_DETAILS_INSERT_DATA: activity })
  expect(answer.message).toBe('Campaign details saved successfully')
}

/**
 * Approves the step that waits for this employee, as that phone knows it. The time of the last
 * change comes from the phone's own copy, so the decision refers to the plan its user has seen.
 * Despite the service's name the step ends as APPROVED here.
 */
async function approve({ db }: Phone, employee: number): Promise<void> {
  const [step] = await db.rows(sql`select id from sfa_camp_approval_status
    where approverstatus = 'PENDING' and approvercode = ${`E${employee}`}`)
  const [plan] = await db.rows(plans)
  const seen = { id: String(step?.id), lastModifiedOn: plan?.changed ? new Date(Number(plan.changed)) : undefined }
  const CAMP_REJECT_INPUT_DATA = new CampaignApproval().with(seen)
  const answer = await ask(db, approvalServices.CAMP_REJECT_SERVICE, { CAMP_REJECT_INPUT_DATA }, employee)
  expect(answer.ok).toBe(true)
}

test('a decision counts for the plan that was seen, and stays when somebody changes an older one', async () => {
  for (const phone of [asha, tablet, meera]) await phone.synchronise()
  await save(server, 5000)
  for (const phone of [asha, tablet, meera]) expect(await told(phone)).toEqual([])

  // Asha raises the cost from 5000 to 19500 while Meera, whose phone still shows 5000, approves.
  // Asha synchronises first, so Meera's decision is refused, and her phone gets the new cost with
  // the step pending again.
  await save(asha, 19_500)
  await approve(meera, 3)
  expect([await told(asha), await told(meera)]).toEqual([[], late])
  const raised = [{ cost: '19500', status: 'PENDING', level: '3', step: 'PENDING' }]
  for (const { db } of [server, meera]) expect(await db.rows(plans)).toMatchObject(raised)

  // The answer to the upload is lost.
  await approve(meera, 3)
  // The server has taken the approval, but the phone never learns of it and sends it once more
  // later. That repetition must not count as late, which is why Meera is told nothing below.
  meera.line = exchange => (exchange === 1 ? { lost: 'answer' } : {})
  await meera.synchronise()
  meera.line = () => ({})
  // The tablet last synchronised when the cost was 5000, so its change to 7000 knows neither the
  // 19500 nor the approval.
  await save(tablet, 7000)
  expect([await told(meera), await told(tablet)]).toEqual([[], late])
  const decided = [
    { cost: '19500', status: 'PENDING', level: '3', step: 'APPROVED' },
    { cost: '19500', status: 'PENDING', level: '2', step: 'PENDING' },
  ]
  for (const { db } of [server, tablet, meera]) expect(await db.rows(plans)).toMatchObject(decided)
})

test('a month that was returned is not approved by who has it as it was', async () => {
  // A second phone of the same user: what counts is the state each phone holds, not who decides.
  const other = await openPhone(server, 'meera')
  for (const phone of [meera, other]) await phone.synchronise()
  const move = async ({ db }: Phone, code: string) => {
    const context = new FrameworkContext()
    context.session = { ...nobody, employeeCode: 'E3' }
    const month = await moveMonth(context, db, 'AM1', today, new ListValue().with({ code }), 'Two days are missing')
    // On the phone itself both moves succeed, even the outdated approval; only the synchronisation
    // can find the conflict.
    expect(month?.processStatus).toBe(code === 'RETURN' ? 'RETURN' : 'APPROVED')
  }
  await move(meera, 'RETURN')
  await move(other, 'APPROVE')
  expect([await told(meera), await told(other)]).toEqual([[], late])
  // The phone that was refused must hold the returned month, too, and not keep its own approval.
  for (const { db } of [server, other])
    expect(await db.value(sql`select processstatus from sfa_callplanner_status`)).toBe('RETURN')
})
