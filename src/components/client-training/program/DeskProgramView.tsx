/*
 * Lays out a program for wider screens: navigation at the left, and the phase or cardio view
 * beside it. Two separate measures shape it. The laptop layout decides where the buttons and the
 * save status go, and the measured width of this element decides whether the column stands beside
 * the content or moves into `ColumnSheet`. Both arrangements use the same `ProgramColumn` and the
 * same `program`, so navigation works alike in either.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { Sheet, SheetContent, SheetDescription, SheetTitle } from '@/components/ui/Sheet'
import { SaveStatusIndicator } from '@/components/workout/SaveStatusIndicator'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { useLaptopLayout } from '@/hooks/layout'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { CardioView } from './CardioView'
import { PhasesView } from './PhasesView'
import { ProgramButtons, ProgramColumn } from './ProgramColumn'

/** Below this the workout editor and its library have no room beside the column, as on a tablet. */
const WIDTH_FOR_COLUMN = 920

/** A client's program on the desk: programs and phases at the left, and one phase or the cardio program. */
export function DeskProgramView({ program }: { program: ClientProgram }) {
  // The content area is keyed by 'cardio' or by the phase's id. Moving to another phase or to
  // cardio therefore mounts it anew, which replays the short entry transition and drops the local
  // state of the previous view.
  const { plans, phases, phase, viewMode, fields } = program
  // In the compact layout the header is left out. Its save status moves into the content view
  // through `showsStatus`, and its buttons into the column through `hasButtons`.
  const isCompact = useLaptopLayout()
  const [ref, width] = useElementWidth()
  // A width of 0 is taken as not measured and keeps the column in place. After that the limit is
  // exclusive: 919 pixels gives the sheet, 920 the column. The element's own width is compared,
  // not the window's, so space taken by anything beside it counts.
  const isNarrow = width > 0 && width < WIDTH_FOR_COLUMN
  return (
    <div ref={ref} className="flex min-h-full flex-col gap-3">
      {!isCompact && (
        <header className="flex flex-wrap items-center gap-2">
          <div className="min-w-0 flex-1 basis-40">
            <h2 className="font-semibold text-subtitle">Training Programs</h2>
            <p className="text-muted-foreground text-xs">
              {pluralize(plans.length, 'program')} • {pluralize(phases.length, 'phase')}
            </p>
          </div>
          <SaveStatusIndicator status={fields.status} />
          <ProgramButtons program={program} />
        </header>
      )}
      {isNarrow && <ColumnSheet program={program} />}
      <div className="flex flex-1 gap-4">
        {!isNarrow && (
          <nav aria-label="Programs and phases" className={cn('shrink-0', isCompact ? 'w-56' : 'w-64')}>
            <ProgramColumn program={program} hasButtons={isCompact} />
          </nav>
        )}
        <div
          key={viewMode === 'cardio' ? 'cardio' : phase.id}
          className="min-w-0 flex-1 transition duration-200 starting:translate-y-1 starting:opacity-0"
        >
          {viewMode === 'cardio' ? (
            <CardioView program={program} showsStatus={isCompact} />
          ) : (
            <PhasesView program={program} showsStatus={isCompact} />
          )}
        </div>
      </div>
    </div>
  )
}

/** In a narrow window the column comes from the left. It goes as soon as it has led somewhere. */
function ColumnSheet({ program }: { program: ClientProgram }) {
  // The trigger doubles as a label of where one is: the program's name, and below it the phase or
  // the cardio program. A phase without a name falls back to a general text.
  const { onView, phase, viewMode } = program
  // Identifies what is on screen by view mode and phase. The mode has to be part of it, since
  // going to cardio may leave the phase id as it was.
  const place = `${viewMode} ${phase.id}`
  // Stores the place at which the sheet was opened instead of a plain flag; it is open while that
  // equals the current place. Opened at "phases p1", it closes when cardio is picked, because the
  // place becomes "cardio p1", and no effect or callback from the column is needed. Null matches
  // no place, so the sheet starts closed, and dismissing it sets null again.
  const [openedAt, setOpenedAt] = useState<string | null>(null)
  return (
    <>
      <button
        type="button"
        data-testid="program-nav-trigger"
        onClick={() => setOpenedAt(place)}
        className="flex min-h-12 w-full items-center gap-3 rounded-card border border-border bg-card px-3 py-2 text-left"
      >
        <span className="min-w-0 flex-1">
          <span className="wrap-anywhere block font-semibold text-dense">{onView.name}</span>
          <span className="block text-muted-foreground text-xs">
            {viewMode === 'cardio' ? 'Cardio Program' : phase.name || 'Training Phases'}
          </span>
        </span>
        <ChevronDown className="size-4 text-muted-foreground" aria-hidden />
      </button>
      <Sheet open={openedAt === place} onOpenChange={(open) => setOpenedAt(open ? place : null)}>
        <SheetContent side="left" className="overflow-y-auto p-3">
          <SheetTitle className="sr-only">Programs and phases</SheetTitle>
          <SheetDescription className="sr-only">Pick a program, a phase or the cardio program</SheetDescription>
          <ProgramColumn program={program} hasButtons={false} />
        </SheetContent>
      </Sheet>
    </>
  )
}
