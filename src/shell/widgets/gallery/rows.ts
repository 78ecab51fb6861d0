import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { openedSection, section } from '../collapsible-panel.ts'
import { facts } from '../facts.ts'
import { Photo } from '../photo.ts'
import { PartyRowPanel, rowTexts } from '../rows.ts'
import { ScreenHeaderBar } from '../screen-header-bar.ts'
import { tickRow } from '../tick-row.ts'

function bar() {
  const header = new ScreenHeaderBar()
  header.addHeaderLeftWidget(new MobileImage('resources/images/homeMenu.png', 'Menu'))
  header.setHeaderTitleText('Customer DOB & DOA')
  header.addHeaderRightWidget(new MobileImage('resources/images/refresh icon.png', 'Refresh'))
  header.el.style.cssText = 'background: var(--primary); color: var(--on-primary)'
  return header
}

const tick = (title: string, subtitle: string, ticked = false) =>
  tickRow(rowTexts(title, subtitle), { ticked, toggled: () => {} })

function groupRow(name: string, count: string) {
  const row = new PartyRowPanel('button')
  const icon = new WidgetLabel()
  icon.el.append(picture('resources/images/icon/doctor1.png'))
  row.setRowLeadingCells(icon, new WidgetLabel(count))
  row.setRowMiddleWidget(rowTexts(name, 'Last visit 03-03-2025'))
  return row
}

function sections() {
  const scheme = section('Corvelin 40', new WidgetLabel('Quantity and value'))
  scheme.setSectionSchemeText('10.00% - 90.00')
  scheme.countLabel.text = '12'
  const colored = openedSection('Brand List', new WidgetLabel('Cardio, Neuro, Gastro'))
  colored.setSectionHeaderColor('#2D2F8F')
  return new Panel().add(openedSection('Doctor Details', tick('City Hospital', 'Adyar', true)), scheme, colored)
}

export default () => ({
  'Header bar': bar(),
  'Rows with a tick': new Panel().add(tick('Dr. Meera Nair', 'Cardiologist', true), tick('City Care', 'Chemist')),
  'Striped rows': new Panel().add(
    groupRow('North route', '14'),
    groupRow('Market road', '9'),
    groupRow('Ring road', '3'),
  ),
  Sections: sections(),
  Facts: facts({ Name: 'Dr. Meera Nair', Speciality: 'Cardiologist', Phone: undefined, City: 'Kochi' }),
  'Picture that is missing': new Photo(undefined, 'Shop'),
})
