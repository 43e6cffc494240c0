import { TriangleAlert } from 'lucide-react'
import { useLimitationTitlesOf } from '@/hooks/client/useClientLimitations'

/** For who gives several clients the same food or training: "Celia Marsh: Peanut allergy". Nothing of those without limitations. */
export function LimitationsNote({ clients }: { clients: { id: string; full_name: string }[] }) {
  const titles = useLimitationTitlesOf(clients.map(({ id }) => id))
  const limited = clients.flatMap(({ id, full_name }, at) =>
    titles[at]?.length ? { id, text: `${full_name}: ${titles[at].join(' · ')}` } : [],
  )
  if (limited.length === 0) return null
  return (
    <div className="flex max-h-24 shrink-0 gap-2 overflow-y-auto text-dense">
      <TriangleAlert aria-hidden className="mt-0.5 size-4 shrink-0 text-warning" />
      <ul aria-label="Limitations" className="wrap-anywhere min-w-0">
        {limited.map(({ id, text }) => (
          <li key={id}>{text}</li>
        ))}
      </ul>
    </div>
  )
}
