/*
 * What this browser remembers. Storage may be full, switched off or refused: then nothing is found, and what is written
 * is lost with the page.
 */
/** `sessionStorage` lasts as long as the tab, over reloads. */
export type Place = 'localStorage' | 'sessionStorage'

export function readStored(key: string, place: Place = 'localStorage'): string | null {
  try {
    return window[place].getItem(key)
  } catch {
    return null
  }
}

/** Without a text the key is forgotten. Returns whether it worked. */
export function store(key: string, text: string | null, place: Place = 'localStorage'): boolean {
  try {
    if (text === null) window[place].removeItem(key)
    else window[place].setItem(key, text)
    return true
  } catch {
    return false
  }
}

/** What a tab keeps for itself; a new one begins with what was stored last. */
export const readForTab = (key: string) => readStored(key, 'sessionStorage') ?? readStored(key)

export function storeForTab(key: string, text: string) {
  store(key, text, 'sessionStorage')
  store(key, text)
}

/** A value that was stored as JSON; undefined when there is none, or none that can be read. */
export function readStoredJson<T>(key: string, place?: Place): T | undefined {
  try {
    return JSON.parse(readStored(key, place) ?? '')
  } catch {
    return undefined
  }
}

/** What the type check says where JSON would make `{}` of a set or map, or a text of a date. */
export type LostInStorage = 'A Set, Map or Date is lost in the browser’s storage'

/** For `T extends Storable<T>`: what comes back from the browser's storage as it was. */
export type Storable<Value> = {
  [Key in keyof Value]: Value extends ReadonlySet<unknown> | ReadonlyMap<unknown, unknown> | Date
    ? LostInStorage
    : unknown extends Value[Key]
      ? Value[Key]
      : Storable<Value[Key]>
}

export function storedKeys(): string[] {
  try {
    return Object.keys(localStorage)
  } catch {
    return []
  }
}
