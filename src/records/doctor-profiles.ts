// biome-ignore-all format: one class, a few lines
import { B, boolean, day, decimal, integer, record, text } from '../framework/record.ts'

// The server sorts the programme's fields between "approvalcomments" and "chemistType".
const olviId = { ...text, rpc: 'bOlviId' }

export class OlviMasterData extends record('zentro.sfa.common.data.OlviMasterData', {
  olviId, accountManagerCode: text, customerCode: text, divisionCode: text, status: text,
  olviDate: { ...day, rpc: 'bOlviDate' }, remarks: text,
}, { dates: 'text' }) {}

export class ChemistDetailsFGData extends record('zentro.sfa.common.data.ChemistDetailsFGData', {
  id: text, accountManagerCode: text, customerCode: text, divisionCode: text, dealerCode: text, fg: decimal, olviId,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class ChemistTypesData extends record('zentro.sfa.common.data.ChemistTypesData', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, chemistType: text,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class CommentsData extends record('zentro.sfa.common.data.CommentsData', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, approvalcomments: text,
  olviComments: { ...text, rpc: 'bOlviComments' }, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class RegularKolData extends record('zentro.sfa.common.data.RegularKolData', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, regular: boolean, kol: boolean,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class CompetitorsPrescribedMonth extends record('zentro.sfa.common.data.CompetitorsPrescribedMonth', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, cometitorsBrandCode: text,
  quantity: integer, value: decimal, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class CurrentProductSupportData extends record('zentro.sfa.common.data.CurrentProductSupportData', {
  cometitorsBrandCode: text, fg: decimal, olviId, id: text, accountManagerCode: text, customerCode: text,
  divisionCode: text, productCode: text, quantity: integer, value: decimal, startDate: day, endDate: day, $: B,
  quantityOne: integer, quantityTwo: integer, serielNoOne: integer, serielNoTwo: integer, valueOne: decimal,
  valueTwo: decimal,
}) {}

export class CustomerOpdFeeData extends record('zentro.sfa.common.data.CustomerOpdFeeData', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, opd: integer,
  consulationFee: decimal, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class CustomerPotentialMonth extends record('zentro.sfa.common.data.CustomerPotentialMonth', {
  olviId, id: text, accountManagerCode: text, customerCode: text, divisionCode: text, potentialMonth: decimal,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}
