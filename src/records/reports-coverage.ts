// biome-ignore-all format: one class, a few lines
import {
  bigInteger, boolean, C, date, day, decimal, fieldOnly, integer, listOf, record, rpcOnly, text, valueFromText,
} from '../framework/record.ts'

/** An employee's figures of one month. Fields that no screen knows are named by their place behind a known one. */
export class CallCoverageData extends record('zentro.sfa.report.data.CallCoverageData', {
  Coverage: decimal, Coverage02: rpcOnly(date), Startdate: date, accMgr: text, actualCallsCount: integer,
  actualCoverage: decimal, actualCoverageMark: decimal, actualMet: integer, actualMissedCount: integer,
  averageCall: text, bucketmark: text, bucketpercentage: decimal, bucketpercentage13: rpcOnly(decimal),
  callAvg: decimal, callAvgMark: decimal, callMadeCoverage: decimal, callsCount: integer, callsCount18: rpcOnly(text),
  coreCoverage: decimal, coreCoverage20: rpcOnly(decimal), coreCoverage21: rpcOnly(integer),
  coreDoctorMetPercentage: decimal, coreDoctorMetPercentageString: text, coreVisit: integer,
  countCoreDoctorMet: bigInteger, countCoreDoctorMetString: text, customerRemote: integer, daysField: integer,
  daysNonField: integer, daysOnLeave: integer, daysOnMeeting: integer, daysWorked: integer, dealerRemote: integer,
  divisionCode: text, divisionName: text, doctorsCount: integer, empCode: text, empName: text,
  empName39: rpcOnly(text), empName40: rpcOnly(text), empName41: rpcOnly(text), hospitalRemote: integer,
  hospitalRemote43: rpcOnly(text), hospitalRemote44: rpcOnly(text), hospitalRemote45: rpcOnly(text), inField: text,
  isnewLatest: boolean, lPlus1: text, lPlus2: text, missedCount: integer, month: text,
  noOfVisitCountCoreDoctor: bigInteger, noOfVisitCountCoreDoctorString: text, nonCoreDoctor: bigInteger,
  nonCoreDoctorMet: bigInteger, nonCoreDoctorMetPercentage: decimal, nonCoreDoctorMetPercentageString: text,
  nonCoreDoctorMetString: text, nonCoreDoctorString: text, plannedCoverage: decimal, plannedDoctors: integer,
  plannedMetCount: integer, ratio: text, role: text, role65: rpcOnly(text), sales: decimal, sales67: rpcOnly(decimal),
  sales68: rpcOnly(text), sales69: rpcOnly(text), sales70: rpcOnly(text), sales71: rpcOnly(text), tallyCount: integer,
  totalChemistCalls: bigInteger, totalChemistCalls74: rpcOnly(text), totalChemistCalls75: rpcOnly(integer),
  totalChemistCalls76: rpcOnly(text), totalChemistCalls77: rpcOnly(integer), totalChemistCalls78: rpcOnly(integer),
  totalDoctorCalls: bigInteger, totalDoctorCalls80: rpcOnly(bigInteger), totalDoctorCalls81: rpcOnly(decimal),
  totalDoctorCalls82: rpcOnly(text), totalDoctorCalls83: rpcOnly(text), totalDoctorCalls84: rpcOnly(text),
  totalDoctorCount: integer, totalDoctorCount86: rpcOnly(bigInteger), userAccMgr: text, userAccMgr88: rpcOnly(date),
  userAccMgr89: rpcOnly(date), userAccMgr90: rpcOnly(boolean), userAccMgr91: rpcOnly(text),
}, { enhanced: false }) {}

export class CoverageReportData extends record('zentro.sfa.report.data.CoverageReportData', {
  hqCode: text, stateName: text, level1: text, level2: text, dealerCode: text, dealerName: text,
  planned: fieldOnly(text), parentAccName: fieldOnly(text), parentAccCode: fieldOnly(text),
  accCodeAtt: fieldOnly(text), selectedDate: fieldOnly(text), acccodes: fieldOnly(text), actual: fieldOnly(text),
  status: text, oneVisit: fieldOnly(integer), twoVisit: fieldOnly(integer), threeVisit: fieldOnly(integer),
  fourVisit: fieldOnly(integer), totalVisit: fieldOnly(integer), chemistMet: fieldOnly(integer),
  rcpa: fieldOnly(integer), chempob: fieldOnly(text), jcc: fieldOnly(text), jccComment: fieldOnly(text),
  daType: fieldOnly(text), totalExpense: fieldOnly(integer), remarks: fieldOnly(text), couverageDate: day,
  startTime: date, endTime: date, endDate: day, claimDate: day, groupCode: fieldOnly(text),
  groupName: fieldOnly(text), employeeName: fieldOnly(text), empCode: fieldOnly(text), versionNo: integer,
  entityID: text, createOn: date, updateOn: date, workLocation: text, headQuarters: text, employeeRole: text,
  division: text, $: '', dealerValue: rpcOnly(decimal),
}, { enhanced: false }) {}

export class CoverageData extends record('zentro.sfa.report.data.CoverageData', {
  count: fieldOnly(integer), versionNo: integer, entityID: text, createOn: date, updateOn: date,
  coverageType: fieldOnly(text), month: fieldOnly(text), $: '',
}) {}

export class CoverageAnalysisData extends record('zentro.sfa.report.data.CoverageAnalysisData', {
  employeeCode: text, month: text, callCoverage: decimal, doctorCoverage: decimal, id: bigInteger,
  totalDoctorCount: integer, hqcode: text, accountmanagercode: text, year: integer, coreCoverage: decimal,
  tallyCount: integer,
}, { baseDates: 'text' }) {}

export class CoverageAnalysisReportData extends record('zentro.sfa.report.data.CoverageAnalysisReportData', {
  employeeName: text, employeeCode: text, customerName: text, customerCode: text, visitCount: integer,
  coverageCount: integer, count1: integer, count2: integer, doctorCoverage: text, coreCoverage: text,
  callCoverage: text, divisionName: text, divisionCode: text, month: text, accountManagerCode: text, hqCode: text,
  year: integer, startDate: day, endDate: day,
}, { enhanced: false }) {
  override toString(): string {
    const names = 'employeeName employeeCode customerName customerCode visitCount coverageCount count1 count2'
      + ' doctorCoverage coreCoverage callCoverage divisionName divisionCode month startDate endDate'
      + ' accountManagerCode hqCode year'
    const values = names.split(' ').map(name => `${name}=${this.fields[name] ?? null}`)
    return `CoverageAnalysisReportData [${values.join(', ')}]`
  }
}

export class SpecialityCoverageData extends record('zentro.sfa.report.data.SpecialityCoverageData', {
  empCode: text, speciality: text, status: text, totalCount: integer, specialitycode: text, monthname: text,
  checkBox: boolean, $: C,
}) {}

export class SpecialityCoverageReportData extends record('zentro.sfa.report.data.SpecialityCoverageReportData', {
  spcialityOneTot: fieldOnly(integer), versionNo: integer, entityID: text, createOn: { ...date, text: 'write' },
  employeeName: fieldOnly(text), employeeCode: fieldOnly(text), state: fieldOnly(text), city: fieldOnly(text),
  startDate: fieldOnly(day), endDate: fieldOnly(day), $: '', spcialityOneTotA: rpcOnly(integer),
  stateA: rpcOnly(integer),
}) {}

const families = ['total', 'percentage', 'met'] as const

/** Counts per speciality, which the text form writes under indexed keys. */
export class SpecialityDetails extends record('zentro.sfa.report.data.SpecialityDetails', {
  lastIndex: rpcOnly(integer), met: rpcOnly(listOf<number>()), percentage: rpcOnly(listOf<number>()),
  total: rpcOnly(listOf<number>()), $: C,
}) {
  override getKeyValue(): string {
    let out = ''
    const reach = Math.max(...families.map(family => this[family]?.length ?? 0))
    for (let i = 0; i < reach && i <= (this.lastIndex ?? -1); i++)
      for (const family of families) {
        const key = `${family}[${i}]`
        const value = this.getPropertyValue(key) ?? this[family]?.[i]
        if (value !== undefined && value !== null) out += `${key}=${value};`
      }
    return out + super.getKeyValue()
  }

  override setKeyValue(source: string): void {
    for (const [position, piece] of source.split(';').entries()) {
      const [, family, index, value = ''] = /^(total|percentage|met)\[(\d+)\](?:=([^=]*))?/.exec(piece) ?? []
      const i = Number(index)
      // an index can't stand before its place
      if (family && i <= position) {
        const values = [...(this[family as 'met'] ?? [])]
        values[i] = valueFromText(value, 'integer') as number
        this[family as 'met'] = values
        this.lastIndex = Math.max(this.lastIndex ?? 0, i)
      } else super.setKeyValue(piece)
    }
  }
}
