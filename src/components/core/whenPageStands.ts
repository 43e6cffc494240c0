import { queryClient } from '@/lib/core/cache'

/** The first page's own code and figures go first. */
export function whenPageStands(work: () => void) {
  let timer = setTimeout(function look() {
    if (queryClient.isFetching() > 0) timer = setTimeout(look, 300)
    else work()
  }, 1000)
  return () => clearTimeout(timer)
}
