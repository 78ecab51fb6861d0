import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { FrameworkContext } from '../../framework/context.ts'
import { record, text } from '../../framework/record.ts'
import { SystemParameterData } from '../../framework/records/foundation.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { MasterScreen, type MasterSection } from './master-screen.ts'

class Entry extends record('test.entry', { name: text, clinic: text, phone: text }) {}

class EntryScreen extends MasterScreen<Entry> {
  sent: Entry | undefined

  constructor() {
    super({ pageId: 'ENTRY', title: 'Doctor', entry: Entry, saved: 'Saved', modifies: true })
    this.open()
  }
  protected override async load(): Promise<FrameworkContext> {
    const shown = new SystemParameterData().with({ value: 'Name,Phone' })
    return new FrameworkContext().addOutputData('REQUIRED_FIELDS', shown)
  }
  protected sections(): MasterSection<Entry>[] {
    const fields = ['name', 'clinic', 'phone'] as const
    return [
      {
        fields: fields.map(key => {
          const named = key.replace(/^./, first => first.toUpperCase())
          return { kind: 'text', key, hint: named, named }
        }),
      },
    ]
  }
  protected checks(): [] {
    return []
  }
  protected override opened(): Entry {
    return new Entry().with({ name: 'Anu', clinic: 'River Clinic', phone: '98' })
  }
  protected async send(entry: Entry): Promise<undefined> {
    this.sent = entry
  }
}

test('a change keeps what the firm doesn’t show of a party, and clears what was emptied', async () => {
  const screen = new EntryScreen()
  pageNavigator.setHomePage(new (class extends PageContainer {})('HOME'))
  pageNavigator.openPage(screen)
  await page.getByPlaceholder('Phone').fill('')
  expect(page.getByPlaceholder('Clinic').elements()).toEqual([])
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.poll(() => screen.sent?.getKeyValue()).toBe('name=Anu;clinic=River Clinic;')
})
