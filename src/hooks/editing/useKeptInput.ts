import { useCallback, useMemo, useSyncExternalStore } from 'react'
import { queryClient } from '@/lib/core/cache'
import { useLatest } from '../useLatest'

// It lies in the query cache to share its lifetime: logging out or opening another organisation empties both.
const ROOT = 'kept-input'
queryClient.setQueryDefaults([ROOT], { gcTime: Number.POSITIVE_INFINITY, structuralSharing: false })

// Not `useQuery`, which renders a tick later: the cursor of a text field would jump to the end.
const subscribe = (onChange: () => void) => queryClient.getQueryCache().subscribe(onChange)

/**
 * The values of a dialog that `keepsInput`. They outlast the page and its layout, not a reload, and are the same
 * wherever the dialog of this `name` is opened. `blank` must stay the same between renders.
 */
export function useKeptInput<Values extends object>(name: string, blank: () => Values) {
  const stored = useSyncExternalStore(subscribe, () => queryClient.getQueryData<Values>([ROOT, name]))
  const values = useMemo(() => stored ?? blank(), [stored, blank])
  const shown = useLatest(values)
  const change = useCallback(
    (changes: Partial<Values> | ((last: Values) => Partial<Values>)) =>
      void queryClient.setQueryData<Values>([ROOT, name], (last = shown.current) => ({
        ...last,
        ...(typeof changes === 'function' ? changes(last) : changes),
      })),
    [name, shown],
  )
  const reset = () => void queryClient.setQueryData<Values>([ROOT, name], blank())
  return { values, change, reset }
}
