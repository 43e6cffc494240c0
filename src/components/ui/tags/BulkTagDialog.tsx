/*
 * A form dialog in which the user chooses between adding and removing, ticks tags and submits,
 * which hands the mode and the ticked ids to `onApply`. Mode and ticks are state of the dialog;
 * the tags, the number of items and the saving belong to the caller. While `tags` is missing, the
 * body shows a failed load if `onRetryTags` is given, and a spinner otherwise. An empty array
 * counts as loaded and shows that there are no tags.
 */
import { Tags } from 'lucide-react'
import { useState } from 'react'
import { pluralize } from '@/lib/base/text'
import type { Tag } from '@/lib/tags/records'
import { Checkbox } from '../Checkbox'
import { FormDialog, type FormDialogProps } from '../FormDialog'
import { Label } from '../Label'
import { LoadFailed } from '../LoadFailed'
import { RadioGroup, RadioGroupItem } from '../RadioGroup'
import { resetOnClose } from '../resetOnClose'
import { Spinner } from '../Spinner'
import { TagDot } from './TagDot'

type Mode = 'add' | 'remove'

interface BulkTagDialogProps extends Pick<FormDialogProps, 'right'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Missing until they are loaded. */
  tags: readonly Pick<Tag, 'id' | 'name' | 'color'>[] | undefined
  /** They could not be loaded; tries again. */
  onRetryTags?: () => unknown
  /** Number of items that get or lose the tags. */
  count: number
  /**
   * Gets the ids in the order in which they were ticked.
   */
  onApply: (mode: Mode, tagIds: string[]) => Promise<unknown>
  /**
   * Noun for one item, handed to `pluralize` with the count; "item" when left out.
   */
  entityLabel?: string
}

/** Adds tags to everything selected, or takes them away. */
export const BulkTagDialog = resetOnClose(TagDialog)

/**
 * Has to stay a function declaration: `BulkTagDialog` wraps it while the module loads, before this
 * line is reached, and a `const` would not be initialised by then.
 */
function TagDialog({ tags, onRetryTags, count, onApply, entityLabel = 'item', ...dialog }: BulkTagDialogProps) {
  const [mode, setMode] = useState<Mode>('add')
  // Does not depend on the mode: what was ticked under "Add tags" stays ticked after switching to
  // "Remove tags".
  const [chosen, setChosen] = useState<string[]>([])

  // Starts from the latest ids, so two quick ticks do not overwrite each other. Unticking and
  // ticking `a` again turns a, b into b, a.
  const toggle = (id: string) => setChosen((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]))

  const verb = mode === 'add' ? 'Add' : 'Remove'
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={<Tags />}
      title="Edit Tags"
      description={`Add or remove tags on ${pluralize(count, entityLabel)}`}
      isDirty={chosen.length > 0}
      canSubmit={chosen.length > 0}
      onSubmit={() => onApply(mode, chosen)}
      submitLabel={chosen.length === 0 ? `${verb} tags` : `${verb} ${pluralize(chosen.length, 'tag')}`}
      failed="Failed to update tags"
    >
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
        <div className="relative -mx-2 max-h-64 overflow-y-auto">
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
    </FormDialog>
  )
}

const LoadingTags = () => (
  <div className="flex justify-center py-6">
    <Spinner label="Loading tags" />
  </div>
)
