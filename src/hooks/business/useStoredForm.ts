import { useState } from 'react'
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
    const isStored = storeAndTell(() => write(values), done)
    if (isStored) setSaved(values)
    return isStored
  }

  return { values, setValues, isDirty: !isSameValue(values, saved), save }
}
