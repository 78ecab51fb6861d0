import { expect, test } from 'vitest'
import type { Platform } from '../../platform/index.ts'
import { setPhone } from '../../shell/phone.ts'
import { sendPicture } from './send-picture.ts'

test.each(['Dr "Anu" Rao', 'M/s Rao: <Sons>'])(
  'a picture of %s arrives under a name that a file can have',
  async name => {
    const transfer = {
      upload: async (_: string, __: string, file: { name: string }) => ({ ok: true, answer: file.name }),
    }
    setPhone({ transfer } as unknown as Platform)
    expect(await sendPicture('face.jpg', `Customer${name}`)).toMatch(/^Customer[\w ]+\d{13}\.jpg$/)
  },
)
