import { readStored, store } from '@/lib/core/browserStorage'
import { Refusal } from '@/lib/core/failures'

/*
 * The business and marketing records live in this browser only: one key for each collection, which holds its JSON text.
 */

export interface StoredValue<Value> {
  /** Reads storage each time, as another tab may have written. The same object comes back until the text changes. */
  read: () => Value
  /** Whether anything was ever stored here; until then `read` gives samples. */
  exists: () => boolean
  /** For `save`. */
  to: (value: Value) => Change
  /** Also for `save`: stores the samples that `read` gives. */
  toShown: () => Change
}

interface Change {
  key: string
  write: () => void
}

interface Held<Value> {
  text: string | null
  value: Value
  isReadable: boolean
}

/**
 * Samples are shown, and not stored, while the key holds no text or none that can be read. They are made once: others
 * refer to their ids, and so does what is open on the page when a change is taken back.
 */
export function storedValue<Value>(
  key: string,
  makeSamples: () => Value,
  isReadable: (value: unknown) => boolean,
): StoredValue<Value> {
  let held: Held<Value> | undefined
  let made: { samples: Value } | undefined

  function samples() {
    made ??= { samples: makeSamples() }
    return made.samples
  }

  function hold(): Held<Value> {
    const text = readStored(key) || null
    if (held?.text === text) return held
    held = { text, ...(text === null ? { value: samples(), isReadable: true } : parse(text)) }
    return held
  }

  function parse(text: string) {
    try {
      const value = JSON.parse(text)
      if (isReadable(value)) return { value: value as Value, isReadable: true }
      console.error('Error reading from localStorage:', `${key} holds something else`)
    } catch (error) {
      console.error('Error reading from localStorage:', error)
    }
    return { value: samples(), isReadable: false }
  }

  function write(value: Value) {
    const before = hold()
    // Somebody may still want what stands there.
    if (!before.isReadable) put(`${key}_unreadable`, before.text!)
    const text = JSON.stringify(value)
    put(key, text)
    held = { text, value, isReadable: true }
  }

  return {
    read: () => hold().value,
    exists: () => hold().text !== null,
    to: (value) => ({ key, write: () => write(value) }),
    toShown: () => ({ key, write: () => write(hold().value) }),
  }
}

function put(key: string, text: string) {
  if (!store(key, text)) throw new Refusal("This browser's storage is full or switched off.")
}

const listeners = new Set<() => void>()

/** Tells of every `save` on this page. */
export function onSaved(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Stores all of these changes, or throws and stores none. */
export function save(...changes: Change[]) {
  const before = changes.map(({ key }) => readStored(key))
  try {
    for (const change of changes) change.write()
  } catch (error) {
    changes.forEach(({ key }, at) => store(key, before[at]!))
    throw error
  }
  for (const listener of listeners) listener()
}

const isRecord = (value: unknown) =>
  typeof value === 'object' && value !== null && 'id' in value && typeof value.id === 'string'

export const isRecordList = (value: unknown) => Array.isArray(value) && value.every(isRecord)
