import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { section } from '../collapsible-panel.ts'
import { facts } from '../facts.ts'
import { Photo } from '../photo.ts'
import { FourCellRowPanel, PartyRowPanel, rowTexts } from '../rows.ts'
import { ScreenHeaderBar } from '../screen-header-bar.ts'

function bar() {
  const header = new ScreenHeaderBar()
  header.addHeaderLeftWidget(new MobileImage('resources/images/homeMenu.png', 'Menu'))
  header.setHeaderTitleText('Customer DOB & DOA')
  header.addHeaderRightWidget(new MobileImage('resources/images/refresh icon.png', 'Refresh'))
  header.el.style.cssText = 'background: var(--primary); color: var(--on-primary)'
  return header
}

function tickRow(title: string, subtitle: string, ticked = false) {
  const row = new FourCellRowPanel('label')
  row.setRowMiddleContent(rowTexts(title, subtitle))
  const box = element('input')
  box.type = 'checkbox'
  box.checked = ticked
  row.setRowTrailingContent(new Widget(box))
  return row
}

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
  const colored = section('Brand List', new WidgetLabel('Cardio, Neuro, Gastro'), true)
  colored.setSectionHeaderColor('#2D2F8F')
  return new Panel().add(section('Doctor Details', tickRow('City Hospital', 'Adyar', true), true), scheme, colored)
}

export default () => ({
  'Header bar': bar(),
  'Rows with a tick': new Panel().add(tickRow('Dr. Meera Nair', 'Cardiologist', true), tickRow('City Care', 'Chemist')),
  'Striped rows': new Panel().add(
    groupRow('North route', '14'),
    groupRow('Market road', '9'),
    groupRow('Ring road', '3'),
  ),
  Sections: sections(),
  Facts: facts({ Name: 'Dr. Meera Nair', Speciality: 'Cardiologist', Phone: undefined, City: 'Kochi' }),
  'Picture that is missing': new Photo(undefined, 'Shop'),
})
