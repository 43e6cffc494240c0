import { type Dispatch, type SetStateAction, useEffect, useState } from 'react'

/** A view choice that this browser remembers: card or list view, the open tab. */
export function usePersistedState<T>(key: string, initial: T): [T, Dispatch<SetStateAction<T>>] {
  const [value, setValue] = useState<T>(() => readStored(key, initial))

  useEffect(() => {
    try {
      localStorage.setItem(key, JSON.stringify(value))
    } catch {
      // Storage is full or switched off: the choice lasts as long as the page.
    }
  }, [key, value])

  return [value, setValue]
}

function readStored<T>(key: string, initial: T): T {
  try {
    const text = localStorage.getItem(key)
    return text === null ? initial : JSON.parse(text)
  } catch {
    return initial
  }
}
