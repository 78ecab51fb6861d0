import { features } from 'web-features'

/** As the README names them. */
const oldest = { chrome_android: 109, safari_ios: 16.4 } as const

const namesNewer = Object.values(features).flatMap(feature =>
  Object.entries(('status' in feature && feature.status.by_compat_key) || {})
    .filter(([, { support }]) =>
      Object.entries(oldest).some(([name, version]) => Number(support[name as keyof typeof oldest]) > version),
    )
    .flatMap(([key]) => /^(?:api|javascript\.builtins)\.(\w+?(?:\.\w+?)?)(?:_static)?$/.exec(key)?.[1] ?? [])
    // They have it, too, but name its error otherwise.
    .filter(name => name !== 'AbortSignal.timeout'),
)

/** Takes from a browser of today the functions and classes that the oldest phones lack. */
export const growOlder = `
for (const name of ${JSON.stringify(namesNewer)}) {
  const [owner, member] = name.split('.')
  if (!member || owner === 'Window') delete globalThis[member ?? owner]
  else for (const holder of [globalThis[owner], globalThis[owner]?.prototype])
    if (typeof Object.getOwnPropertyDescriptor(holder ?? {}, member)?.value === 'function') delete holder[member]
}
`
