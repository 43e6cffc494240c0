/*
 * Arranges the header, the scrolling canvas and the library panel around one `page` object. Data
 * runs in a circle: cards, fields, drops and library clicks call `actions`, and the changed
 * workout comes back through `page.editor`. `isTemplate` decides the shape of the canvas: a
 * template shows its instructions and cards without headers, a workout a list that can be
 * reordered with a zone for new sections below it. With no sections, both show the empty state
 * instead. The only state kept directly here is which section is being saved as a template.
 */
import { useCallback, useId, useMemo, useState } from 'react'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { Label } from '@/components/ui/Label'
import { Textarea } from '@/components/ui/Textarea'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { useLatest } from '@/hooks/useLatest'
import type { WorkoutBuilderPage } from '@/hooks/workout/useWorkoutBuilderPage'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { WorkoutStats } from '@/lib/workout/counts'
import type { WorkoutSection } from '@/lib/workout/records'
import { ExerciseLibraryPanel } from '../ExerciseLibraryPanel'
import { SaveSectionAsTemplate } from '../SaveSectionTemplateDialog'
import { WorkoutSectionCard } from '../WorkoutSectionCard'
import { WorkoutStartEmptyState } from '../WorkoutStartEmptyState'
import { BuilderHeader } from './BuilderHeader'
import { BuilderVolume } from './BuilderVolume'
import { scrollAtEdges } from './canvasScroll'
import { NewSectionZone } from './NewSectionZone'
import { NotesAndTags } from './NotesAndTags'
import { SectionList } from './SectionList'
import { showsVolumeOf, useCanvas } from './useCanvas'
import { useCanvasDrops } from './useCanvasDrops'
import { useLibraryPanel } from './useLibraryPanel'
import { WorkoutReachNote } from './WorkoutReachNote'

interface DeskWorkoutBuilderProps {
  page: WorkoutBuilderPage
  /**
   * May be a new function at each render: the header reaches it through `latest` and never
   * receives it directly.
   */
  onBack: () => void
  /** Opens the dialog with the section templates and the library's workouts. */
  onAddFromTemplate: () => void
}

/** The desk layout of the builder page: a bar, the canvas, and the library beside it. */
export default function DeskWorkoutBuilder({ page, onBack, onAddFromTemplate }: DeskWorkoutBuilderProps) {
  const { editor, actions, isTemplate, isCardio, tagIds, setTagIds } = page
  const { workout, workoutHistory, stats } = editor
  const { sections } = workout
  // Holds the id, not the section. The section is looked up at each render, so the dialog gets its
  // present content, and null once an undo or a deletion has removed it.
  const [sectionToSave, setSectionToSave] = useState<string | null>(null)
  const library = useLibraryPanel()
  // `card` holds the props shared by all section cards, `adding` the handlers that add something.
  // The library goes in because starting a first section opens it, and because the cards get its
  // `focusSearch` as `onNameEntered`.
  const { card, ...adding } = useCanvas(editor, library)
  // Attached to the outermost element, so that it spans both the library and the canvas.
  const touchRef = useTouchDragDrop()
  // Called with the name of a zone, 'empty' or 'new-section', it gives the drag state and handlers
  // that are spread onto that zone. The second argument is false for a template, which has no zone
  // for new sections.
  const drops = useCanvasDrops(actions, !isTemplate)

  // Header and library get functions that stay the same, so that typing in the canvas leaves them alone.
  const latest = useLatest({ page, onBack })
  // Looks up the page when clicked, not when the function was made. Closing over `page` directly
  // with these dependencies would go on saving through the page of the first render. `void` drops
  // the result, as the button has no use for it.
  const handleSave = useCallback(() => void latest.current.page.handleSave(), [latest])
  const handleBack = useCallback(() => latest.current.onBack(), [latest])
  // Stays the same only as long as `actions` does. If that object were made anew with each render,
  // the header would render with every key typed in the canvas.
  const handleRename = useCallback((name: string) => actions.updateWorkout({ name }), [actions])
  // The header compares its children by identity, so this element has to be kept as carefully as
  // the callbacks. A change to the notes or tags makes a new one and renders the header again; a
  // change to a set or a section name does not.
  const notesAndTags = useMemo(
    () => (
      <NotesAndTags
        isTemplate={isTemplate}
        notes={workout.notes}
        onNotesChange={(notes) => actions.updateWorkout({ notes })}
        tagIds={tagIds}
        onTagsChange={setTagIds}
      />
    ),
    [isTemplate, workout.notes, actions, tagIds, setTagIds],
  )

  // Some parts depend on the record's state. A new record, with `dbId` null, shows no status while
  // it counts as 'saved', but does show 'unsaved' after an edit. The reach note waits for a
  // `dbId`, since its query needs one. The library panel is mounted only while open, so state held
  // inside it is lost on closing. For a cardio workout the summary counts intervals instead of
  // sets, as in "4 exercises • 12 intervals • Cardio".
  return (
    <div ref={touchRef} className="absolute inset-0 flex flex-col bg-background">
      <BuilderHeader
        name={workout.name}
        namePlaceholder={isTemplate ? 'New Section Template' : 'Workout Name'}
        onRename={handleRename}
        summary={isTemplate ? 'Section Template' : summaryOf(stats, isCardio)}
        status={editor.dbId === null && editor.saveStatus === 'saved' ? null : editor.saveStatus}
        saveLabel={page.saveLabel}
        onSave={handleSave}
        onBack={handleBack}
        canUndo={workoutHistory.canUndo}
        canRedo={workoutHistory.canRedo}
        onUndo={workoutHistory.undo}
        onRedo={workoutHistory.redo}
        offersImport={!isTemplate}
        isLibraryOpen={library.isOpen}
        onToggleLibrary={library.toggle}
      >
        {notesAndTags}
      </BuilderHeader>
      <ViewOnlyNote right="can_edit_training" className="mx-4 mt-3" />
      {!isTemplate && editor.dbId && <WorkoutReachNote workoutId={editor.dbId} className="mx-4 mt-3" />}

      <div className="relative flex min-h-0 flex-1">
        {/* Its own background: over a see-through one the browser composes each key typed anew from hundreds of pieces. */}
        <section
          aria-label="Canvas"
          data-canvas=""
          onDragOver={scrollAtEdges}
          // The room at its end, for a toast or the keyboard, is no padding: sticky bars would keep clear of that too.
          className="min-w-0 flex-1 scroll-pb-22 overflow-y-auto bg-background px-4 pt-3 pb-6 after:block after:h-16 touch:after:h-[45dvh]"
        >
          <div className="mx-auto flex max-w-300 flex-col gap-3">
            {showsVolumeOf(editor, isCardio) && <BuilderVolume sections={sections} isCardio={isCardio} />}
            {isTemplate && sections[0] && <Instructions section={sections[0]} onChange={actions.updateSection} />}
            {sections.length === 0 ? (
              <WorkoutStartEmptyState
                onAddSection={isTemplate ? undefined : adding.handleAddSection}
                onAddExercise={adding.handleAddFirstExercise}
                onAddFromTemplate={isTemplate ? undefined : onAddFromTemplate}
                {...drops('empty')}
              />
            ) : isTemplate ? (
              sections.map((section) => (
                <WorkoutSectionCard key={section.id} {...card} section={section} hideSectionHeader />
              ))
            ) : (
              <>
                <SectionList {...card} sections={sections} onSaveAsTemplate={setSectionToSave} />
                <NewSectionZone {...drops('new-section')} onAddSection={adding.handleAddSection} />
              </>
            )}
          </div>
        </section>
        {library.isOpen && (
          <div
            className={cn(
              'max-w-full overflow-hidden border-border border-l transition-[max-width] duration-200 max-lg:absolute max-lg:inset-y-0 max-lg:right-0 max-lg:z-40 max-lg:shadow-float max-md:w-full',
              library.slidesIn && 'starting:max-w-0',
            )}
          >
            <ExerciseLibraryPanel
              onAddExercise={adding.handleAddExercise}
              onAddSectionTemplate={isTemplate ? undefined : adding.handleAddTemplate}
              searchInputRef={library.search}
              showSectionsTab={!isTemplate}
              cardioDefault={isCardio}
              onClose={library.close}
            />
          </div>
        )}
      </div>
      <SaveSectionAsTemplate
        section={sections.find((section) => section.id === sectionToSave) ?? null}
        onClose={() => setSectionToSave(null)}
      />
    </div>
  )
}

/** "5 exercises • 15 sets • Structured" */
const summaryOf = ({ totalExercises, totalSets }: WorkoutStats, isCardio: boolean) =>
  [
    pluralize(totalExercises, 'exercise'),
    pluralize(totalSets, isCardio ? 'interval' : 'set'),
    isCardio ? 'Cardio' : 'Structured',
  ].join(' • ')

/**
 * Edits the instructions of a template's first section above its card. It keeps no draft: each key
 * goes to `onChange` at once, and the text shown is what comes back in `section`.
 */
function Instructions({
  section,
  onChange,
}: {
  /**
   * Must exist. The canvas checks `sections[0]` first, so an empty template shows no instructions
   * field.
   */
  section: WorkoutSection
  /**
   * Gets the section's id and a patch with nothing but `instructionsText`, so the receiver has to
   * merge it into the section and not replace the section by it.
   */
  onChange: (sectionId: string, patch: Partial<WorkoutSection>) => void
}) {
  // Ties the label to the field, so that a click on the label focuses it. A fixed id could clash
  // if the component stood on a page twice.
  const id = useId()
  return (
    <section className="rounded-panel border border-border bg-card p-4 shadow-hairline">
      <Label htmlFor={id} className="mb-2">
        Section Instructions
      </Label>
      <Textarea
        id={id}
        rows={2}
        placeholder="Add instructions for this section..."
        value={section.instructionsText}
        onChange={(event) => onChange(section.id, { instructionsText: event.target.value })}
        className="min-h-0"
      />
    </section>
  )
}
