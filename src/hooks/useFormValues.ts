import { useCallback, useState } from 'react'
import { isSameValue } from '@/lib/base/sameValue'
import type { Storable } from '@/lib/core/browserStorage'
import { useTypedState } from './editing/keptForm'

/**
 * The values of a small form, as plain JSON. `initial` is what it started with, whatever has been refetched since: compare with it
 * (`changedFields`) to send only what the person changed.
 */
export function useFormValues<Values extends object & Storable<Values>>(start: Values | (() => Values)) {
  const [first] = useState(start)
  const [{ values, initial }, setForm] = useTypedState(Object.keys(first).join(), { values: first, initial: first })
  const change = useCallback(
    (changes: Partial<Values>) => setForm((last) => ({ ...last, values: { ...last.values, ...changes } })),
    [setForm],
  )
  return { values, initial, change, isDirty: !isSameValue(values, initial) }
}
