import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { toast } from '@/hooks/toast'
import type { AiModelsState } from '@/lib/admin/ai/models'
import { runModelCheck } from '@/lib/admin/api'
import { aiModelsQuery } from '@/lib/admin/cache'

const POLL_MS = 3000
const PATIENCE_MS = 120_000

/** The check that is being followed: since when, and which one was the newest before it. */
interface Followed {
  since: number
  before: string | null
}

/** The state of the models. A check that the operator starts is followed to its result. */
export function useModelCheck() {
  const [followed, setFollowed] = useState<Followed | null>(null)
  const query = useQuery({ ...aiModelsQuery(), refetchInterval: followed ? POLL_MS : false })
  const { data, dataUpdatedAt } = query
  const latest = data?.checks[0]

  const look = useEffectEvent((state: AiModelsState) => {
    if (!followed) return
    const [check] = state.checks
    if (check && check.status !== 'running' && check.id !== followed.before) {
      setFollowed(null)
      const text = `Model check ${check.status}${check.message ? `: ${check.message}` : ''}`
      if (check.status === 'failed') toast.error(text)
      else toast.success(text)
    } else if (Date.now() - followed.since > PATIENCE_MS) {
      setFollowed(null)
      toast.info('The check is still running after 2 minutes. Its result shows here when it finishes.')
    }
  })
  // Each reply counts, also one that says the same as the last.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the time tells the replies apart
  useEffect(() => {
    if (data) look(data)
  }, [data, dataUpdatedAt])

  const start = useMutation({
    mutationFn: runModelCheck,
    meta: { failed: 'The model check could not be started' },
    onSuccess: ({ started }) => {
      toast.info(started ? 'Model check started' : 'A model check is already running')
      setFollowed({ since: Date.now(), before: latest && latest.status !== 'running' ? latest.id : null })
      void query.refetch()
    },
  })
  return { query, start, isRunning: followed !== null || latest?.status === 'running' }
}
