/*
 * Shows the bar of actions for the selected clients. Messaging, pausing, resuming, archiving and
 * exporting are bare callbacks, so the parent decides which clients they apply to; tag changes
 * alone carry the ids from here. The tag picker works on the selection as a whole and therefore
 * needs a third state for tags that just some of the clients have.
 */
import { Archive, Download, MessageSquare, Pause, Play, Tags } from 'lucide-react'
import { ClientTagPicker } from '@/components/tags/ClientTagPicker'
import { BulkAction, BulkActionBar } from '@/components/ui/library/BulkActionBar'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { TagChange } from '@/hooks/home/clients/useClientChanges'
import { pluralize } from '@/lib/base/text'
import type { Client } from '@/lib/client/records'

interface ClientsBulkBarProps {
  orgId: string
  /** Also those that a filter hides. */
  selected: Client[]
  /**
   * How many of the `selected` clients a filter hides. They are already part of `selected.length`,
   * so the two numbers must not be added up.
   */
  hiddenCount: number
  onMessage: () => void
  onTag: (change: TagChange) => void
  onPause: () => void
  onResume: () => void
  onArchive: () => void
  onExport: () => void
  onClear: () => void
}

/** What can be done to all selected clients at once. */
export function ClientsBulkBar({ orgId, selected, hiddenCount, onTag, ...actions }: ClientsBulkBarProps) {
  // Includes the hidden clients, so a tag toggled here changes them too.
  const clientIds = selected.map((client) => client.id)

  // Gives the picker one of three answers for a tag. With three clients selected, a tag on all
  // three gives true, on two gives 'some', and on none gives false. Clients without a `tags` list
  // count as not having it.
  function checked(tagId: string) {
    const count = selected.filter((client) => client.tags?.some((tag) => tag.id === tagId)).length
    return count === selected.length || (count > 0 && 'some')
  }

  return (
    <BulkActionBar
      count={selected.length}
      hiddenCount={hiddenCount}
      entityLabel={null}
      clearLabel="Deselect all"
      onClear={actions.onClear}
    >
      <BulkAction
        icon={MessageSquare}
        label={selected.length === 1 ? 'Message' : `Message ${pluralize(selected.length, 'client')}`}
        onClick={actions.onMessage}
      />
      <Popover>
        <PopoverTrigger asChild>
          <BulkAction icon={Tags} label="Tags" />
        </PopoverTrigger>
        <PopoverContent side="top" sideOffset={12} className="w-auto p-1">
          <ClientTagPicker
            orgId={orgId}
            checked={checked}
            onToggle={(tag, add) => onTag({ clientIds, tag, add })}
            onCreated={(tag) => onTag({ clientIds, tag, add: true })}
          />
        </PopoverContent>
      </Popover>
      <BulkAction icon={Pause} label="Pause" onClick={actions.onPause} />
      <BulkAction icon={Play} label="Resume" onClick={actions.onResume} />
      <BulkAction icon={Archive} label="Archive" onClick={actions.onArchive} />
      <BulkAction icon={Download} label="Export CSV" onClick={actions.onExport} />
    </BulkActionBar>
  )
}
