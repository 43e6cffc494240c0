import { Download } from 'lucide-react'
import { Button } from '@/components/ui/Button'

export interface EntryActions {
  onView: (entryId: string) => void
  onPull: (entryId: string) => void
  /** An entry is being fetched for this exercise. */
  isPulling: boolean
}

/** Shows an entry whose clips are stored here, or fetches them. */
export function EntryButton({
  entry,
  onView,
  onPull,
  isPulling,
}: EntryActions & { entry: { id: string; name: string; pulled: boolean } }) {
  const look = { variant: 'link', size: 'sm', className: 'h-6 gap-1 px-1 text-xs touch:h-11 phone:px-2' } as const
  if (entry.pulled) {
    return (
      <Button {...look} aria-label={`δες ${entry.name}`} onClick={() => onView(entry.id)}>
        δες
      </Button>
    )
  }
  return (
    <Button {...look} aria-label={`κατέβασμα ${entry.name}`} disabled={isPulling} onClick={() => onPull(entry.id)}>
      <Download className="size-3" />
      κατέβασμα
    </Button>
  )
}
