// What a phone keeps of the client's versions, as decisions about names. The build puts these into the service worker.

/** Each folder of an address may have an installation of its own. */
export const cacheName = (folder, version) => `${folder} ${version}`

export const ofFolder = (names, folder) => names.filter(name => name.startsWith(cacheName(folder, '')))

/** The caches of a folder whose versions nobody needs any more. */
export const outdated = (names, folder, needed) =>
  ofFolder(names, folder).filter(name => !needed.some(version => name === cacheName(folder, version)))

/** The first versions named their caches alike in all folders. */
export const isFirstVersion = name => /^app-[0-9a-f]{12}$/.test(name)

/** Many servers answer anything with some page. A firm may change its start page, but not the scripts that it names. */
export const isStartPage = (text, scripts) => scripts.every(name => text.includes(name))

/** The app's name and icons: a firm may change or remove them in the built client. */
export const isFirms = file => !file.startsWith('assets/') && !file.endsWith('.js')

const types = {
  css: 'text/css',
  js: 'text/javascript',
  png: 'image/png',
  svg: 'image/svg+xml',
  wasm: 'application/wasm',
  webmanifest: 'application/manifest+json',
}

/** Some servers don't know all of them, and browsers refuse scripts of another type. */
export const typeOf = path => types[path.split('.').pop()]
