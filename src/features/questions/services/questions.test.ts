import { expect, test } from 'vitest'
import { startServer } from '../../../../demo-server/server.ts'
import { ask, openFirm } from '../../../../demo-server/test-firm.ts'
import { openPhone } from '../../../../demo-server/test-phone.ts'
import { addDays, getOpenEndDate, getToday } from '../../../framework/days.ts'
import { Sql, sql } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmailAddress, Phone } from '../../../records/contact.ts'
import { CqmAnswerDetails, CqmData } from '../../../records/customer-questions.ts'
import { checkEmail, checkPhone } from '../contact-checks.ts'
import { questionServices } from './customer-questions.ts'

test.each([
  ['9876543210', ''],
  ['987-654-3210', ''],
  ['(987) 654-3210', 'Please Enter Valid Phone Number '],
  ['98765', 'Please Enter Valid Phone Number'],
  ['98765432100', 'Please Enter Valid Phone Number'],
])('phone number %s', (phone, fault) => {
  expect(checkPhone(phone)).toBe(fault)
})

test.each([
  ['rao@clinic.co.in', true],
  ['rao.k+1@clinic.org', true],
  ['rao@a.b.c.org', false],
  ['rao@clinic.place', false],
  ['rao clinic.org', false],
])('e-mail address %s', (address, isValid) => {
  expect(!checkEmail(address)).toBe(isValid)
})

test('a customer’s questions and contacts are stored together, and nobody else’s number changes', async () => {
  const db = await openFirm({
    cm_phone: [
      { addressOwnerType: 'Hospital', addressOwnerID: 'D1', phoneNo: '111' },
      { addressOwnerType: 'Customer', addressOwnerID: 'D1', phoneNo: '000', endDate: new Date(2020, 0, 1) },
      { addressOwnerType: 'Customer', addressOwnerID: 'D1', phoneNo: '222', endDate: addDays(getToday(), 1) },
      { addressOwnerType: 'Customer', addressOwnerID: 'D1', phoneNo: '333' },
    ],
  })
  const list = async (): Promise<(string | undefined)[][]> => {
    const answer = await ask(db, questionServices.LOAD_CQM_SCREEN_DATA)
    const customers = answer.list(CallManagerData, 'CQM_CUSTOMER_RESULT_LIST')
    return customers.slice(0, 2).map(({ customerCode, phoneNumber, emailId }) => [customerCode, phoneNumber, emailId])
  }
  expect(await list()).toEqual([
    ['D1', '222', undefined],
    ['D2', undefined, undefined],
  ])
  const save = (texts: string[], data: Record<string, unknown>) =>
    ask(
      db,
      (context, database) => {
        const questions = texts.map(questiondesc => new CqmData().with({ customercode: 'D1', questiondesc }))
        context.addInputListData('CQM_QUESTION_LIST', questions)
        return questionServices.CQM_QUESTION_SAVE_DATA?.(context, database)
      },
      data,
    )
  await save(["Isn't it <b>bitter</b>?", 'How long?'], {
    PHONE_NO: new Phone().with({ addressOwnerID: 'D1', phoneNo: '9876543210' }),
    EMAIL_ID: new EmailAddress().with({ addressOwnerID: 'D1', emailID: 'a@b.in' }),
  })
  expect((await list())[0]).toEqual(['D1', '9876543210', 'a@b.in'])
  expect(await db.value(new Sql("select enddate from cm_phone where phoneno = '9876543210'"))).toBe(+getOpenEndDate())
  const phones = await db.rows(new Sql('select phoneno from cm_phone order by id'))
  expect(phones.map(row => row.phoneno)).toEqual(['111', '000', '9876543210', '333'])

  const asked = await ask(db, questionServices.RETRIEVE_CQM_QUESTIONS_SERVICE, {
    LOAD_QUESTIONS: new CqmData().with({ customercode: 'D1' }),
  })
  const questions = asked.list(CqmData, 'QUESTION_LIST_RESULT')
  expect(questions.map(question => [question.questiondesc, question.status, question.empcode])).toEqual([
    ["Isn't it <b>bitter</b>?", 'open', 'E1'],
    ['How long?', 'open', 'E1'],
  ])

  // Answers may name a question in other letters.
  await db.write([
    new Sql(`insert into sfa_cqm_answer_details(answerid, questionid, answerdesc)
      values(1, lower('${questions[1]?.questionid}'), 'A week'), (2, 'CQM0', 'Of another customer')`),
  ])
  const view = await ask(db, questionServices.CQM_QUESTION_ANSWER_VIEW_DATA, {
    LOAD_QUESTIONS_DATA: new CqmData().with({ customercode: 'D1' }),
  })
  expect(view.list(CqmAnswerDetails, 'ANSWSER_LIST').map(({ answerdesc }) => answerdesc)).toEqual(['A week'])
})

test('a number typed without a network holds, though a colleague has ended the old one meanwhile', async () => {
  const firm = await startServer(undefined, ['people'])
  const yesterday = addDays(getToday(), -1)
  const today = getToday()
  await firm.db.write([
    sql`insert into sfa_cust_acctmgr_map(id, customercode, accountmanagercode) values(1, 'D1', 'AM1')`,
    sql`insert into cm_phone(id, addressownerid, phoneno, enddate, createdon)
      values(1, 'D1', '111', ${getOpenEndDate()}, ${yesterday})`,
  ])
  const phone = await openPhone(firm)
  await phone.synchronise()
  await firm.db.write([sql`update cm_phone set enddate = ${today}, lastmodifiedon = ${today}`])
  const number = new Phone().with({ addressOwnerID: 'D1', phoneNo: '9876543210' })
  await ask(phone.db, questionServices.CQM_QUESTION_SAVE_DATA, { PHONE_NO: number })
  await phone.synchronise()
  const stored = await firm.db.rows(sql`select phoneno, enddate from cm_phone`)
  expect(stored).toEqual([{ phoneno: '9876543210', enddate: +getOpenEndDate() }])
})
