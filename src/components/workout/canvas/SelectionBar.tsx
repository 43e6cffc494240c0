import { Button } from '@/components/ui/Button'

/** What can be done to the ticked rows of a section. */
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
  <div className="flex flex-wrap items-center gap-1.5 border-border border-b bg-primary/5 px-3 py-1.5">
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
)
