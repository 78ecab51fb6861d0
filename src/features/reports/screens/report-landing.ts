import { ReportPage } from '../../../business/figures/report-page.ts'
import { User } from '../../../framework/records/security.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { MobilityReports } from '../../../records/reports.ts'
import { showAlert } from '../../../shell/alert.ts'
import { serverFileAddress } from '../../../shell/file-transfer.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { createReportScreen } from './chart-reports.ts'

/** The chart reports that the user's role may see, as pictures to tap. */
export class ReportLandingScreen extends ReportPage {
  constructor() {
    super({
      pageId: 'REPORT_LANDING',
      title: 'Reports',
      load: () =>
        request(
          'Report',
          'ReportThumbnailService',
          {
            MOBILITY_REPORT_DATA: new MobilityReports().with({ roleCode: loginSession.sessionRoleCode }),
            USER: new User().with({ employeeID: loginSession.sessionEmployeeCode }),
          },
          { remote: true },
        ),
      show(answer) {
        const entries = answer.list(MobilityReports, 'THUMBNAIL_GRID_LIST')
        const team = answer.list(EmployeeDetail, 'EMPLOYEE_DETAIL_LIST')
        const open = (entry: MobilityReports): void => {
          const screen = createReportScreen(entry, team)
          if (screen) pageNavigator.openPage(screen)
          else showAlert(`"${entry.reportName}" needs a newer version of this app.`)
        }
        return entries.length ? [new Panel('report-thumbnails').add(...entries.map(e => thumbnail(e, open)))] : []
      },
      empty: 'There are no reports for your role.',
    })
  }
}

function thumbnail(entry: MobilityReports, open: (entry: MobilityReports) => void): Widget {
  const { iconName = '', iconPath = '', reportName = '' } = entry
  const image = element('img')
  image.src = serverFileAddress(iconName, iconPath)
  image.alt = ''
  const widget = new Widget(element('button', 'report-thumbnail', image, element('span', '', reportName)))
  widget.on('click', () => open(entry))
  return widget
}
