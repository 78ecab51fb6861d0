import { features } from 'web-features'

/** As the README names them. */
const oldest = { chrome_android: 109, safari_ios: 16.4 } as const

const namesNewer = Object.values(features).flatMap(feature =>
  Object.entries(('status' in feature && feature.status.by_compat_key) || {})
    .filter(([, { support }]) =>
      Object.entries(oldest).some(([name, version]) => Number(support[name as keyof typeof oldest]) > version),
    )
    .flatMap(([key]) => /^(?:api|javascript\.builtins)\.(\w+(?:\.\w+)?)$/.exec(key)?.[1] ?? [])
    // They have it, too, but name its error otherwise.
    .filter(name => name !== 'AbortSignal.timeout_static')
    // A phone that lacks these moves files.
    .filter(name => !name.startsWith('FileSystem')),
)

/** Takes from a browser of today the functions and classes that the oldest phones lack, and what Android refuses. */
export const growOlder = `
for (const name of ${JSON.stringify(namesNewer)}) {
  const [owner, member] = name.replace('_static', '').split('.')
  if (!member || owner === 'Window') delete globalThis[member ?? owner]
  // Answers have a "json" of their own, which is older than that of their class.
  else for (const holder of [globalThis[owner], ...(name.endsWith('_static') ? [] : [globalThis[owner]?.prototype])])
    if (typeof Object.getOwnPropertyDescriptor(holder ?? {}, member)?.value === 'function') delete holder[member]
}
FileSystemFileHandle.prototype.move = async () => {
  throw new DOMException('The request is not allowed by the user agent.', 'NotAllowedError')
}
`
