import { useCallback, useMemo, useSyncExternalStore } from 'react'
import type { LostInStorage, Storable } from '@/lib/core/browserStorage'
import { queryClient } from '@/lib/core/cache'
import { useLatest } from '../useLatest'
import type { KeptForm } from './keptForm'

// It lies in the query cache to share its lifetime: logging out or opening another organisation empties both.
const ROOT = 'kept-input'
queryClient.setQueryDefaults([ROOT], { gcTime: Number.POSITIVE_INFINITY, structuralSharing: false })

// Not `useQuery`, which renders a tick later: the cursor of a text field would jump to the end.
const subscribe = (onChange: () => void) =>
  queryClient.getQueryCache().subscribe(({ query }) => query.queryKey[0] === ROOT && onChange())

interface Kept<Values> {
  values: Values
  /** How often they were emptied. */
  emptied: number
}

/** A file doesn't outlast the page that holds it. */
const isFile = (value: unknown): boolean =>
  value instanceof Blob || (typeof value === 'object' && value !== null && Object.values(value).some(isFile))

/**
 * The values of a dialog that `keepsInput`: give it all that this returns. They outlast the page and its layout, and are
 * the same wherever the dialog of this `name` is opened. `blank` must stay the same between renders.
 */
export function useKeptInput<Values extends object>(name: string, blank: () => Values) {
  const stored = useSyncExternalStore(subscribe, () => queryClient.getQueryData<Kept<Values>>([ROOT, name]))
  const values = useMemo(() => stored?.values ?? blank(), [stored, blank])
  const emptied = stored?.emptied ?? 0
  const shown = useLatest(values)
  const change = useCallback(
    (changes: Partial<Values> | ((last: Values) => Partial<Values>)) =>
      void queryClient.setQueryData<Kept<Values>>([ROOT, name], (last = { values: shown.current, emptied: 0 }) => ({
        ...last,
        values: { ...last.values, ...(typeof changes === 'function' ? changes(last.values) : changes) },
      })),
    [name, shown],
  )
  /** A save that ends after its page was left finds them emptied already: what stands there by now was typed since. */
  const reset = () =>
    void queryClient.setQueryData<Kept<Values>>([ROOT, name], (last) =>
      last && last.emptied !== emptied ? last : { values: blank(), emptied: emptied + 1 },
    )
  const form: KeptForm = {
    subject: name,
    read: () => Object.fromEntries(Object.entries(shown.current).filter(([, value]) => !isFile(value))),
    restore: (typed) => change(typed as Partial<Values>),
  }
  // What only lives in memory may hold anything.
  return { values, change, reset, form: form as Values extends Storable<Values> ? KeptForm : LostInStorage }
}
