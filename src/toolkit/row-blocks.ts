import './row-blocks.css'
import { element } from './widget.ts'

/** About what a phone's window shows. */
const blockLength = 16

/**
 * Rows by the thousand in a scrolling box. They are drawn in blocks, each when it comes near sight, so that a long list
 * opens and filters as quickly as a short one. The css variable `--row-height` tells about how high a row is.
 */
export class RowBlocks {
  readonly #box: HTMLElement
  /** Adds the row to its block. */
  readonly #draw: (index: number, block: HTMLElement) => void
  readonly #near: IntersectionObserver
  #count = 0

  /** Without a scroller, what counts is the window and whatever scrolls in it. */
  constructor(box: HTMLElement, draw: (index: number, block: HTMLElement) => void, scroller: HTMLElement | null = box) {
    this.#box = box
    this.#draw = draw
    this.#near = new IntersectionObserver(
      entries => {
        for (const { target, isIntersecting } of entries) if (isIntersecting) this.#fill(target as HTMLElement)
      },
      { root: scroller, rootMargin: '200%', scrollMargin: '200%' },
    )
  }

  /** Draws everything anew. */
  show(count: number): void {
    this.#count = count
    this.#near.disconnect()
    const blocks: HTMLElement[] = []
    for (let first = 0; first < count; first += blockLength) {
      const block = element('div', 'row-block')
      block.role = 'none'
      block.style.setProperty('--rows', String(Math.min(blockLength, count - first)))
      blocks.push(block)
    }
    this.#box.replaceChildren(...blocks)
    if (blocks[0]) this.#fill(blocks[0])
    for (const block of blocks.slice(1)) this.#near.observe(block)
  }

  /** The element of a row; undefined when there is no such row. */
  row(index: number): HTMLElement | undefined {
    const block = this.#box.children[Math.floor(index / blockLength)] as HTMLElement | undefined
    if (!block) return undefined
    this.#fill(block)
    return block.children[index % blockLength] as HTMLElement | undefined
  }

  #fill(block: HTMLElement): void {
    if (block.firstChild) return
    this.#near.unobserve(block)
    const first = [...this.#box.children].indexOf(block) * blockLength
    const last = Math.min(first + blockLength, this.#count)
    for (let index = first; index < last; index++) this.#draw(index, block)
  }
}
