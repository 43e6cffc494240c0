import { TriangleAlert } from 'lucide-react'
import { useLimitationTitlesOf } from '@/hooks/client/useClientLimitations'
import { LoadFailed } from './LoadFailed'

interface LimitationsNoteProps {
  /** With their names where there can be several. */
  clients: { id: string; full_name?: string }[]
}

/** For who gives clients food or training: "Celia Marsh: Peanut allergy". Nothing of those without limitations. */
export function LimitationsNote({ clients }: LimitationsNoteProps) {
  const { titles, isFailed, reload } = useLimitationTitlesOf(clients.map(({ id }) => id))
  const limited = clients.flatMap(({ id, full_name = 'Limitations' }, at) =>
    titles[at]?.length ? { id, text: `${full_name}: ${titles[at].join(' · ')}` } : [],
  )
  return (
    <>
      {isFailed && <LoadFailed inline what="Limitations" onRetry={reload} />}
      {limited.length > 0 && (
        // One line while the on-screen keyboard leaves little room.
        <div className="flex max-h-[clamp(1.25rem,calc(var(--vvh,100dvh)*0.25-6.5rem),6rem)] shrink-0 gap-2 overflow-y-auto text-dense">
          <TriangleAlert aria-hidden className="mt-0.5 size-4 shrink-0 text-warning" />
          <ul aria-label="Limitations" className="wrap-anywhere min-w-0">
            {limited.map(({ id, text }) => (
              <li key={id}>{text}</li>
            ))}
          </ul>
        </div>
      )}
    </>
  )
}
