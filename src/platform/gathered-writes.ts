interface SyncAccessHandle {
  read(data: ArrayBufferView, options?: { at?: number }): number
  write(data: ArrayBufferView, options?: { at?: number }): number
  truncate(size: number): void
  getSize(): number
  flush(): void
  close(): void
}
declare const FileSystemSyncAccessHandle: { prototype: SyncAccessHandle }

const buffer = new Uint8Array(1 << 18)
let waiting: { file: SyncAccessHandle; at: number; length: number } | undefined

/**
 * SQLite writes its journal in pieces of a few bytes, and each write takes as long as one of a page. Neighbouring pieces
 * are gathered until the file is read, flushed or changed elsewhere; writes keep their order. `short` hears of a write
 * that the storage took only in part.
 */
export function gatherWrites(short: () => void): void {
  const files = FileSystemSyncAccessHandle.prototype
  const { read, write, truncate, getSize, flush, close } = files

  const writeNow = (file: SyncAccessHandle, data: ArrayBufferView, options?: { at?: number }): number => {
    const written = write.call(file, data, options)
    if (written !== data.byteLength) short()
    return written
  }
  const settle = (): void => {
    if (!waiting) return
    const { file, at, length } = waiting
    waiting = undefined
    if (writeNow(file, buffer.subarray(0, length), { at }) !== length) throw new Error('The write broke off.')
  }

  files.write = function (data, options) {
    const at = options?.at
    const end = waiting?.file === this ? waiting.at + waiting.length : undefined
    if (end !== at || (waiting?.length ?? 0) + data.byteLength > buffer.length) settle()
    if (at === undefined || data.byteLength > buffer.length) return writeNow(this, data, options)
    waiting ??= { file: this, at, length: 0 }
    buffer.set(new Uint8Array(data.buffer, data.byteOffset, data.byteLength), waiting.length)
    waiting.length += data.byteLength
    return data.byteLength
  }
  files.getSize = function () {
    return Math.max(getSize.call(this), waiting?.file === this ? waiting.at + waiting.length : 0)
  }
  files.read = function (data, options) {
    settle()
    return read.call(this, data, options)
  }
  files.truncate = function (size) {
    settle()
    truncate.call(this, size)
  }
  files.flush = function () {
    settle()
    flush.call(this)
  }
  files.close = function () {
    settle()
    close.call(this)
  }
}
