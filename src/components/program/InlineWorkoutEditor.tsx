/*
 * Edits a structured or cardio workout in place, with an exercise library beside the canvas; other
 * types get a notice. One editor object from `useWorkoutEditor` holds the workout, its actions and
 * its save status, and the canvas, shortcuts, drop targets and toolbar all work through it. The
 * library's open state is shared by the toolbar and the canvas and reported to the host. While the
 * library is open, a ref callback measures the page around it and keeps its height fitted to the
 * window.
 */
import { PanelRight } from 'lucide-react'
import { type DragEvent, memo, useCallback, useEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { AddSection } from '@/components/workout/builder/AddSection'
import { BuilderVolume, keepClear } from '@/components/workout/builder/BuilderVolume'
import { scrollAtEdges, scrollingParent } from '@/components/workout/builder/canvasScroll'
import { NewSectionZone } from '@/components/workout/builder/NewSectionZone'
import { SectionList } from '@/components/workout/builder/SectionList'
import { useBuilderShortcuts } from '@/components/workout/builder/useBuilderShortcuts'
import { showsVolumeOf, useCanvas } from '@/components/workout/builder/useCanvas'
import { useCanvasDrops } from '@/components/workout/builder/useCanvasDrops'
import { useLibraryPanel } from '@/components/workout/builder/useLibraryPanel'
import { ExerciseLibraryPanel } from '@/components/workout/ExerciseLibraryPanel'
import { SaveSectionAsTemplate } from '@/components/workout/SaveSectionTemplateDialog'
import { SaveStatusIndicator } from '@/components/workout/SaveStatusIndicator'
import { WorkoutNotesField } from '@/components/workout/WorkoutNotesField'
import { WorkoutStartEmptyState } from '@/components/workout/WorkoutStartEmptyState'
import { WorkoutVolumeCard } from '@/components/workout/WorkoutVolumeCard'
import { useExercisesAhead } from '@/hooks/exercises/useExerciseLibrary'
import { useLaptopLayout } from '@/hooks/layout'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { useVolumeRules } from '@/hooks/workout/useVolumeRules'
import { useWorkoutEditor, type WorkoutEditorState } from '@/hooks/workout/useWorkoutEditor'
import { cn } from '@/lib/base/classes'
import { phaseWorkoutsChanged } from '@/lib/program/cache'
import type { WorkoutSection } from '@/lib/workout/records'

interface InlineWorkoutEditorProps {
  workoutId: string
  workoutType: string
  /** Called at once and with every change, so that the host can make room. */
  onLibraryOpenChange?: (open: boolean) => void
}

/**
 * Both layouts of the volume are given this key.
 */
const VOLUME_KEY = 'inlineWorkoutVolumeOpen'

/** Edits a workout in place, below the tabs of its phase. It saves by itself. Key it by the workout. */
export const InlineWorkoutEditor = memo(function InlineWorkoutEditor(props: InlineWorkoutEditorProps) {
  const { workoutType } = props
  // Decided before `Editor` is mounted, so its hooks do not run for a type that cannot be edited
  // here.
  if (workoutType === 'structured' || workoutType === 'cardio') return <Editor {...props} />
  return (
    <p className="rounded-panel border border-border bg-card px-6 py-10 text-center text-muted-foreground text-sm">
      Inline editing is only available for structured workouts.
      <br />
      This workout uses {workoutType.replace('_', ' ')} format.
    </p>
  )
})

function Editor({ workoutId, workoutType, onLibraryOpenChange }: InlineWorkoutEditorProps) {
  const isCardio = workoutType === 'cardio'
  const editor = useWorkoutEditor({ workoutId, isCardio, autoSave: true, onSaveComplete: phaseWorkoutsChanged })
  const { actions, workout } = editor
  const { sections } = workout
  // The canvas waits for the exercises as well as for the workout.
  const areExercisesLoading = useExercisesAhead()
  const root = useRef<HTMLElement>(null)
  const library = useLibraryPanel()
  // `card` is what the section list needs; the rest are the add handlers, which the empty state,
  // the new section zone and the library share.
  const { card, ...adding } = useCanvas(editor, library)
  const drops = useCanvasDrops(actions, true)
  const touchRef = useTouchDragDrop()
  // One element serves two refs: `root` bounds the shortcuts, and `touchRef` takes the element for
  // dragging by touch. The callback has to stay the same between renders, as React detaches and
  // attaches again whenever a ref callback changes.
  const rootRef = useCallback(
    (element: HTMLElement | null) => {
      root.current = element
      touchRef(element)
    },
    [touchRef],
  )
  const addingSection = useDialog()
  // An id and not the section itself, so that the dialog gets the section as it is now, and null
  // once it has been deleted.
  const [sectionToSave, setSectionToSave] = useState<string | null>(null)
  // Shortcuts stay off until there is a workout to act on. The hook is still called every time,
  // above the early returns, because the order of hooks must not change.
  const isReady = !editor.isLoading && !editor.loadFailed
  useBuilderShortcuts(editor, { isOff: !isReady, within: root })

  const report = useLatest(onLibraryOpenChange)
  // Runs on mount and when the library opens or closes. The callback is read through a ref, so a
  // host that passes a new function on each render does not set it off again.
  useEffect(() => report.current?.(library.isOpen), [library.isOpen, report])

  if (editor.isLoading || areExercisesLoading) {
    return (
      <div className="flex items-center justify-center gap-3 py-16 text-muted-foreground text-sm">
        <Spinner />
        Loading workout...
      </div>
    )
  }
  if (editor.loadFailed) return <LoadFailed what="The workout" onRetry={editor.reload} />

  // The outer section is `relative` for the library's sake: below the `lg` width the panel lies
  // over the canvas instead of beside it, and below `md` it fills the screen.
  return (
    <section
      ref={rootRef}
      aria-label="Workout editor"
      onDragOver={(event: DragEvent<HTMLElement>) => scrollAtEdges(event, scrollingParent(event.currentTarget))}
      className="relative flex items-start gap-3"
    >
      <section aria-label="Canvas" className="flex min-w-0 flex-1 flex-col gap-3">
        <Toolbar editor={editor} isCardio={isCardio} isLibraryOpen={library.isOpen} onToggleLibrary={library.toggle} />
        {sections.length === 0 ? (
          <WorkoutStartEmptyState
            onAddSection={adding.handleAddSection}
            onAddExercise={adding.handleAddFirstExercise}
            onAddFromTemplate={() => addingSection.show()}
            {...drops('empty')}
          />
        ) : (
          <>
            <SectionList {...card} sections={sections} onSaveAsTemplate={setSectionToSave} />
            <NewSectionZone
              {...drops('new-section')}
              onAddSection={adding.handleAddSection}
              onAddFromTemplate={() => addingSection.show()}
            />
          </>
        )}
      </section>
      {library.isOpen && (
        <div
          ref={fillWindowBelow}
          className="sticky top-0 shrink-0 overflow-hidden rounded-panel border border-border max-lg:absolute max-lg:right-0 max-lg:z-40 max-lg:shadow-float max-md:fixed max-md:inset-0 max-md:h-auto! max-md:rounded-none max-md:pt-(--safe-top)"
        >
          <ExerciseLibraryPanel
            onAddExercise={adding.handleAddExercise}
            onAddSectionTemplate={adding.handleAddTemplate}
            searchInputRef={library.search}
            cardioDefault={isCardio}
            defaultWidth={280}
            laptopDefaultWidth={260}
            onClose={library.close}
          />
        </div>
      )}
      <AddSection {...addingSection.props} actions={actions} />
      <SaveSectionAsTemplate
        section={sections.find((section) => section.id === sectionToSave) ?? null}
        onClose={() => setSectionToSave(null)}
      />
      <RecordEditorDialogs editor={editor.record} />
    </section>
  )
}

/** The library scrolls by itself, so it ends where the window does, however far the page around it is scrolled. */
function fillWindowBelow(panel: HTMLElement | null) {
  // A ref callback can be handed null, and then there is nothing to measure.
  if (!panel) return
  const area = scrollingParent(panel)
  const follow = () => {
    // Measured afresh on each call, since scrolling moves all of these boxes.
    const page = area.getBoundingClientRect()
    const around = panel.parentElement!.getBoundingClientRect()
    // The editor ends before the page does: a higher panel would be pushed up, out of the window, at its end.
    const below = area.scrollHeight - area.scrollTop - (around.bottom - page.top)
    // Until the panel sticks, its own top is the lower one and counts; after that, the top of the
    // scrolling area is the limit.
    const top = Math.max(page.top, panel.getBoundingClientRect().top)
    // From `top` to the end of the window or of the area, whichever is higher up, less what lies
    // below the editor. With an end at 900, a top at 100 and 40 below, the panel gets 760px. At
    // least 8px stay free under it, and it never gets lower than 320px. On small screens the class
    // `max-md:h-auto!` wins over this inline height.
    panel.style.height = `${Math.max(320, Math.min(window.innerHeight, page.bottom) - top - Math.max(8, below))}px`
  }
  // Sets the first height at once, without waiting for a scroll or a resize.
  follow()
  const listening = new AbortController()
  const { signal } = listening
  // The area can change its size while the window keeps its own, which the resize listener would
  // miss.
  const sizes = new ResizeObserver(follow)
  sizes.observe(area)
  area.addEventListener('scroll', follow, { signal, passive: true })
  window.addEventListener('resize', follow, { signal })
  // React runs this when the panel is removed. The area and the window outlive the panel, so
  // without it each opening of the library would leave listeners behind.
  return () => {
    listening.abort()
    sizes.disconnect()
  }
}

interface ToolbarProps {
  editor: WorkoutEditorState
  isCardio: boolean
  isLibraryOpen: boolean
  onToggleLibrary: () => void
}

/** Notes, status, library and volume: one low bar on laptops, otherwise the volume has a card of its own. */
function Toolbar({ editor, isCardio, isLibraryOpen, onToggleLibrary }: ToolbarProps) {
  const isLaptop = useLaptopLayout()
  const { sections, notes } = editor.workout
  // Decided once, for the row in the bar and for the card below it.
  const showsVolume = showsVolumeOf(editor, isCardio)
  const bar = (
    <>
      <WorkoutNotesField
        value={notes}
        onChange={(next) => editor.updateWorkout({ notes: next })}
        className="min-w-32 flex-1"
        popupClassName="min-w-72"
      />
      {isLaptop && showsVolume && <RowVolume sections={sections} isCardio={isCardio} />}
      <SaveStatusIndicator
        status={editor.saveStatus}
        className="shrink-0"
        labelClassName={isLaptop ? 'hidden @2xl:inline' : 'max-sm:hidden'}
      />
      <Button
        variant="outline"
        size="icon"
        aria-label="Exercise library"
        aria-expanded={isLibraryOpen}
        title="Exercise library"
        onClick={onToggleLibrary}
        className="shrink-0 max-[1599px]:pointer-fine:size-8"
      >
        <PanelRight />
      </Button>
    </>
  )
  if (isLaptop) {
    return (
      <div
        ref={keepClear}
        className={cn(
          '@container -mx-1 flex flex-wrap items-center gap-2 bg-background px-1 py-1.5',
          '[@media(min-height:501px)]:sticky [@media(min-height:501px)]:top-0 [@media(min-height:501px)]:z-20',
        )}
      >
        {bar}
      </div>
    )
  }
  return (
    <>
      <div className="flex items-center gap-2">{bar}</div>
      {showsVolume && (
        <BuilderVolume sections={sections} isCardio={isCardio} storageKey={VOLUME_KEY} defaultOpen={false} />
      )}
    </>
  )
}

/** Follows the typing and never holds it up. */
function RowVolume({ sections, isCardio }: { sections: WorkoutSection[]; isCardio: boolean }) {
  // The card counts this delayed copy, so a burst of changes is counted after it pauses and not at
  // each key.
  const counted = useDebounced(sections)
  const rules = useVolumeRules(isCardio)
  // Without exercises to look up there is nothing to count by, so the row stays out until the map
  // is filled. The test comes after both hooks, which have to run on every render.
  if (rules.exerciseMap.size === 0) return null
  return <WorkoutVolumeCard sections={counted} {...rules} capContentHeight layout="row" storageKey={VOLUME_KEY} />
}
