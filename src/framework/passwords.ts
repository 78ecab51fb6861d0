const rounds = 210_000
const bytes = (text: string): Uint8Array<ArrayBuffer> => Uint8Array.from(atob(text), c => c.charCodeAt(0))
const text = (data: Uint8Array): string => btoa(String.fromCharCode(...data))

async function derive(password: string, salt: Uint8Array<ArrayBuffer>, iterations: number): Promise<string> {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(password), 'PBKDF2', false, ['deriveBits'])
  const bits = await crypto.subtle.deriveBits({ name: 'PBKDF2', hash: 'SHA-512', salt, iterations }, key, 256)
  return text(new Uint8Array(bits))
}

/** What may be stored of a password: a slow hash with its salt. */
export async function hashPassword(password: string): Promise<string> {
  const salt = crypto.getRandomValues(new Uint8Array(16))
  return `pbkdf2-sha512 ${rounds} ${text(salt)} ${await derive(password, salt, rounds)}`
}

export async function checkPassword(password: string, stored = ''): Promise<boolean> {
  const [method, iterations, salt, hash] = stored.split(' ')
  if (method !== 'pbkdf2-sha512' || !salt || !hash) return false
  const found = await derive(password, bytes(salt), Number(iterations))
  let difference = found.length ^ hash.length
  for (let i = 0; i < found.length; i++) difference |= found.charCodeAt(i) ^ hash.charCodeAt(i)
  return difference === 0
}
