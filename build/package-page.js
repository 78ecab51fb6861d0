// The service worker answers every page of a stored package with this. Packages run apart from the client and its data,
// where no service worker reaches: the client hands their files in, and whatever names one of them is led to it.

const leading = /\b(src|srcset|href|poster|data)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/gi
const styling = /(url\(\s*["']?|@import\s+["'])([^"')]+)/gi

addEventListener('message', async ({ source, data: files }) => {
  if (source !== parent || !(files instanceof Map)) return
  const sheets = [...files].filter(([path]) => /\.css$/i.test(path))
  const styles = new Map(await Promise.all(sheets.map(async ([path, file]) => [path, await file.text()])))
  const addresses = new Map()
  const originals = new Map()
  const original = address => originals.get(address) ?? address

  function addressOf(path, href) {
    if (!addresses.has(path)) {
      // Style sheets may import each other.
      addresses.set(path, href)
      const style = styles.get(path)
      const file = style === undefined ? files.get(path) : new Blob([ledStyle(style, href)], { type: 'text/css' })
      addresses.set(path, URL.createObjectURL(file))
      originals.set(addresses.get(path), href)
    }
    return addresses.get(path)
  }
  function lead(reference, base = document.baseURI) {
    try {
      const { href, pathname } = new URL(reference, base)
      const path = decodeURIComponent(pathname)
      // Pages are opened under their own addresses.
      return files.has(path) && !/\.html?$/i.test(path) ? addressOf(path, href) : reference
    } catch {
      return reference
    }
  }
  const ledStyle = (text, base) => text.replace(styling, (_, before, reference) => before + lead(reference, base))
  const ledPage = text =>
    ledStyle(text).replace(leading, (whole, key, double, single, bare) => {
      const reference = double ?? single ?? bare
      const address = key === 'srcset' ? reference.replace(/[^\s,]+/g, one => lead(one)) : lead(reference)
      return address === reference ? whole : `${key}="${address}"`
    })

  // What scripts ask for later. They read back what they have set.
  const change = (owner, key, make) => {
    const own = Object.getOwnPropertyDescriptor(owner, key)
    Object.defineProperty(owner, key, { ...own, ...make(own) })
  }
  const setters = { Image: 'src', Media: 'src', Source: 'src', Script: 'src', Link: 'href', Video: 'poster' }
  for (const [name, key] of Object.entries(setters))
    change(window[`HTML${name}Element`].prototype, key, ({ get, set }) => ({
      get() {
        return original(get.call(this))
      },
      set(reference) {
        set.call(this, lead(reference))
      },
    }))
  /** The method gets its arguments as `led` returns them. */
  const wrap = (Class, key, led, answered = answer => answer) =>
    change(Class.prototype, key, ({ value }) => ({
      value(...values) {
        return answered(value.apply(this, led(...values)))
      },
    }))
  wrap(Element, 'getAttribute', key => [key], original)
  wrap(Element, 'setAttribute', (key, text) => [key, /^(src|href|poster|data)$/i.test(key) ? lead(text) : text])
  wrap(Element, 'insertAdjacentHTML', (place, text) => [place, ledPage(String(text))])
  wrap(Document, 'write', (...texts) => [ledPage(texts.join(''))])
  wrap(XMLHttpRequest, 'open', (method, address, ...more) => [method, lead(address), ...more])
  change(Element.prototype, 'innerHTML', ({ set }) => ({
    set(text) {
      set.call(this, ledPage(String(text)))
    },
  }))
  const { fetch } = window
  window.fetch = (resource, options) => fetch(resource instanceof Request ? resource : lead(resource), options)
  window.Audio = new Proxy(Audio, { construct: (Class, values) => new Class(...values.map(value => lead(value))) })

  // The frame's name lasts from one page to the next, as the storage would that such pages don't have.
  const texts = window.name ? JSON.parse(window.name) : {}
  const keep = () => {
    window.name = JSON.stringify(texts)
    return true
  }
  const methods = {
    getItem: key => texts[key] ?? null,
    setItem: (key, text) => void Reflect.set(storage, key, text),
    removeItem: key => void delete storage[key],
    clear: () => Object.keys(texts).forEach(methods.removeItem),
    key: index => Object.keys(texts)[index] ?? null,
  }
  const storage = new Proxy(texts, {
    get: (_, key) => methods[key] ?? (key === 'length' ? Object.keys(texts).length : texts[key]),
    set(_, key, text) {
      texts[key] = String(text)
      return keep()
    },
    deleteProperty: (_, key) => delete texts[key] && keep(),
  })
  for (const kind of ['localStorage', 'sessionStorage']) Object.defineProperty(window, kind, { value: storage })
  Object.defineProperty(document, 'cookie', { value: '', writable: true })

  const page = await files.get(decodeURIComponent(location.pathname)).arrayBuffer()
  const [, encoding = 'utf-8'] = /charset\s*=\s*["']?([\w-]+)/i.exec(new TextDecoder('latin1').decode(page)) ?? []
  document.open()
  new MutationObserver(changes => {
    for (const { target } of changes) {
      const style = target.getAttribute('style') ?? ''
      if (ledStyle(style) !== style) target.setAttribute('style', ledStyle(style))
    }
  }).observe(document, { subtree: true, attributeFilter: ['style'] })
  const places = touches => Array.from(touches, ({ clientX, clientY }) => ({ clientX, clientY }))
  for (const type of ['touchstart', 'touchend'])
    addEventListener(type, ({ touches, changedTouches }) =>
      parent.postMessage({ type, touches: places(touches), changedTouches: places(changedTouches) }, '*'),
    )
  addEventListener('message', ({ source, data }) => {
    if (source !== parent || data !== 'silence') return
    for (const media of document.querySelectorAll('video, audio')) media.pause()
  })
  document.write(new TextDecoder(encoding).decode(page))
  document.close()
})
parent.postMessage('files', '*')
