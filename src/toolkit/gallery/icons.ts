import { shapes } from '../icon-shapes.ts'
import { picture } from '../icons.ts'
import { Panel, WidgetLabel } from '../panel.ts'

const tile = (name: string) => {
  const panel = new Panel('icon-tile')
  panel.el.append(picture(name))
  return panel.add(new WidgetLabel(name))
}

const art = ['ProductlogoLogin', 'Synch_bg_image', 'productBackground', 'loading']

export default () => ({
  Icons: new Panel('wrap').add(
    ...Object.keys(shapes)
      .flatMap(names => names.split(', '))
      .map(tile),
  ),
  Artwork: new Panel('wrap').add(...art.map(tile)),
})
