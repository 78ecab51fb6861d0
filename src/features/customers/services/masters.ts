import { type MasterLists, masterLists } from '../../../business/parties/master-lists.ts'
import type { Services } from '../../../framework/services.ts'
import { registerCustomer } from './customer-rows.ts'
import { registerHospital } from './hospital-rows.ts'

/** What the forms of doctors choose from, on the phone and on the server. */
export const customerChoices: MasterLists = {
  module: 'CUSTOMER_MASTER',
  values: {
    GENDER_LIST_DATA: 'GENDER',
    SPECIALITY_LIST_DATA: 'SPECIALITY',
    MARITAL_STATUS_LIST_DATA: 'MARITAL_STATUS',
    PRACTISE_TYPE: 'PRACTISE_TYPE',
    CUSTOMER_TYPE_LIST_DATA: 'CUSTOMER_TYPE',
  },
  groups: ['GROUPING_LIST', 'Customer'],
}

export const customerMasterLists: Services = {
  HOSPITAL_MASTER_ONLOAD_SERVICE: masterLists(customerChoices),
}

export const customerSaves: Services = {
  CUSTOMER_MASTER_SAVE_MOBILE_SERVICE: (context, db) => registerCustomer(context, db),
}

export const hospitalLists: Services = {
  COUNTRY_LIST_ONLOAD_SERVICE: masterLists({
    module: 'HOSPITAL_MASTER',
    values: {
      TYPE_LIST: 'HOSPITAL_TYPE',
      HOSPITAL_CATEGORY_LIST: 'HOSPITAL_CATEGORY',
      SUB_CATEGORY_LIST: 'HOSPITAL_SUB_CATEGORY',
      BED_TYPE_LIST: 'BED_TYPE',
    },
    groups: ['HOSPITAL_GROUPING_LIST', 'Hospital'],
  }),
}

export const hospitalSaves: Services = {
  HOSPITAL_MASTER_SAVE_DATA: registerHospital({
    hospital: 'HOSPITAL_MASTER',
    address: 'POSTAL_ADDRESS_DETAILS',
    contacts: 'CUSTOMER_CONTACT_DETAILS',
  }),
}
