import { Ellipsis } from 'lucide-react'
import { Button } from '../Button'
import { Chip } from '../Chip'

interface SaveAndMoreProps {
  /** What a screen reader says, where it is more than "Save". */
  saveLabel?: string
  isDirty: boolean
  isSaving: boolean
  canSave: boolean
  onSave: () => void
  /** Left out where there is nothing more. */
  onMore?: () => void
}

/** The right end of a `MobileBuilderTopBar` whose record is saved by hand: "Save", and a sheet with the rest. */
export const SaveAndMore = ({ saveLabel = 'Save', isDirty, isSaving, canSave, onSave, onMore }: SaveAndMoreProps) => (
  <>
    <Button
      size="sm"
      aria-label={isSaving ? 'Saving' : saveLabel}
      disabled={!canSave}
      onClick={onSave}
      className="rounded-full"
    >
      {isDirty && <span className="size-1.5 rounded-full bg-amber-300" aria-hidden />}
      {isSaving ? 'Saving...' : 'Save'}
    </Button>
    {onMore && <Chip variant="icon" icon={<Ellipsis />} aria-label="More" aria-haspopup="dialog" onClick={onMore} />}
  </>
)
