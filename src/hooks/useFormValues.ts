import { useCallback, useState } from 'react'
import { isSameValue } from '@/lib/base/sameValue'

/**
 * The values of a small form. `initial` is what it started with, whatever has been refetched since: compare with it
 * (`changedFields`) to send only what the person changed.
 */
export function useFormValues<Values extends object>(start: Values | (() => Values)) {
  const [initial] = useState(start)
  const [values, setValues] = useState(initial)
  const change = useCallback((changes: Partial<Values>) => setValues((last) => ({ ...last, ...changes })), [])
  return { values, initial, change, isDirty: !isSameValue(values, initial) }
}
