import { type FetchQueryOptions, MutationCache, QueryClient, type QueryKey } from '@tanstack/react-query'
import { isRefused } from './apiError'
import { isChangedElsewhere, replaceTheirs } from './changedElsewhere'
import { type FailureWords, Refusal, reportFailure, withdrawFailure } from './failures'
import { isLostChange } from './request'

declare module '@tanstack/react-query' {
  interface Register {
    /** The words for a failure, or why there is no toast: `{ unreported: 'The row shows it' }`. */
    mutationMeta: { [Key in keyof FailureWords]: FailureWords[Key] } | { unreported: string }
  }
}

/** By the words of a change. */
const lastFailures = new Map<string, { error: Error; id: unknown; at: number }>()
const idIn = (variables: unknown) => (variables as { id?: unknown } | undefined)?.id ?? String(variables)
/** What begins sooner after a failure is the next of several things, not another try. */
const QUICKEST_RETRY = 500

/** Everything fetched from the server. A failed change is reported here, once for the whole application. */
export const queryClient = new QueryClient({
  mutationCache: new MutationCache({
    onError: (error, variables, _result, mutation) => {
      // What is on screen is older than what somebody else has saved.
      if (isChangedElsewhere(error)) void queryClient.invalidateQueries()
      const meta = mutation.meta ?? { failed: 'Something went wrong' }
      if (!('failed' in meta)) return
      if (isLostChange(error)) void queryClient.invalidateQueries()
      const replace = isChangedElsewhere(error) && {
        label: 'Replace with mine',
        onClick: () => {
          replaceTheirs(error)
          void mutation.execute(variables).catch(() => {})
        },
      }
      reportFailure(error, meta, replace || undefined)
      lastFailures.set(meta.failed, { error, id: idIn(variables), at: Date.now() })
    },
    // Word that something failed must not stand beside word that it has worked since.
    onSuccess: (_data, variables, _result, { meta, state }) => {
      const last = meta && 'failed' in meta && lastFailures.get(meta.failed)
      if (!last || last.id !== idIn(variables)) return
      if (state.submittedAt > last.at + QUICKEST_RETRY) withdrawFailure(last.error)
      else last.at = Date.now()
    },
  }),
  // Without a connection everything fails and says so. Held back until there is one, it would seem to be under way for
  // as long as that takes, and a change would be lost without a word when the page is closed before.
  defaultOptions: {
    queries: {
      networkMode: 'always',
      refetchOnReconnect: true,
      retry: isWorthRetrying,
      // What came a moment ago serves the next page or dialog too. Changes have it read again all the same.
      staleTime: 2000,
    },
    mutations: { networkMode: 'always' },
  },
})

/** A query that reads through another one gets its last failure, after all of its tries. */
const givenUp = new WeakSet<Error>()

/** What the server refuses it will refuse again, and without a connection the coach need not wait to hear so. */
function isWorthRetrying(failures: number, error: Error) {
  if (failures === 3) givenUp.add(error)
  return !givenUp.has(error) && !isRefused(error) && navigator.onLine
}

/** One record of a list as it is stored now: what the page has may be older than a colleague's last change. */
export async function readAnew<One extends { id: string }, Key extends QueryKey>(
  list: FetchQueryOptions<One[], Error, One[], Key>,
  id: string,
): Promise<One> {
  const found = (await queryClient.fetchQuery({ ...list, staleTime: 0 })).find((one) => one.id === id)
  if (!found) throw new Refusal('It has been deleted meanwhile.')
  return found
}

/**
 * What can't be got back goes only as it was counted on the screen: somebody may have added to it since. Give both counts,
 * the second one read anew.
 */
export function refuseUncounted(seen: object | undefined, now: object) {
  const counted = new Map<string, number | undefined>(Object.entries(seen ?? {}))
  if (Object.entries(now).some(([what, count]) => count > (counted.get(what) ?? 0)))
    throw new Refusal('Somebody has added to it since. The new numbers are here: look at them, then try again.')
}

/**
 * Whether a change is on its way: a screen may still show what was there before it. What is typed then is sent also when
 * it equals that, since it corrects the change.
 */
export const isChanging = () => queryClient.isMutating() > 0
