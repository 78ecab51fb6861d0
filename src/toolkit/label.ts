import { WidgetLabel } from './panel.ts'

export class DefaultLabel extends WidgetLabel {
  constructor(text = '') {
    super(text, 'default-label')
  }
}

export class MobileLabel extends DefaultLabel {}
