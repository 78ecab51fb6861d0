// An H.264 film without a compressor: what changes is sent as plain samples.

/** Bits one after the other. */
class Bits {
  readonly #bytes: number[] = []
  #used = 8

  bits(value: number, count: number): this {
    for (let i = count - 1; i >= 0; i--) {
      if (this.#used === 8) this.#used = this.#bytes.push(0) && 0
      const last = this.#bytes.length - 1
      this.#bytes[last] = (this.#bytes[last] ?? 0) | (((value >> i) & 1) << (7 - this.#used++))
    }
    return this
  }

  /** Numbers that say themselves how many bits they have. */
  codes(...values: number[]): this {
    for (const value of values) this.bits(value + 1, 2 * Math.floor(Math.log2(value + 1)) + 1)
    return this
  }

  plain(samples: Uint8Array): this {
    this.#used = 8
    for (const sample of samples) this.#bytes.push(sample)
    return this
  }

  end(): Buffer {
    return Buffer.from(this.bits(1, 1).#bytes)
  }
}

const columns = 20
const rows = 12
const block = 16
const pictures = 36
const perSecond = 6

/** One colour for each block: bars that rise in turn. */
function drawBlocks(hue: number, time: number): Uint8Array[] {
  // A film's colours turn the same way as those of a page, from another start.
  const angle = ((hue + 109) * Math.PI) / 180
  const blue = 128 + 40 * Math.cos(angle)
  const red = 128 + 40 * Math.sin(angle)
  return Array.from({ length: columns * rows }, (_, i) => {
    const x = i % columns
    const height = rows - Math.floor(i / columns)
    const bar = Math.floor((x - 2) / 4)
    const isBar = x >= 2 && bar < 4 && (x - 2) % 4 < 3 && height > 1 && height <= Math.min(4 + bar * 2, time - bar * 5)
    const colour = new Uint8Array(block * block * 1.5).fill(isBar ? 150 - bar * 25 : 225, 0, block * block)
    if (isBar) return colour.fill(blue, 256, 320).fill(red, 320)
    return colour.fill(128, 256)
  })
}

/** A picture in plain samples; after the first only the blocks that have changed. */
function encode(blocks: Uint8Array[], number: number, before?: Uint8Array[]): Buffer {
  const slice = new Bits()
    .bits(before ? 0x41 : 0x65, 8)
    .codes(0, before ? 5 : 7, 0)
    .bits(number, 4)
  if (before) slice.bits(0, 3)
  else slice.codes(0).bits(0, 2)
  slice.codes(0, 1)
  let same = 0
  for (const [i, samples] of blocks.entries()) {
    if (before?.[i]?.every((sample, at) => sample === samples[at])) {
      same++
      continue
    }
    if (before) slice.codes(same)
    slice.codes(before ? 30 : 25).plain(samples)
    same = 0
  }
  if (same) slice.codes(same)
  return slice.end()
}

const number = (value: number, size = 4): Buffer => {
  const bytes = Buffer.alloc(size)
  bytes.writeUIntBE(value, 0, size)
  return bytes
}
const numbers = (...values: number[]): Buffer => Buffer.concat(values.map(value => number(value)))
const sized = (data: Buffer, size = 4): Buffer => Buffer.concat([number(data.length, size), data])
const box = (type: string, ...parts: Buffer[]): Buffer => {
  const data = Buffer.concat([Buffer.from(type), ...parts])
  return Buffer.concat([number(data.length + 4), data])
}
const matrix = numbers(0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000)

/** A short MP4 film in the colour of this hue. */
export function filmBars(hue: number): Uint8Array<ArrayBuffer> {
  const drawn = Array.from({ length: pictures }, (_, time) => drawBlocks(hue, time))
  const frames = drawn.map((blocks, i) => sized(encode(blocks, i % 16, drawn[i - 1])))
  const width = columns * block
  const height = rows * block
  const format = new Bits()
    .bits(0x6742c01e, 32)
    .codes(0, 0, 2, 1)
    .bits(0, 1)
    .codes(columns - 1, rows - 1)
    .bits(0b1100, 4)
  const coding = new Bits().bits(0x68, 8).codes(0, 0).bits(0, 2).codes(0, 0, 0).bits(0, 3).codes(0, 0, 0).bits(4, 3)
  const settings = Buffer.concat([
    Buffer.from('0142c01effe1', 'hex'),
    sized(format.end(), 2),
    number(1, 1),
    sized(coding.end(), 2),
  ])
  const size = Buffer.concat([number(width, 2), number(height, 2)])
  const entry = box(
    'avc1',
    numbers(0, 1, 0, 0, 0, 0),
    size,
    numbers(0x480000, 0x480000, 0),
    number(1, 2),
    Buffer.alloc(32),
    Buffer.from('0018ffff', 'hex'),
    box('avcC', settings),
  )
  const head = box('ftyp', Buffer.from('isom'), number(0), Buffer.from('isomavc1'))
  const table = box(
    'stbl',
    box('stsd', numbers(0, 1), entry),
    box('stts', numbers(0, 1, pictures, 1)),
    box('stss', numbers(0, 1, 1)),
    box('stsc', numbers(0, 1, 1, pictures, 1)),
    box('stsz', numbers(0, 0, pictures, ...frames.map(frame => frame.length))),
    box('stco', numbers(0, 1, head.length + 8)),
  )
  const track = box(
    'trak',
    box('tkhd', numbers(7, 0, 0, 1, 0, pictures, 0, 0, 0, 0), matrix, numbers(width << 16, height << 16)),
    box(
      'mdia',
      box('mdhd', numbers(0, 0, 0, perSecond, pictures, 0x55c40000)),
      box('hdlr', numbers(0, 0), Buffer.from('vide'), numbers(0, 0, 0), number(0, 1)),
      box(
        'minf',
        box('vmhd', numbers(1, 0, 0)),
        box('dinf', box('dref', numbers(0, 1), box('url ', number(1)))),
        table,
      ),
    ),
  )
  const film = box(
    'moov',
    box('mvhd', numbers(0, 0, 0, perSecond, pictures, 0x10000, 0x1000000, 0, 0), matrix, numbers(0, 0, 0, 0, 0, 0, 2)),
    track,
  )
  return new Uint8Array(Buffer.concat([head, box('mdat', ...frames), film]))
}
