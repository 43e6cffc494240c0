import { useState } from 'react'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { storeAndTell } from './storeAndTell'

/** A form over one stored object, which stays open after saving. `save` is true once it is stored. */
export function useStoredForm<Values extends object>(
  read: () => Values,
  write: (values: Values) => void,
  done: string,
) {
  const [saved, setSaved] = useState(read)
  const [values, setValues] = useState(saved)

  function save(): boolean {
    // What another tab has changed since stays.
    const newest = refreshedValues(values, saved, read())
    const isStored = storeAndTell(() => write(newest), done)
    if (isStored) {
      setSaved(newest)
      setValues(newest)
    }
    return isStored
  }

  return { values, setValues, isDirty: !isSameValue(values, saved), save }
}
