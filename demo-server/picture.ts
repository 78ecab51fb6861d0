import { createHash } from 'node:crypto'
import { deflateSync } from 'node:zlib'

const width = 480
const height = 320

const crcOf = (data: Uint8Array): number => {
  let crc = -1
  for (const byte of data) {
    crc ^= byte
    for (let i = 0; i < 8; i++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0)
  }
  return ~crc >>> 0
}

function chunk(type: string, data: Uint8Array): Buffer {
  const named = Buffer.concat([Buffer.from(type), data])
  const ends = Buffer.alloc(8)
  ends.writeUInt32BE(data.length, 0)
  ends.writeUInt32BE(crcOf(named), 4)
  return Buffer.concat([ends.subarray(0, 4), named, ends.subarray(4)])
}

/** A PNG of rings in two colours that follow from the name, so that every brand looks different. */
export function drawPicture(name: string): Uint8Array<ArrayBuffer> {
  const seed = createHash('sha256').update(name).digest()
  const pixels = Buffer.alloc((width + 1) * height)
  const [x = 0, y = 0, ring = 0] = seed.subarray(6)
  for (let row = 0; row < height; row++)
    for (let column = 0; column < width; column++) {
      const distance = Math.hypot(column - width * (0.2 + x / 400), row - height * (0.2 + y / 400))
      pixels[row * (width + 1) + column + 1] = Math.floor(distance / (24 + ring / 8)) % 2
    }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 3], 8)
  const light = seed.subarray(0, 3).map(value => 160 + value / 3)
  const dark = seed.subarray(3, 6).map(value => value / 2)
  return new Uint8Array(
    Buffer.concat([
      Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
      chunk('IHDR', header),
      chunk('PLTE', Buffer.concat([light, dark])),
      chunk('IDAT', deflateSync(pixels)),
      chunk('IEND', Buffer.alloc(0)),
    ]),
  )
}
