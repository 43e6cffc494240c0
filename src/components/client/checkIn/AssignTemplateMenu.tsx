/*
 * Opens a popover with an entry for a new form on top and the templates below it. The caller holds
 * the open state and supplies the list with its loading and failure state. Choosing an entry
 * closes the popover and reports the choice; the assigning or creating itself is up to the caller.
 */
import { Check, Plus, Star } from 'lucide-react'
import type { ReactElement } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { Spinner } from '@/components/ui/Spinner'

export interface AssignMenuItem {
  id: string
  name: string
  summary: string
  isDefault?: boolean
  /** The client has just this one. */
  isCurrent: boolean
}

interface AssignTemplateMenuProps {
  /**
   * Needs to follow onOpenChange: the entries close the popover through that alone.
   */
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The button that opens it. */
  trigger: ReactElement
  /**
   * Shown in the order given, and also while isLoading or onRetry is set, so a list that is
   * already there isn't hidden.
   */
  items: AssignMenuItem[]
  /**
   * Shows a spinner and holds back "No templates yet", which would be premature while the answer
   * is still out.
   */
  isLoading?: boolean
  /** The templates could not be loaded: tries again. */
  onRetry?: () => unknown
  onCreateNew: () => void
  /**
   * Also called for a template marked as current, since its entry stays clickable.
   */
  onPick: (templateId: string) => void
}

/**
 * Shared by the entry for a new form and by each template, so they keep the same height and the
 * same look under pointer and keyboard.
 */
const ENTRY_CLASS =
  'flex min-h-11 w-full items-center gap-2 rounded-control px-2.5 py-1.5 text-left hover:bg-accent focus-visible:bg-accent'

/** Gives a client a template in one click, or starts a list of their own. */
export function AssignTemplateMenu(props: AssignTemplateMenuProps) {
  // The presence of onRetry doubles as the sign of failure. A caller must leave it undefined when
  // loading went well, or the failure message shows and an empty list is never called empty.
  const { open, onOpenChange, trigger, items, isLoading, onRetry, onCreateNew, onPick } = props
  // Makes a click handler that closes the popover and then acts, within the same click. In that
  // order the popover has been told to close before act opens an editor or assigns a template.
  const closing = (act: () => void) => () => {
    onOpenChange(false)
    act()
  }
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger asChild>{trigger}</PopoverTrigger>
      <PopoverContent align="start" className="flex w-96 flex-col overflow-hidden p-1.5">
        <button type="button" className={ENTRY_CLASS} onClick={closing(onCreateNew)}>
          <Plus className="size-4 shrink-0 text-primary" aria-hidden="true" />
          <span>
            <span className="block font-medium text-dense">Create new for this client</span>
            <span className="block text-caption text-muted-foreground">Starts empty and opens the editor</span>
          </span>
        </button>
        <h4 className="mt-1 border-border border-t px-2.5 pt-2 pb-1 font-medium text-caption text-muted-foreground">
          Templates
        </h4>
        <div className="max-h-80 min-h-0 overflow-y-auto">
          {isLoading && <Spinner label="Loading" className="m-3 text-muted-foreground" />}
          {onRetry && <LoadFailed inline what="Templates" onRetry={onRetry} className="px-2.5" />}
          {!isLoading && !onRetry && items.length === 0 && (
            <p className="px-2.5 py-2 text-dense text-muted-foreground">No templates yet</p>
          )}
          {items.map(({ id, name, summary, isDefault, isCurrent }) => (
            <button key={id} type="button" className={ENTRY_CLASS} onClick={closing(() => onPick(id))}>
              <span className="min-w-0 flex-1">
                <span className="wrap-anywhere font-medium text-dense">{name}</span>
                {isDefault && (
                  <Star
                    role="img"
                    aria-label="Default"
                    className="mb-0.5 ml-1.5 inline size-3.5 fill-current text-warning"
                  />
                )}
                <span className="block text-caption text-muted-foreground">{summary}</span>
              </span>
              {isCurrent && <Check role="img" aria-label="Assigned now" className="size-4 shrink-0 text-primary" />}
            </button>
          ))}
        </div>
        <p className="mt-1 border-border border-t px-2.5 pt-2 pb-1 text-caption text-muted-foreground">
          A template is assigned right away. Edit changes it for this client only.
        </p>
      </PopoverContent>
    </Popover>
  )
}
