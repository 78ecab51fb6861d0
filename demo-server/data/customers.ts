import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { chemists } from './parties.ts'
import { areas, centreOf } from './places.ts'

/** What the masters of doctors, hospitals and chemists show, and what of it they demand. */
const fields = table(
  'module shown demanded',
  `
  CUSTOMER_MASTER  Customer Name,Gender,Specialization,DOB,DOA,Qualification,Customer Type,Potential,Reg.No,Marital,Time  Customer Name,Gender,Specialization,Customer Type,Qualification
  HOSPITAL_MASTER  Hospital Name,Type,Hospital Category,Hospital Route,Total No Of Beds  Hospital Name,Type,Hospital Route
  CHEMIST_MASTER  Contact Person,isCFormAvailable,TIN Number,TIN Date,Mobile No,E-Mail  Contact Person,Mobile No`,
)

const lists: Record<string, Record<string, string>> = {
  BED_TYPE: { BDGEN: 'General Ward', BDICU: 'Intensive Care', BDPRI: 'Private Room' },
  CHEMIST_TYPE: { CHOWN: 'Own', CHADJ: 'Adjacent' },
  CUSTOMER_TYPE: { CYDOC: 'Doctor', CYKOL: 'Key Opinion Leader' },
  FMCG_RETAILER_TYPES: { Chemist: 'New Chemists' },
  GENDER: { GEF: 'Female', GEM: 'Male', GEO: 'Other' },
  HOSPITAL_CATEGORY: { HCMUL: 'Multi Speciality', HCSIN: 'Single Speciality' },
  HOSPITAL_SUB_CATEGORY: { HSTEA: 'Teaching', HSCOM: 'Community' },
  HOSPITAL_TYPE: { HTGOV: 'Government', HTPRI: 'Private', HTTRU: 'Trust' },
  MARITAL_STATUS: { MSMAR: 'Married', MSSIN: 'Single' },
  PRACTISE_TYPE: { PTCLI: 'Clinic', PTHOS: 'Hospital', PTBOT: 'Clinic and Hospital' },
  PROGRAMME_ENGAGEMENT: { PEHIG: 'High', PEMED: 'Medium', PELOW: 'Low' },
}

const territories = { KSP: 'AM1', NLG: 'AM2' }

export const rows: Area = () => ({
  fw_system_parameter: [
    ...fields.flatMap(({ module, shown, demanded }) => [
      { module, subModule: 'MASTER', key: 'REQUIRED_FIELDS', value: shown },
      { module, subModule: 'MASTER', key: 'MANTATORY_FIELDS', value: demanded },
    ]),
    { module: 'COMMON', subModule: 'CUSTOMER_GROUPING', key: 'GROUP_NAME_UPDATE', value: 'true' },
  ].map(parameter => ({ ...parameter, status: 'Active' })),
  fw_list_value: Object.entries(lists).flatMap(([domain, values]) =>
    Object.entries(values).map(([code, description], i) => ({ domain, code, description, orderByValue: i + 1 })),
  ),
  cm_phone: chemists.map(({ code, n }) => ({
    addressOwnerType: 'Chemist',
    addressOwnerID: code,
    phoneNo: `90000008${String(n).padStart(2, '0')}`,
  })),
  // Routes along the hospitals of a town.
  sfa_customer_grouping: Object.entries(territories).map(([town, accountManagerCode]) => ({
    groupID: `RO-${town}`,
    groupName: `${areas.find(area => area.town === town)?.name} Route`,
    groupType: 'Hospital',
    accountManagerCode,
    divisionCode: 'DIV1',
    ...centreOf(`${town}1`),
    status: 'Active',
    approvalStatus: 'Approved',
  })),
})
