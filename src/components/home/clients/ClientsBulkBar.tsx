import { Archive, Download, type LucideIcon, MessageSquare, Pause, Play, Tags, X } from 'lucide-react'
import type { ComponentProps } from 'react'
import { ClientTagPicker } from '@/components/tags/ClientTagPicker'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { TagChange } from '@/hooks/home/clients/useClientChanges'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { Client } from '@/lib/client/records'

interface ClientsBulkBarProps {
  orgId: string
  /** Also those that a filter hides. */
  selected: Client[]
  onMessage: () => void
  onTag: (change: TagChange) => void
  onPause: () => void
  onResume: () => void
  onArchive: () => void
  onExport: () => void
  onClear: () => void
}

/** Floats above the list while clients are selected, so that no row moves under the pointer. */
export function ClientsBulkBar({ orgId, selected, onTag, ...actions }: ClientsBulkBarProps) {
  if (selected.length === 0) return null
  const clientIds = selected.map((client) => client.id)

  function checked(tagId: string) {
    const count = selected.filter((client) => client.tags?.some((tag) => tag.id === tagId)).length
    return count === selected.length || (count > 0 && 'some')
  }

  return (
    <>
      {/* Room to scroll the last clients out from under the bar. */}
      <div aria-hidden className="h-10 max-md:h-36" />
      <div
        role="toolbar"
        aria-label="Selection"
        className="fixed bottom-6 left-1/2 z-40 flex w-max max-w-[calc(100vw-2rem)] -translate-x-1/2 items-center gap-0.5 rounded-panel bg-foreground p-1.5 pl-4 text-dense text-background shadow-float transition duration-150 ease-out starting:translate-y-3 starting:opacity-0 max-md:right-3 phone:bottom-[calc(4.75rem+var(--safe-bottom))] max-md:left-3 max-md:w-auto max-md:max-w-none max-md:translate-x-0 max-md:flex-wrap max-md:pl-1.5"
      >
        <span className="mr-2 shrink-0 font-medium tabular-nums max-md:ml-2.5 max-md:min-w-[55%] max-md:flex-1">
          {selected.length} selected
        </span>
        <BarButton
          Icon={MessageSquare}
          label={selected.length === 1 ? 'Message' : `Message ${pluralize(selected.length, 'client')}`}
          onClick={actions.onMessage}
        />
        <Popover>
          <PopoverTrigger asChild>
            <BarButton Icon={Tags} label="Tags" />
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
        <BarButton Icon={Pause} label="Pause" onClick={actions.onPause} />
        <BarButton Icon={Play} label="Resume" onClick={actions.onResume} />
        <BarButton Icon={Archive} label="Archive" onClick={actions.onArchive} />
        <BarButton Icon={Download} label="Export CSV" onClick={actions.onExport} />
        <BarButton
          Icon={X}
          label="Deselect all"
          onClick={actions.onClear}
          className="max-md:order-none max-md:flex-none max-md:min-w-0 max-md:px-2.5 max-md:flex-row max-md:text-dense"
        />
      </div>
    </>
  )
}

/** On phones the actions share the rows of the bar, each with its icon above its name. */
function BarButton({
  Icon,
  label,
  className,
  ...props
}: ComponentProps<'button'> & { Icon: LucideIcon; label: string }) {
  return (
    <button
      type="button"
      className={cn(
        'inline-flex h-8 shrink-0 items-center justify-center gap-1.5 whitespace-nowrap rounded-control px-2.5 font-medium hover:bg-background/15 data-[state=open]:bg-background/15',
        'max-md:order-1 max-md:h-auto max-md:min-h-11 max-md:min-w-[30%] max-md:flex-1 max-md:flex-col max-md:gap-0.5 max-md:px-1 max-md:text-caption',
        className,
      )}
      {...props}
    >
      <Icon className="size-4 shrink-0" aria-hidden />
      {label}
    </button>
  )
}
