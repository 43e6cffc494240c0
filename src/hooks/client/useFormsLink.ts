import { type Query, useIsFetching, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'

/**
 * Links with `?tab=forms` lead to the forms that a client has sent, and bring the element with `frame` into view. That
 * waits until all of the client is there, since cards above it grow as they load.
 */
export function useFormsLink(clientId: string) {
  const [params] = useSearchParams()
  // Another `t` alone is another link.
  const link = params.get('tab') === 'forms' ? `forms ${params.get('t')}` : null
  const frame = useRef<HTMLDivElement>(null)
  const followed = useRef<string | null>(null)
  const cache = useQueryClient()
  const ofClient = { predicate: ({ queryKey }: Query) => queryKey.includes(clientId) }
  const loading = useIsFetching(ofClient)

  // biome-ignore lint/correctness/useExhaustiveDependencies: looks again whenever something has loaded
  useEffect(() => {
    if (!link || followed.current === link || cache.isFetching(ofClient) > 0) return
    followed.current = link
    frame.current?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }, [link, loading])

  return { link, frame }
}
