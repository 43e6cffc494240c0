import { Button } from '@/components/ui/Button'

/**
 * What can be done to the ticked rows of a section. It lies over the header and follows the scrolling, so that no row
 * moves away from under the pointer. The host may keep room above it with `--canvas-top`.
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
  <div className="sticky top-(--canvas-top,0px) z-30 h-0">
    <div className="flex min-h-11 flex-wrap items-center gap-1.5 rounded-t-panel border-border border-b bg-[color-mix(in_srgb,hsl(var(--primary))_6%,hsl(var(--card)))] px-3 py-1">
      <span className="mr-auto font-medium text-[13px]">{count} selected</span>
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
