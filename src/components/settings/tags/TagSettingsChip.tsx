/*
 * Draws one tag of the settings, either to look at or as an editor in the same place of the list.
 * Neither part talks to the server: the chip reports a wish to edit or delete, and the editor
 * hands over the changed values, so the parent decides about confirmation, saving and closing.
 * System tags can be edited like others, but have no way to be deleted in either layout.
 */
import { Pencil, Trash2, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { ChoiceSelect } from '@/components/ui/Select'
import { onTagColor, TagDot } from '@/components/ui/tags/TagDot'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { cn } from '@/lib/base/classes'
import { changesSince } from '@/lib/base/objects'
import type { TagChanges } from '@/lib/tags/api'
import type { Tag } from '@/lib/tags/records'
import { TAG_CATEGORY_OPTIONS, TagColorSelect } from './TagFields'

/**
 * The callbacks take no arguments, since the parent has already bound them to this tag.
 */
interface TagSettingsChipProps {
  tag: Tag
  onEdit: () => void
  onDelete: () => void
}

/**
 * Inherits the chip's text colour and only fades it, so that it stays readable on any tag colour.
 * The phone row has no coloured ground and uses the muted text colour instead.
 */
const systemMark = <span className="font-normal opacity-80">(system)</span>

/** One tag with what can be done to it: a chip on the desk, a row on a phone. */
export function TagSettingsChip({ tag, onEdit, onDelete }: TagSettingsChipProps) {
  // Decides between two different trees, not just styles: a phone gets the actions in a menu
  // instead of as small buttons.
  const isPhone = usePhoneLayout()
  if (isPhone) {
    // Spreading an empty array leaves no gap in the list, so a system tag gets a menu with the
    // single entry "Rename".
    const actions = [
      { label: 'Rename', icon: <Pencil />, opensField: true, onClick: onEdit },
      ...(tag.is_system ? [] : [{ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: onDelete }]),
    ]
    return (
      <li className="flex min-h-12 w-full items-center gap-2.5 border-border border-b pl-1 last:border-b-0">
        <TagDot color={tag.color} size={12} />
        <span className="wrap-anywhere min-w-0 flex-1 text-roomy">
          {tag.name} {tag.is_system && <span className="text-muted-foreground text-sm">(system)</span>}
        </span>
        <ItemActionsMenu itemName={tag.name} actions={actions} />
      </li>
    )
  }

  // A tag without a colour is drawn in slate. This is for display only: tag.color stays null, and
  // so does the editor's starting value.
  const { className, style } = onTagColor(tag.color ?? 'bg-slate-500')
  // Hidden by opacity alone, so the buttons keep their room and the chip does not change its width
  // on hover. The name is shifted by about half of that room: at Tailwind's default scale a button
  // takes 16px and a gap of 4px, so the shift is 8px for the one button of a system tag and 18px
  // for two. Keyboard focus and touch screens show the buttons as well, as neither can hover.
  const button =
    'finger-margin relative rounded-full p-0.5 opacity-0 transition-opacity focus-visible:opacity-100 group-focus-within/tag:opacity-100 group-hover/tag:opacity-100 touch:opacity-100 touch:p-1.5 hover:bg-white/25'
  return (
    <li
      className={cn(
        'group/tag inline-flex min-h-7 max-w-full items-center gap-1 rounded-full pr-1.5 pl-3 font-medium text-xs touch:min-h-11',
        className,
      )}
      style={style}
    >
      <span
        className={cn(
          // In the middle of the chip as long as there are no buttons to see.
          'wrap-anywhere min-w-0 transition-transform group-focus-within/tag:translate-x-0 group-hover/tag:translate-x-0 touch:translate-x-0',
          tag.is_system ? 'translate-x-2' : 'translate-x-4.5',
        )}
      >
        {tag.name} {tag.is_system && systemMark}
      </span>
      <button type="button" aria-label={`Rename tag ${tag.name}`} className={button} onClick={onEdit}>
        <Pencil className="size-3" />
      </button>
      {!tag.is_system && (
        <button type="button" aria-label={`Delete tag ${tag.name}`} className={button} onClick={onDelete}>
          <X className="size-3" />
        </button>
      )}
    </li>
  )
}

/**
 * The editor does not close itself after saving; it stays until the parent takes it away, which
 * keeps the typed values if saving fails.
 */
interface TagEditorProps {
  tag: Tag
  isSaving: boolean
  /** Only with what was changed. */
  onSave: (changes: TagChanges) => void
  /**
   * Called at once, without a question about unsaved changes.
   */
  onCancel: () => void
}

/** In the place of the chip. */
export function TagEditor({ tag, isSaving, onSave, onCancel }: TagEditorProps) {
  // Starts from the tag as it is when the editor opens. The initial values are kept beside the
  // edited ones, because saving compares the two.
  const { values, initial, change, isDirty } = useFormValues({
    name: tag.name,
    color: tag.color,
    category: tag.category,
  })

  // Trims before comparing, so that "VIP " typed over "VIP" does not count as a new name. A name
  // of blanks only is refused and the editor stays open. Trimming does not touch the field itself.
  function save() {
    const name = values.name.trim()
    if (!name) return toast.error('Tag name cannot be empty')
    onSave(changesSince(initial, { ...values, name }))
  }

  // While saving, the name is read-only instead of disabled, which lets the field keep its focus.
  return (
    <li className="flex w-full flex-wrap items-center gap-2 rounded-control border border-border bg-background p-2">
      <UnsavedChangesGuard when={isDirty} isSaving={isSaving} />
      <Input
        autoFocus
        aria-label="Tag name"
        maxLength={60}
        value={values.name}
        readOnly={isSaving}
        onChange={({ target }) => change({ name: target.value })}
        className="flex-1 basis-40"
      />
      <TagColorSelect isCompact value={values.color} onChange={(color) => change({ color })} />
      <ChoiceSelect
        aria-label="Category"
        value={values.category}
        options={TAG_CATEGORY_OPTIONS}
        onChange={(category) => change({ category })}
        className="w-32"
      />
      <Button busy={isSaving} onClick={save}>
        Save
      </Button>
      <Button variant="ghost" onClick={onCancel}>
        Cancel
      </Button>
    </li>
  )
}
