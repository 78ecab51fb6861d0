import { CarouselPanel } from '../../../shell/widgets/carousel.ts'
import { SwipeTabPanel } from '../../../shell/widgets/swipe-tabs.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { manyParties, partyList } from './cards.ts'

function tabs() {
  const panel = new SwipeTabPanel()
  panel.el.style.height = '320px'
  for (const [name, icon] of [
    ['Brand Promotion', 'brandPromotion'],
    ['Sample & Input', 'samplesInput'],
    ['Feedback', 'feedback'],
    ['Follow-Up', 'followupicon'],
    ['POB', 'POB'],
  ] as const) {
    panel.addSwipeTab(name, `resources/images/${icon}.png`, () => {
      const list = partyList()
      list.setRecordListItems(manyParties(name.length))
      return list
    })
  }
  return panel
}

function carousel() {
  const panel = new CarouselPanel()
  panel.el.style.height = '200px'
  for (const color of ['#dcedf2', '#fdf0d8', '#e0f3e6']) {
    const page = new Panel().add(new WidgetLabel('Swipe me'))
    page.el.style.background = color
    panel.addCarouselPage(page)
  }
  return panel
}

export default () => ({ 'Swipe tabs': tabs(), Carousel: carousel() })
