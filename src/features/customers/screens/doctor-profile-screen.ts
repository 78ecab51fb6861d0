import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { Customer } from '../../../records/customers.ts'
import { request } from '../../../shell/request.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { ColumnPanel, type Panel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { changesSince } from '../changes.ts'
import { type ProfileMode, profileRequest } from '../doctor-profile.ts'
import { ProfileEntry } from '../entries.ts'
import { productParts } from './profile-panels.ts'

const module = 'CUSTOMER_PROFILE'

/** A caption stands there even when nothing is known. */
const captions = (values: Record<string, string | undefined>) =>
  facts(Object.fromEntries(Object.entries(values).map(([caption, value]) => [caption, value || ' '])))

const employeeCard = (entry: Customer) =>
  captions({
    'DIVISION : ': entry.division,
    'Employee Code : ': entry.empCode,
    'Employee Name : ': entry.empName,
    'L+1 : ': entry.lplusOneName,
    'L+2 : ': entry.lplusTwoName,
    'Employee HQ : ': entry.hq,
    'L+1 HQ : ': entry.tinNumber,
    'L+2 HQ : ': entry.cstNumber,
  })

const doctorCard = (entry: Customer) =>
  captions({
    'Dr. Code from MSL : ': entry.registrationNo,
    'Doctor Name : ': entry.customerName,
    'Dr. Address : ': entry.address,
    'Dr. City : ': entry.city,
    'Pin Code : ': entry.postel,
    'Speciality : ': entry.speciality,
    "Doctor's Classification : ": entry.qualification,
    'E-Mail : ': entry.email,
    'Mobile No: ': entry.phone,
    'Anniversary Date : ': formatWidgetDate(entry.anniversarydate),
  })

/** A doctor's figures for a client's programme: practice, prescriptions and the chemists around. */
export class DoctorProfileScreen extends MasterScreen<ProfileEntry> {
  readonly #customer: Customer
  readonly #mode: ProfileMode
  #known: Customer | undefined

  constructor(customer: Customer, mode: ProfileMode) {
    super({
      pageId: 'DOCTOR_PROFILE',
      title: customer.customerName ?? '',
      entry: ProfileEntry,
      saved: 'Doctor profile saved successfully.',
      modifies: true,
      withoutClear: mode === 'MODIFY',
    })
    this.#customer = customer
    this.#mode = mode
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    const options = { action: 'ONLOAD_SERVICE_ACTION', remote: true }
    return request(module, 'GET_ONLOAD_DATA_DETAILS', { CUSTOMER_DETAILS: this.#customer }, options)
  }

  protected sections(_: unknown, answer: FrameworkContext): MasterSection<ProfileEntry>[] {
    const entries = answer.list(Customer, 'EMPLOYEE_CUSTOMER_DETAILS')
    this.#known = entries.at(-1)
    const cards = (...made: ReturnType<typeof facts>[]): Panel => new ColumnPanel('profile-facts').add(...made)
    const parts = productParts(answer)
    return [
      { title: 'Employee Details', facts: cards(...entries.map(employeeCard)), fields: [] },
      {
        title: 'Customer Details',
        open: true,
        // All entries are about the same doctor.
        facts: cards(...entries.slice(-1).map(doctorCard)),
        fields: entries.length
          ? [
              { kind: 'number', key: 'opd', label: 'OPD / Day:', hint: 'OPD / Day' },
              {
                kind: 'phone',
                key: 'phone',
                label: 'TelephoneNo with STDCode :',
                hint: 'TelephoneNo withSTDCode',
              },
              {
                kind: 'rupees',
                key: 'consulationFee',
                label: 'Consultation Fee (Rs.):',
                hint: 'Consultation Fee (Rs.)',
              },
              { kind: 'check', key: 'regular', label: 'REGULAR' },
              { kind: 'check', key: 'kol', label: 'KOL' },
            ]
          : [],
      },
      {
        title: 'CompetitorsBrands Prescribed/Month',
        fields: parts ? [{ kind: 'records', key: 'competitors', part: parts.competitors }] : [],
      },
      {
        title: 'Current  Product Support',
        fields: parts
          ? [
              { kind: 'records', key: 'products', part: parts.products },
              { kind: 'records', key: 'shares', part: parts.shares },
            ]
          : [],
      },
      {
        title: 'Comments',
        fields: [
          {
            kind: 'choice',
            key: 'chemistType',
            label: 'Chemist (OWN/ADJACENT)',
            hint: 'Chemist',
            shows: 'description',
            keeps: 'code',
          },
          { kind: 'rupees', key: 'potentialMonth', label: 'Doctor potential/month' },
        ],
      },
    ]
  }

  protected checks(): [] {
    return []
  }

  protected override opened(answer: FrameworkContext): ProfileEntry {
    this.offer('chemistType', answer.list(ListValue, 'CHEMIST_TYPE'))
    const { opd, consulationFee, phone, regular, kol, association, potentialMonth } = this.#known ?? new Customer()
    return this.read().with({ opd, consulationFee, phone, regular, kol, chemistType: association, potentialMonth })
  }

  /** The number isn't part of the figures. */
  protected override fresh(): ProfileEntry {
    return new ProfileEntry().with({ phone: this.read().phone })
  }

  protected send(entry: ProfileEntry, before = new ProfileEntry()): Promise<FrameworkContext> {
    const now = new Date()
    const requestOf = (from: ProfileEntry) => profileRequest(from, this.#customer, this.#known, this.#mode, now)
    const { data, lists } = changesSince(requestOf(entry), requestOf(before))
    const [action, service] =
      this.#mode === 'NEW'
        ? ['SAVE_SERVICE_ACTION', 'GET_ALL_DATA_DETAILS']
        : ['UPDATE_SERVICE_ACTION', 'GET_UPDATE_DATA_DETAILS']
    return request(module, service, data, { action, lists, saving: this.saving, remote: true })
  }
}
