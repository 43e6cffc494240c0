import { type Dispatch, type SetStateAction, useEffect, useState } from 'react'
import { readStoredJson, store } from '@/lib/core/browserStorage'

/** A view choice that this browser remembers: card or list view, the open tab. */
export function usePersistedState<T>(key: string, initial: T): [T, Dispatch<SetStateAction<T>>] {
  const [value, setValue] = useState<T>(() => {
    const stored = readStoredJson<T>(key)
    return stored === undefined ? initial : stored
  })

  useEffect(() => {
    store(key, JSON.stringify(value))
  }, [key, value])

  return [value, setValue]
}
