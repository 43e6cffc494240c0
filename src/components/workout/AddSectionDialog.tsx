/*
 * Offers three ways to add a section and hands the choice to the caller's callbacks; nothing is
 * stored here. The view state leads from the main choices to one of two lists and back. A pick
 * goes through closingAfter, which first calls the callback and then closes the dialog. Both lists
 * are drawn by PickList, which also covers loading, failure and emptiness.
 */
import { ArrowLeft, ChevronRight, Dumbbell, LayoutTemplate, type LucideIcon, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import type { SectionTemplate, WorkoutSession } from '@/lib/workout/records'

/**
 * The title, the Back button and the content all depend on this; Back leads to main from either
 * list.
 */
type View = 'main' | 'templates' | 'master-workouts'

const TITLES: Record<View, string> = {
  main: 'Add Section',
  templates: 'Section Templates',
  'master-workouts': 'Import Master Workout',
}

/** Long enough for the dialog to fade out before its content changes. */
const FADE_MS = 200

/**
 * The caller holds `open`: the dialog only asks for a change through onOpenChange, after the
 * callback of a pick has run.
 */
export interface AddSectionDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  onAddBlankSection: () => void
  onAddFromTemplate: (template: SectionTemplate) => void
  onImportMasterWorkout: (workout: WorkoutSession) => void
  /** Undefined when they could not be loaded. */
  sectionTemplates: SectionTemplate[] | undefined
  /**
   * Judged apart from sectionTemplates, so one list can show while the other has failed.
   */
  masterWorkouts: WorkoutSession[] | undefined
  /**
   * Covers both lists, but counts only for one that is still undefined: a list that is already
   * there stays on screen while it loads again.
   */
  isLoading?: boolean
  /**
   * Serves the failure message of either list, and isn't told which one it was.
   */
  onRetry?: () => void
}

/** Adds a section: an empty one, a saved one, or all those of a whole workout. */
export function AddSectionDialog({
  open,
  onOpenChange,
  onAddBlankSection,
  onAddFromTemplate,
  onImportMasterWorkout,
  sectionTemplates,
  masterWorkouts,
  isLoading = false,
  onRetry,
}: AddSectionDialogProps) {
  const [view, setView] = useState<View>('main')

  // A pick and the dialog's own closing both come through here, so that the next opening starts at
  // main. Resetting the view at once would show the main choices in a dialog that is still fading
  // out.
  function close() {
    onOpenChange(false)
    setTimeout(() => setView('main'), FADE_MS)
  }
  // Wraps a callback so that the dialog closes after it. If the callback throws, close is not
  // reached and the dialog stays open. The comma in `<T,>` keeps TSX from reading the type
  // parameter as a tag.
  const closingAfter =
    <T,>(act: (item: T) => void) =>
    (item: T) => {
      act(item)
      close()
    }

  return (
    <Dialog open={open} onOpenChange={(next) => (next ? onOpenChange(true) : close())}>
      <DialogContent aria-describedby={undefined} className="max-w-md">
        <DialogHeader>
          <DialogTitle className="flex items-center gap-1.5">
            {view !== 'main' && (
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Back"
                onClick={() => setView('main')}
                className="-ml-1"
              >
                <ArrowLeft />
              </Button>
            )}
            {TITLES[view]}
          </DialogTitle>
        </DialogHeader>
        {view === 'main' && (
          <div className="flex flex-col gap-2">
            <Choice
              icon={LayoutTemplate}
              title="Add from Template"
              text="Use a saved section template"
              leadsOn
              onClick={() => setView('templates')}
            />
            <Choice
              icon={Dumbbell}
              title="Import Master Workout"
              text="Add all sections of a workout"
              leadsOn
              onClick={() => setView('master-workouts')}
            />
            <p className="flex items-center gap-3 py-1 text-muted-foreground text-xs before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
              or
            </p>
            <Choice
              icon={Plus}
              title="Add Blank Section"
              text="Create an empty section to organize exercises"
              onClick={() => closingAfter(onAddBlankSection)(undefined)}
            />
          </div>
        )}
        {view === 'templates' && (
          <PickList
            what="Section templates"
            items={sectionTemplates}
            detailOf={(template) => template.instructions_text}
            onPick={closingAfter(onAddFromTemplate)}
            isLoading={isLoading}
            loading="Loading templates..."
            empty={['No templates yet', 'Save a section as a template to reuse it later']}
            onRetry={onRetry}
          />
        )}
        {view === 'master-workouts' && (
          <PickList
            what="Workouts"
            items={masterWorkouts}
            detailOf={(workout) => typeLabel(workout.workout_type)}
            onPick={closingAfter(onImportMasterWorkout)}
            isLoading={isLoading}
            loading="Loading workouts..."
            empty={['No master workouts', 'Create workouts in the Master Workout Library first']}
            onRetry={onRetry}
          />
        )}
      </DialogContent>
    </Dialog>
  )
}

/** "structured" gives "Structured" */
const typeLabel = (type: string | null | undefined) =>
  (type ?? '').replace('_', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase())

/**
 * `leadsOn` adds the arrow to choices that open another view; the blank section has none, as it
 * acts at once.
 */
function Choice({
  icon: Icon,
  title,
  text,
  leadsOn = false,
  onClick,
}: {
  icon: LucideIcon
  title: string
  text: string
  leadsOn?: boolean
  onClick: () => void
}) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex min-h-15 items-center gap-3 rounded-card border border-border px-3.5 py-2.5 text-left transition-colors duration-150 hover:border-input hover:bg-accent/50"
    >
      <Icon className="size-5 shrink-0 text-muted-foreground" strokeWidth={1.75} aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block font-medium text-sm">{title}</span>
        <span className="block text-muted-foreground text-xs">{text}</span>
      </span>
      {leadsOn && <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />}
    </button>
  )
}

interface PickListProps<T> {
  what: string
  items: T[] | undefined
  /**
   * Gives the second line under the name; null, undefined or an empty text leaves that line out.
   */
  detailOf: (item: T) => string | null | undefined
  onPick: (item: T) => void
  isLoading: boolean
  loading: string
  empty: [title: string, hint: string]
  onRetry?: () => void
}

/**
 * Needs only an id for the key and a name for the first line. T is inferred from the items, so
 * detailOf and onPick get the full record, a template in one view and a workout in the other.
 */
function PickList<T extends { id: string; name: string }>({
  what,
  items,
  detailOf,
  onPick,
  isLoading,
  loading,
  empty,
  onRetry,
}: PickListProps<T>) {
  // The order of these checks matters. Undefined items mean waiting while isLoading is set and
  // failure otherwise; only after both is there surely an array whose length can be read.
  if (isLoading && !items) return <p className="py-10 text-center text-muted-foreground text-sm">{loading}</p>
  if (!items) return <LoadFailed what={what} onRetry={onRetry} />
  if (items.length === 0) {
    return (
      <div className="py-10 text-center">
        <p className="font-medium text-sm">{empty[0]}</p>
        <p className="mt-1 text-muted-foreground text-xs">{empty[1]}</p>
      </div>
    )
  }
  // A long list scrolls within its own height, and overscroll-contain keeps the scrolling from
  // passing to what lies behind once the end is reached.
  return (
    <ul className="-mx-2 max-h-75 overflow-y-auto overscroll-contain">
      {items.map((item) => (
        <li key={item.id}>
          <button
            type="button"
            onClick={() => onPick(item)}
            className="block min-h-11 w-full rounded-control px-3 py-2 text-left hover:bg-accent/60 focus-visible:-outline-offset-2"
          >
            <span className="block truncate font-medium text-sm">{item.name}</span>
            {detailOf(item) && <span className="block truncate text-muted-foreground text-xs">{detailOf(item)}</span>}
          </button>
        </li>
      ))}
    </ul>
  )
}
