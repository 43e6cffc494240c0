const ITEM = '[data-item], li, tr, [role="listitem"]'
const CONTROL = 'a[href], :is(button, input, select, textarea):not(:disabled), [tabindex="0"]'
/** What lies above a list and acts on its items. While the focus is in one, the place below is remembered. */
const LAYER = '[role$="dialog"], [role="menu"]'
const BULK_BAR = '[role="toolbar"][data-pinned]'

/** The control last used in a list, and each item around it with the items of its list, innermost first. */
interface Place {
  control: HTMLElement
  items: { item: Element; peers: Element[]; findPeers: () => Element[] }[]
}

/**
 * When the list item that was last used disappears (removed, archived, hidden), the focus goes to the same control of
 * its neighbour, also after a menu, a confirmation or a bulk bar. Otherwise the keyboard would start over at the top.
 *
 * Items are `li`, `tr` and `role="listitem"`. Other elements join in with `data-item`; items that are not siblings give
 * it a name (`data-item="card"`). Called once at start-up; returns the function that stops it.
 */
export function keepFocusInLists() {
  const places = new Map<Element, Place>()
  let lastUsed: Element | null = null

  function remember({ target }: Event) {
    if (!(target instanceof Element)) return
    const layer = target.closest(LAYER) ?? document.body
    const control = target.closest<HTMLElement>(CONTROL)
    // A dialog takes the focus itself when the focused element has gone.
    if (target === layer) return
    lastUsed = control
    if (target.closest(BULK_BAR)) return
    if (control?.closest(ITEM)) places.set(layer, placeOf(control))
    else places.delete(layer)
  }

  function restore() {
    for (const layer of places.keys()) if (!layer.isConnected) places.delete(layer)
    const { activeElement, body } = document
    if (places.size === 0 || (activeElement !== body && !activeElement?.matches(LAYER))) return
    const layer = [...document.querySelectorAll(LAYER)].at(-1) ?? body
    const place = places.get(layer)
    if (!place || lastUsed?.isConnected) return
    places.delete(layer)
    const next = place.control.isConnected ? place.control : neighbourControl(place)
    next?.focus({ preventScroll: true })
  }

  // A finger that scrolls was not using the row it started on.
  const forget = () => places.clear()
  const changes = new MutationObserver(restore)
  changes.observe(document.body, { childList: true, subtree: true })
  // A press does not focus the button of a menu, and in Safari no button at all.
  const listeners = Object.entries({ focusin: remember, pointerdown: remember, pointercancel: forget })
  for (const [type, listener] of listeners) document.addEventListener(type, listener, true)
  return () => {
    changes.disconnect()
    for (const [type, listener] of listeners) document.removeEventListener(type, listener, true)
  }
}

function placeOf(control: HTMLElement): Place {
  const items: Place['items'] = []
  for (let item = control.closest(ITEM); item; item = item.parentElement?.closest(ITEM) ?? null) {
    const name = item.getAttribute('data-item')
    // React renders a bare attribute as "true".
    const isNamed = Boolean(name) && name !== 'true'
    const list = isNamed ? item.closest(`main, ${LAYER}, body`) : item.parentElement
    const selector = isNamed ? `[data-item="${name}"]` : `:scope > :is(${ITEM})`
    const findPeers = () => (list?.isConnected ? [...list.querySelectorAll(selector)] : [])
    items.push({ item, peers: findPeers(), findPeers })
  }
  return { control, items }
}

/** The matching control of the next item, or of the one before when the last has gone. */
function neighbourControl({ control, items }: Place) {
  for (const { item, peers, findPeers } of items) {
    if (item.isConnected) return undefined
    const index = peers.indexOf(item)
    const now = findPeers()
    // Cards of a grid are mounted anew when they move to another line: then only their position is left to go by.
    const candidates = [...peers.slice(index).filter((peer) => peer.isConnected), ...now.slice(index), ...now.reverse()]
    for (const candidate of candidates) {
      const found = controlLike(control, candidate)
      if (found) return found
    }
  }
  return undefined
}

function controlLike(control: HTMLElement, item: Element) {
  const all = [item, ...item.querySelectorAll('*')].filter((one): one is HTMLElement => one.matches(CONTROL))
  const nameOf = (one: Element) => (one.getAttribute('aria-label') ?? one.textContent ?? '').trim()
  // Names often end in the item's own: "Actions for Anna".
  const verbOf = (one: Element) => nameOf(one).split(' ')[0]
  return (
    all.find((one) => nameOf(one) === nameOf(control)) ?? all.find((one) => verbOf(one) === verbOf(control)) ?? all[0]
  )
}
