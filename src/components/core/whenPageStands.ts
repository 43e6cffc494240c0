import { queryClient } from '@/lib/core/cache'

const isQuiet = () =>
  queryClient.isFetching() === 0 && !document.querySelector('main :is(.animate-pulse, .animate-spin)')

/** The first page's own code and figures go first. Between two of its requests it is quiet for a moment, too. */
export function whenPageStands(work: () => void) {
  let quietLooks = 0
  const timer = setInterval(() => {
    quietLooks = isQuiet() ? quietLooks + 1 : 0
    if (quietLooks < 2) return
    clearInterval(timer)
    work()
  }, 500)
  return () => clearInterval(timer)
}
