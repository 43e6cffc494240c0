import { MutationCache, QueryClient } from '@tanstack/react-query'
import { ApiError, apiErrorMessage } from './request'

declare module '@tanstack/react-query' {
  interface Register {
    mutationMeta: {
      /** What to say when the change fails and the server gives no reason: "Failed to rename client". */
      failed?: string
      /** The view reports the failure itself. */
      silent?: boolean
    }
  }
}

/** Everything fetched from the server. A failed change is reported here, once for the whole application. */
export const queryClient = new QueryClient({
  mutationCache: new MutationCache({
    onError: (error, _variables, _result, mutation) => {
      const { failed = 'Something went wrong. Please try again.', silent } = mutation.meta ?? {}
      if (!silent) reportFailure(apiErrorMessage(error, failed))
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

/** What the server refuses it will refuse again, and without a connection the coach need not wait to hear so. */
function isWorthRetrying(failures: number, error: Error) {
  const isRefused = error instanceof ApiError && error.status >= 400 && error.status < 500
  return failures < 3 && !isRefused && navigator.onLine
}

/** The sign-in page changes nothing, so it needs no toasts: they load with the pages behind it. */
async function reportFailure(description: string) {
  const { toast } = await import('sonner')
  toast.error('Error', { description })
}
