const method = 'pbkdf2-sha512'
const rounds = 210_000
const bytes = (text: string): Uint8Array<ArrayBuffer> => Uint8Array.from(atob(text), c => c.charCodeAt(0))
const text = (data: Uint8Array): string => btoa(String.fromCharCode(...data))

async function derive(password: string, salt: Uint8Array<ArrayBuffer>, iterations: number): Promise<string> {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(password), 'PBKDF2', false, ['deriveBits'])
  const bits = await crypto.subtle.deriveBits({ name: 'PBKDF2', hash: 'SHA-512', salt, iterations }, key, 256)
  return text(new Uint8Array(bits))
}

/** Whether it may become the user's new one. */
export const isStrongPassword = (password: string): boolean =>
  password.length >= 6 && /\d/.test(password) && /[a-z]/i.test(password)

/** What may be stored of a password: a slow hash with its salt. */
export async function hashPassword(password: string): Promise<string> {
  const salt = crypto.getRandomValues(new Uint8Array(16))
  return `${method} ${rounds} ${text(salt)} ${await derive(password, salt, rounds)}`
}

/** Whether it is a hash as they are made here. A firm's server may keep its own of another kind. */
export const isHash = (stored: unknown): boolean => String(stored).startsWith(`${method} `)

export async function checkPassword(password: string, stored = ''): Promise<boolean> {
  const [, iterations, salt, hash] = stored.split(' ')
  if (!isHash(stored) || !salt || !hash) return false
  const found = await derive(password, bytes(salt), Number(iterations))
  let difference = found.length ^ hash.length
  for (let i = 0; i < found.length; i++) difference |= found.charCodeAt(i) ^ hash.charCodeAt(i)
  return difference === 0
}
