import './progress-bar.css'
import { element, Widget } from './widget.ts'

export class ProgressBar extends Widget {
  declare readonly el: HTMLProgressElement

  constructor() {
    super(element('progress'))
  }

  setProgressMax(max: number): void {
    this.el.max = max
  }

  setProgressValue(value: number): void {
    this.el.value = value
  }
}

export class MobileProgressBar extends ProgressBar {}
