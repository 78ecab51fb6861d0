/** Hears the window's events. There is none in Node, where services import the toolkit along with the shell. */
export const hearWindow: typeof addEventListener = globalThis.addEventListener ?? (() => {})
