// Runs before the client, in browsers that may understand none of it: plain old script.
;(() => {
  // What Android 109 and iOS 16.4 brought with them. Without a secure address the client has a word of its own.
  const served =
    window.CompressionStream &&
    CSS.supports('height', '1dvh') &&
    (!window.isSecureContext || ('storage' in navigator && 'getDirectory' in navigator.storage))
  const tellInstead = text => {
    document.documentElement.innerHTML = `<p>${text}</p>`
    // The server's policy forbids styles in the text itself.
    document.querySelector('p').style.cssText = 'margin: 3em 1.5em; font: 1.2em/1.5 sans-serif'
  }
  if (!served) {
    window.stop()
    tellInstead(
      'This phone’s browser is too old for the app. ' +
        'It needs Chrome and “Android System WebView” 109, or iOS 16.4, or newer ones. ' +
        'Please install the updates that the phone offers, and open the app again.',
    )
    return
  }

  // The client's script hasn't come. While a release is being copied, some servers answer with another page in its place,
  // which the browser would keep for days: it has to ask again.
  const onMissing = ({ target }) => {
    if (target.type !== 'module') return
    const asked = performance.getEntriesByType('resource').map(({ name }) => name)
    for (const name of [location.href, ...asked]) fetch(name, { cache: 'reload' }).catch(() => {})
    tellInstead('The app could not be loaded. Please check the connection and open it again.')
  }
  addEventListener('error', onMissing, true)

  // What the oldest of them lack.
  const provide = (owner, methods) => {
    for (const name of Object.keys(methods))
      if (!owner[name]) Object.defineProperty(owner, name, { value: methods[name], configurable: true, writable: true })
  }
  provide(Array.prototype, {
    toReversed() {
      return this.slice().reverse()
    },
    toSorted(compare) {
      return this.slice().sort(compare)
    },
    toSpliced(...change) {
      const copy = this.slice()
      copy.splice(...change)
      return copy
    },
  })
  provide(Map, {
    groupBy(items, keyOf) {
      const groups = new Map()
      let index = 0
      for (const item of items) {
        const key = keyOf(item, index++)
        if (groups.has(key)) groups.get(key).push(item)
        else groups.set(key, [item])
      }
      return groups
    },
  })
  provide(URL, {
    canParse(address, base) {
      try {
        return Boolean(new URL(address, base))
      } catch {
        return false
      }
    },
  })
})()
