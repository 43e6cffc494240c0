import { type Dispatch, type SetStateAction, useEffect, useState } from 'react'
import { type Place, readStoredJson, type Storable, store } from '@/lib/core/browserStorage'

/** A view choice that this browser remembers: card or list view, the open tab. */
export function usePersistedState<T extends Storable<T>>(
  key: string,
  initial: T,
  place?: Place,
): [T, Dispatch<SetStateAction<T>>] {
  const [value, setValue] = useState<T>(() => {
    const stored = readStoredJson<T>(key, place)
    return stored === undefined ? initial : stored
  })

  useEffect(() => {
    store(key, JSON.stringify(value), place)
  }, [key, value, place])

  return [value, setValue]
}
