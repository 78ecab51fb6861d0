import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Platform, TransferAnswer, Upload } from '../../platform/index.ts'
import { setPhone } from '../../shell/phone.ts'
import { sendPicture } from './send-picture.ts'

const startPhone = (upload: (options: Upload) => Promise<TransferAnswer>) =>
  setPhone({ transfer: { upload: (_: string, __: string, options: Upload) => upload(options) } } as unknown as Platform)

test('while a picture is on its way nothing else can be tapped, and who gives up is told nothing', async () => {
  let line: AbortSignal | undefined
  let arrives = (_: TransferAnswer): void => {}
  startPhone(({ signal }) => {
    line = signal
    return new Promise(resolve => {
      arrives = resolve
    })
  })
  const save = document.createElement('button')
  document.body.append(save)
  const { x, y } = save.getBoundingClientRect()
  const send = () => sendPicture('face.jpg', 'Customer1')

  const given = send()
  expect(document.elementFromPoint(x + 1, y + 1)).not.toBe(save)
  await page.getByRole('button', { name: 'Cancel' }).click()
  expect(await given).toBeUndefined()
  expect(line?.aborted).toBe(true)
  expect(page.getByRole('alertdialog').elements()).toEqual([])
  expect(document.elementFromPoint(x + 1, y + 1)).toBe(save)

  const sent = send()
  arrives({ ok: true, path: 'face.jpg', answer: 'images/1.jpg' })
  expect(await sent).toBe('images/1.jpg')
  expect(page.getByRole('dialog').elements()).toEqual([])

  const lost = send()
  arrives({ ok: false, error: 'NO_CONNECTIVITY' })
  expect(await lost).toBeUndefined()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('The picture could not be sent')
})
