import type { Files } from './index.ts'

export type Touched = Pick<TouchEvent, 'type'> &
  Record<'touches' | 'changedTouches', Pick<Touch, 'clientX' | 'clientY'>[]>

/**
 * Hands the pages of a stored presentation the files of their folder: they run in the frame, apart from the client.
 * `touched` hears of fingers on them. Answers the function that ends it.
 */
export function servePages(
  frame: HTMLIFrameElement,
  files: Files,
  folder: string,
  touched: (touch: Touched) => void,
): () => void {
  const ends = new AbortController()
  const hear = async ({ source, data }: MessageEvent<'files' | Touched>): Promise<void> => {
    if (!source || source !== frame.contentWindow) return
    if (data !== 'files') return touched(data)
    const found = await files.list(folder)
    const all = await Promise.all(
      found.map(async ({ path }) => {
        const { pathname } = new URL(files.address(path), location.href)
        return [decodeURIComponent(pathname), await files.read(path)] as const
      }),
    )
    // A page that runs apart has no origin that could be named.
    source.postMessage(new Map(all), { targetOrigin: '*' })
  }
  addEventListener('message', hear, ends)
  return () => ends.abort()
}

/** Whatever plays on the frame's page stops. */
export const silencePage = (frame: HTMLIFrameElement): void => frame.contentWindow?.postMessage('silence', '*')
