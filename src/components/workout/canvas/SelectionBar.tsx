import { Button } from '@/components/ui/Button'

/**
 * What can be done to the ticked rows of a section. It lies over the foot of the card and stays in sight while the card
 * scrolls, so that no row moves away from under the pointer.
 */
export const SelectionBar = ({
  count,
  groupKind,
  onGroup,
  onDelete,
  onCancel,
}: {
  count: number
  groupKind: string
  onGroup: () => void
  onDelete: () => void
  onCancel: () => void
}) => (
  <div className="sticky bottom-0 z-30 h-0">
    <div className="absolute inset-x-0 bottom-0 flex min-h-11 flex-wrap items-center gap-1.5 rounded-b-panel border-border border-t bg-[color-mix(in_srgb,hsl(var(--primary))_6%,hsl(var(--card)))] px-3 py-1">
      <span className="mr-auto font-medium text-dense">{count} selected</span>
      <Button size="sm" onClick={onGroup}>
        Group as {groupKind}
      </Button>
      <Button size="sm" variant="ghost" className="text-destructive" onClick={onDelete}>
        Delete
      </Button>
      <Button size="sm" variant="ghost" onClick={onCancel}>
        Cancel
      </Button>
    </div>
  </div>
)
