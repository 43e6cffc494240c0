/*
 * Lets the coach begin the list again from a template or from nothing, chosen in a popover. Each
 * entry closes the popover first and then calls `loadTemplate` or `startNew` from `editing`. The
 * list itself is held there; this component keeps only whether the popover is open.
 */
import { ChevronDown, Star } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { ClientDailyLogEditing } from '@/hooks/daily-data/useClientDailyLogEditor'
import { templateQuestionSummary } from '@/lib/daily-data/dailyLog'

/**
 * Shared by the template entries and the last entry, which adds a line above itself.
 */
const ENTRY_CLASS =
  'flex min-h-11 w-full flex-col rounded-control px-2.5 py-1.5 text-left hover:bg-accent focus-visible:bg-accent'

/** The list can begin anew, from a template or from nothing. */
export function StartFromTemplate({ editing }: { editing: ClientDailyLogEditing }) {
  // `libraryKeys` is needed only for the summary under each template's name.
  const { ready, templates, libraryKeys, stateLabel, loadTemplate, startNew } = editing
  const [open, setOpen] = useState(false)
  // An id made per instance, so the button's description still points at its own caption if the
  // component is on the page twice.
  const captionId = useId()

  // Runs during render and only builds the click handler; the inner function does the work. That
  // is why the template entries pass an arrow function: a direct `loadTemplate(template)` would
  // load while rendering. `load` is called without arguments, so `startNew` does not receive the
  // click event.
  const choose = (load: () => void) => () => {
    setOpen(false)
    load()
  }

  // With no templates the popover shows a message instead of entries, but the empty start stays
  // available below it.
  return (
    <div className="min-w-0 grow basis-72">
      <p id={captionId} className="mb-1 font-medium text-caption text-muted-foreground">
        Start from a template
      </p>
      <Popover open={open} onOpenChange={setOpen}>
        <PopoverTrigger asChild>
          <Button
            variant="outline"
            disabled={!ready}
            aria-describedby={captionId}
            className="h-auto min-h-9 w-full justify-between whitespace-normal py-1.5 text-left"
          >
            {stateLabel} · choose a template…
            <ChevronDown className="text-muted-foreground" />
          </Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="w-(--radix-popover-trigger-width) min-w-72 p-1.5">
          {templates.length === 0 && (
            <p className="px-2.5 py-2 text-dense text-muted-foreground">No Daily Log templates yet.</p>
          )}
          {templates.map((template) => (
            <button
              key={template.id}
              type="button"
              className={ENTRY_CLASS}
              onClick={choose(() => loadTemplate(template))}
            >
              <span className="wrap-anywhere font-medium text-dense">
                {template.name}
                {template.is_default && (
                  <span className="ml-2 whitespace-nowrap font-normal text-caption text-warning">
                    <Star className="mr-0.5 mb-0.5 inline size-3 fill-current" aria-hidden />
                    Default
                  </span>
                )}
              </span>
              <span className="text-caption text-muted-foreground">
                {templateQuestionSummary(template, libraryKeys)}
              </span>
            </button>
          ))}
          <button
            type="button"
            className={`${ENTRY_CLASS} mt-1 border-border border-t pt-2.5`}
            onClick={choose(startNew)}
          >
            <span className="font-medium text-dense">New for this client</span>
            <span className="text-caption text-muted-foreground">Starts empty, only for this client</span>
          </button>
        </PopoverContent>
      </Popover>
    </div>
  )
}
