export interface SyncAccessHandle {
  read(data: ArrayBufferView, options?: { at?: number }): number
  write(data: ArrayBufferView, options?: { at?: number }): number
  truncate(size: number): void
  getSize(): number
  flush(): void
  close(): void
}
export interface WritableHandle extends FileSystemFileHandle {
  createSyncAccessHandle(): Promise<SyncAccessHandle>
}
declare const FileSystemSyncAccessHandle: { prototype: SyncAccessHandle }

const buffer = new Uint8Array(1 << 18)
let waiting: { file: SyncAccessHandle; at: number; length: number; failed: boolean } | undefined

/**
 * SQLite writes its journal in pieces of a few bytes, and each write takes as long as one of a page. Neighbouring pieces
 * are gathered until the file is read, flushed or changed elsewhere; writes keep their order. `short` hears of a write
 * that the storage took only in part.
 *
 * SQLite has been told that what waits is written. When the storage doesn't take it, it stays here and is read from here
 * until SQLite has taken the transaction back.
 */
export function gatherWrites(short: () => void): void {
  const files = FileSystemSyncAccessHandle.prototype
  const { read, write, truncate, getSize, flush, close } = files

  const writeNow = (file: SyncAccessHandle, data: ArrayBufferView, options?: { at?: number }): number => {
    try {
      const written = write.call(file, data, options)
      if (written !== data.byteLength) short()
      return written
    } catch (error) {
      // Some browsers write what there is room for, others throw.
      if ((error as Error).name === 'QuotaExceededError') short()
      throw error
    }
  }
  const settle = (by: SyncAccessHandle): void => {
    if (!waiting || (waiting.failed && waiting.file !== by)) return
    const { file, at, length } = waiting
    waiting.failed = true
    if (writeNow(file, buffer.subarray(0, length), { at }) !== length) throw new Error('The write broke off.')
    waiting = undefined
  }

  files.write = function (data, options) {
    const at = options?.at
    const end = waiting?.file === this && !waiting.failed ? waiting.at + waiting.length : undefined
    if (end !== at || (waiting?.length ?? 0) + data.byteLength > buffer.length) settle(this)
    if (at === undefined || data.byteLength > buffer.length || waiting?.failed) return writeNow(this, data, options)
    waiting ??= { file: this, at, length: 0, failed: false }
    buffer.set(new Uint8Array(data.buffer, data.byteOffset, data.byteLength), waiting.length)
    waiting.length += data.byteLength
    return data.byteLength
  }
  files.getSize = function () {
    return Math.max(getSize.call(this), waiting?.file === this ? waiting.at + waiting.length : 0)
  }
  files.read = function (data, options) {
    if (waiting?.file === this && !waiting.failed)
      try {
        settle(this)
      } catch {}
    const count = read.call(this, data, options)
    if (waiting?.file !== this) return count
    const from = options?.at ?? 0
    const begin = Math.max(from, waiting.at)
    const end = Math.min(from + data.byteLength, waiting.at + waiting.length)
    if (begin >= end) return count
    const target = new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
    target.set(buffer.subarray(begin - waiting.at, end - waiting.at), begin - from)
    return Math.max(count, end - from)
  }
  files.truncate = function (size) {
    if (waiting?.file === this) waiting.length = Math.min(waiting.length, size - waiting.at)
    if (waiting && waiting.length <= 0) waiting = undefined
    settle(this)
    truncate.call(this, size)
  }
  files.flush = function () {
    settle(this)
    flush.call(this)
  }
  files.close = function () {
    // SQLite flushes a file first, and has heard then of what couldn't be written.
    if (waiting?.file === this) waiting = undefined
    close.call(this)
  }
}
