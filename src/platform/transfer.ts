import { files, writeFile } from './files.ts'
import type { Transfer, TransferAnswer } from './index.ts'

/** A transfer on which nothing has moved for so long is given up: others wait behind it. */
const silence = 60_000
/** Bytes in a millisecond on the slowest line that counts as one. */
const slowest = 5

function watchdog(abort: () => void, patience = silence): { alive(): void; end(): void } {
  let timer = setTimeout(abort, patience)
  return {
    alive() {
      clearTimeout(timer)
      timer = setTimeout(abort, patience)
    },
    end: () => clearTimeout(timer),
  }
}

const failure = (error: unknown): TransferAnswer => ({ ok: false, error: (error as Error).name })
const lost = (): never => {
  throw new DOMException('The connection was lost.', 'NO_CONNECTIVITY')
}

export const transfer: Transfer = {
  async download(address, path, progress) {
    const line = new AbortController()
    const dog = watchdog(() => line.abort())
    try {
      // The server may have another file under this name by now.
      const response = await fetch(address, { signal: line.signal, cache: 'no-cache' }).catch(lost)
      if (!response.ok || !response.body) return { ok: false, error: `HTTP ${response.status}` }
      // A page in place of the file comes from a network that wants a login, not from the server.
      const isPage = response.headers.get('content-type')?.startsWith('text/html') && !/\.html?$/i.test(path)
      if (isPage) return { ok: false, error: 'NO_CONNECTIVITY' }
      const size = Number(response.headers.get('content-length'))
      const body = response.body.getReader()
      const parts = async function* (): AsyncGenerator<Uint8Array> {
        for (let received = 0; ; ) {
          const { value } = await body.read().catch(lost)
          if (!value) return
          dog.alive()
          received += value.length
          progress?.(size ? Math.min(1, received / size) : undefined)
          yield value
        }
      }
      await writeFile(path, parts())
      return { ok: true, path }
    } catch (error) {
      return failure(error)
    } finally {
      dog.end()
      // The browser has few lines to a server, and an answer that nobody reads would keep one.
      line.abort()
    }
  },

  async upload(path, address, { name, fields = {}, signal }) {
    try {
      const file = await files.read(path)
      if (!file) return { ok: false, error: 'NotFoundError' }
      const form = new FormData()
      for (const [key, value] of Object.entries(fields)) form.append(key, value)
      form.append('file', file, name)
      signal?.throwIfAborted()
      return await post(form, silence + file.size / slowest)
    } catch (error) {
      return failure(error)
    }

    /**
     * Fetch doesn't tell whether anything still moves. What counts as moved here may lie in the phone's own buffers for long,
     * a whole photo too.
     */
    function post(form: FormData, patience: number): Promise<TransferAnswer> {
      return new Promise(resolve => {
        const request = new XMLHttpRequest()
        const dog = watchdog(() => request.abort(), patience)
        request.open('POST', address)
        request.upload.onprogress = dog.alive
        request.onloadend = () => {
          dog.end()
          const { status } = request
          if (status >= 200 && status < 300) resolve({ ok: true, path, answer: request.responseText })
          else resolve({ ok: false, error: status ? `HTTP ${status}` : 'NO_CONNECTIVITY' })
        }
        signal?.addEventListener('abort', () => request.abort())
        request.send(form)
      })
    }
  },
}
