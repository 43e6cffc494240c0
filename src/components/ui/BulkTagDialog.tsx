/*
 * Lets the user pick tags and either add them to the selected items or remove them. The outer
 * component holds the dialog, and the inner one keeps the mode, the chosen ids and the busy state
 * for a single opening. Applying hands mode and ids to the parent's onApply and waits for its
 * promise. The list area shows loading, failure, no tags or the check boxes, depending on what the
 * parent has passed.
 */
import { Tags } from 'lucide-react'
import { useState } from 'react'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import type { Tag } from '@/lib/tags/records'
import { Button } from './Button'
import { Checkbox } from './Checkbox'
import { Dialog, DialogContent, DialogDescription, DialogFooter, DialogHeader, DialogTitle } from './Dialog'
import { Label } from './Label'
import { LoadFailed } from './LoadFailed'
import { RadioGroup, RadioGroupItem } from './RadioGroup'
import { Spinner } from './Spinner'
import { TagDot } from './TagDot'

type Mode = 'add' | 'remove'

interface BulkTagDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Missing until they are loaded. */
  tags: readonly Pick<Tag, 'id' | 'name' | 'color'>[] | undefined
  /** They could not be loaded; tries again. */
  onRetryTags?: () => unknown
  /** Number of items that get or lose the tags. */
  count: number
  /**
   * Has to reject when the change fails: a promise that resolves closes the dialog as a success.
   */
  onApply: (mode: Mode, tagIds: string[]) => Promise<unknown>
  entityLabel?: string
}

/** Adds tags to everything selected, or takes them away. */
export function BulkTagDialog({ open, onOpenChange, ...props }: BulkTagDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-md">
        {/* Mounted with each opening, so that it starts afresh. */}
        <TagChoice {...props} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

function TagChoice({
  tags,
  onRetryTags,
  count,
  onApply,
  entityLabel = 'item',
  onClose,
}: Omit<BulkTagDialogProps, 'open' | 'onOpenChange'> & { onClose: () => void }) {
  const [mode, setMode] = useState<Mode>('add')
  // Separate from the mode, so switching between adding and removing keeps the ticks.
  const [chosen, setChosen] = useState<string[]>([])
  const [busy, setBusy] = useState(false)

  // Works from the latest ids, so quick clicks don't overwrite each other. With a and b chosen,
  // toggling a leaves b, and toggling c gives a, b, c in the order of choice.
  const toggle = (id: string) => setChosen((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]))

  // Closes only after onApply has succeeded. On an error the dialog stays open with its choice
  // intact, so that the user can try again.
  async function handleApply() {
    setBusy(true)
    try {
      await onApply(mode, chosen)
      onClose()
    } catch (error) {
      console.error('Bulk tag edit failed:', error)
      toast.error('Failed to update tags')
    } finally {
      // Runs after success and failure alike; without it a failed attempt would leave the buttons
      // disabled.
      setBusy(false)
    }
  }

  // The button names what will happen: "Add tags", disabled, while nothing is chosen, and with two
  // ids in the other mode "Remove 2 tags".
  const verb = mode === 'add' ? 'Add' : 'Remove'
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex items-center gap-2 max-sm:justify-center">
          <Tags className="size-4.5 text-muted-foreground" aria-hidden />
          Edit Tags
        </DialogTitle>
        <DialogDescription>Add or remove tags on {pluralize(count, entityLabel)}</DialogDescription>
      </DialogHeader>
      <RadioGroup value={mode} onValueChange={(next) => setMode(next as Mode)} className="flex gap-6">
        <Label>
          <RadioGroupItem value="add" />
          Add tags
        </Label>
        <Label>
          <RadioGroupItem value="remove" />
          Remove tags
        </Label>
      </RadioGroup>
      {!tags && (onRetryTags ? <LoadFailed inline what="Tags" onRetry={onRetryTags} /> : <LoadingTags />)}
      {tags?.length === 0 && <p className="py-6 text-center text-muted-foreground text-sm">No tags available</p>}
      {tags && tags.length > 0 && (
        <div className="-mx-2 max-h-64 overflow-y-auto">
          {tags.map((tag) => (
            // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
            <label
              key={tag.id}
              className="flex min-h-9 cursor-pointer items-center gap-2.5 rounded-control px-2 text-sm hover:bg-accent touch:min-h-11"
            >
              <Checkbox checked={chosen.includes(tag.id)} onCheckedChange={() => toggle(tag.id)} />
              {tag.color && <TagDot color={tag.color} size={12} />}
              <span className="min-w-0 truncate">{tag.name}</span>
            </label>
          ))}
        </div>
      )}
      <DialogFooter>
        <Button variant="outline" disabled={busy} onClick={onClose}>
          Cancel
        </Button>
        <Button disabled={chosen.length === 0} busy={busy} onClick={handleApply}>
          {chosen.length === 0 ? `${verb} tags` : `${verb} ${pluralize(chosen.length, 'tag')}`}
        </Button>
      </DialogFooter>
    </>
  )
}

/**
 * Stands in while tags is undefined and no onRetryTags is given. Passing onRetryTags is what turns
 * the missing list into a failure.
 */
const LoadingTags = () => (
  <div className="flex justify-center py-6">
    <Spinner label="Loading tags" />
  </div>
)
