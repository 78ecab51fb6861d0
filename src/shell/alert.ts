import { tell } from '../toolkit/message-box.ts'

const showing = new Set<string>()

/** Tells the user something and returns at once. A text that is still on screen isn't put over itself. */
export async function showAlert(text: string): Promise<void> {
  if (showing.has(text)) return
  showing.add(text)
  await tell(text)
  showing.delete(text)
}
