/*
 * Lists the recovery groups that are scheduled and lets one at a time be edited in place. The list
 * holds the key of the open group, and by that key a row shows either a plain line or an editor.
 * Both writes go through mutations handed in by the parent, and the group's items tell them what
 * to change. The editor keeps a draft of its own; a row closes on Cancel or after a successful
 * write, so a failed save leaves the typed text standing.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Textarea } from '@/components/ui/Textarea'
import type { useFatigueChanges } from '@/hooks/program/useFatigue'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS, type FatigueEdit, type FatigueGroup, normalizeFatigueType } from '@/lib/program/fatigue'
import { FatigueKindButtons } from './FatigueKindButtons'

interface FatigueGroupsProps extends Pick<ReturnType<typeof useFatigueChanges>, 'update' | 'remove'> {
  groups: FatigueGroup[]
}

/** What is scheduled, to be changed or removed. */
export function FatigueGroups({ groups, update, remove }: FatigueGroupsProps) {
  // Key of the open group, or null. As there is one value for the list, opening a second group
  // closes the first and drops its draft. A save that ends late closes its own row only, never one
  // opened since.
  const [editing, setEditing] = useState<string | null>(null)
  return (
    <section className="flex flex-col gap-2 border-border border-t pt-4">
      <h3 className="font-semibold text-heading">Scheduled in this program ({groups.length})</h3>
      {groups.length === 0 && <p className="text-muted-foreground text-sm">No Fatigue scheduled.</p>}
      {groups.map((group) => {
        // The items identify a group, for React and for `editing`. If a refetch brings other
        // items, the key changes and an open editor for the old ones goes away.
        const key = JSON.stringify(group.items)
        return (
          <div
            key={key}
            data-item
            data-testid="fatigue-group"
            className="rounded-card border border-border bg-card px-3 py-2.5"
          >
            {editing === key ? (
              <GroupEditor
                group={group}
                busy={update.isPending}
                onCancel={() => setEditing(null)}
                onSave={(change) =>
                  update.mutate(
                    { items: group.items, ...change },
                    { onSuccess: () => setEditing((open) => (open === key ? null : open)) },
                  )
                }
              />
            ) : (
              <GroupLine
                group={group}
                busy={remove.isPending}
                onEdit={() => setEditing(key)}
                onDelete={() => remove.mutate(group.items)}
              />
            )}
          </div>
        )
      })}
    </section>
  )
}

interface GroupLineProps {
  group: FatigueGroup
  /**
   * True while a delete is running. The rows share one mutation, so their Delete buttons are
   * disabled together.
   */
  busy: boolean
  onEdit: () => void
  onDelete: () => void
}

function GroupLine({ group: { type: value, label, notes }, busy, onEdit, onDelete }: GroupLineProps) {
  // A stored type that is not known gives no kind: the line then shows the raw value, without a
  // colour.
  const type = normalizeFatigueType(value)
  const kind = type && FATIGUE_KINDS[type]
  return (
    <div className="flex items-center gap-2">
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere text-dense">
          <span className={cn('font-semibold', kind?.text)}>{kind?.label ?? value}</span> · {label}
        </p>
        {notes && (
          <p title={notes} className="truncate text-muted-foreground text-xs">
            {notes}
          </p>
        )}
      </div>
      <Button variant="ghost" size="sm" onClick={onEdit}>
        Edit
      </Button>
      <Button variant="ghost" size="sm" className="text-destructive" disabled={busy} onClick={onDelete}>
        Delete
      </Button>
    </div>
  )
}

interface GroupEditorProps {
  group: FatigueGroup
  busy: boolean
  onCancel: () => void
  /**
   * Gets trimmed notes, or null if only blanks are left.
   */
  onSave: (change: FatigueEdit) => void
}

function GroupEditor({ group, busy, onCancel, onSave }: GroupEditorProps) {
  // The buttons need a known kind, so an unknown stored type starts as "deload".
  const [type, setType] = useState(normalizeFatigueType(group.type) ?? 'deload')
  // The notes as they were on opening. There is no setter, so a refetch cannot move them: they
  // decide whether something is unsaved, and go along as `was` to tell which text the edit began
  // from.
  const [seen] = useState(group.notes ?? '')
  const [notes, setNotes] = useState(seen)
  return (
    <div className="flex flex-col gap-2.5">
      <UnsavedChangesGuard when={notes !== seen} isSaving={busy} />
      <FatigueKindButtons value={type} onChange={setType} />
      <Textarea
        rows={2}
        maxLength={10_000}
        aria-label="Edit instructions"
        value={notes}
        readOnly={busy}
        onChange={(event) => setNotes(event.target.value)}
        className="min-h-0"
      />
      <div className="flex justify-end gap-2">
        <Button variant="outline" size="sm" onClick={onCancel}>
          Cancel
        </Button>
        <Button
          size="sm"
          busy={busy}
          onClick={() => onSave({ type, notes: notes.trim() || null, was: { notes: seen } })}
        >
          Save
        </Button>
      </div>
    </div>
  )
}
