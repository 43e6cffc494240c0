import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { TrainingCenter } from '@/components/training-log/TrainingCenter'

export interface MetricsTabProps {
  clientId: string
  orgId: string
}

/** Shows the Training Center. Every link to it opens it anew, at the block that the link names. */
export function MetricsTab({ clientId, orgId }: MetricsTabProps) {
  const [params, setParams] = useSearchParams()
  const [center, setCenter] = useState<{ key: string; block: string | null }>({ key: 'first', block: null })
  const link = params.get('view') === 'training' ? (params.get('t') ?? 'now') : null

  useEffect(() => {
    if (!link) return
    setCenter({ key: link, block: params.get('block') })
    const rest = new URLSearchParams(params)
    for (const name of ['view', 'block', 't']) rest.delete(name)
    setParams(rest, { replace: true })
  }, [link, params, setParams])

  return (
    <div className="flex flex-col md:h-[max(34rem,calc(100dvh-9.5rem))]">
      <TrainingCenter key={center.key} clientId={clientId} orgId={orgId} initialBlockId={center.block} />
    </div>
  )
}
