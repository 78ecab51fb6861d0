import type { FrameworkContext } from '../framework/context.ts'
import { tell } from '../toolkit/message-box.ts'

const showing = new Set<string>()

/** Tells the user something and returns at once. A text that is still on screen isn't shown twice. */
export async function showAlert(text: string): Promise<void> {
  if (showing.has(text)) return
  showing.add(text)
  await tell(text)
  showing.delete(text)
}

/** Tells what an answer says beside its outcome, such as who could not be planned, or what the firm didn't take. */
export async function tellMessages({ returnStatus }: FrameworkContext): Promise<void> {
  for (const { message } of returnStatus.messages) if (message) await tell(message.trim())
}
