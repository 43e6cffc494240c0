/*
 * Picks the editor for a workout or a template and surrounds it with loading, saving and section
 * dialogs. The outer component starts the exercise query and gives the inner one a key made from
 * the address, while the inner one owns the page state. It waits for the data first, then turns
 * away foreign kinds, and only then renders the phone or desk layout.
 */
import { ArrowLeft } from 'lucide-react'
import { Suspense } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { AddSection } from '@/components/workout/builder/AddSection'
import { useBuilderShortcuts } from '@/components/workout/builder/useBuilderShortcuts'
import { useExercisesAhead } from '@/hooks/exercises/useExerciseLibrary'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { useWorkoutBuilderPage } from '@/hooks/workout/useWorkoutBuilderPage'
import type { BuilderMode } from '@/lib/workout/builderPage'

/**
 * Loaded by a dynamic import, so the bundler can keep each layout in a chunk of its own. The
 * loader hands over the component itself, not the module.
 */
const DeskWorkoutBuilder = preloadable(
  async () => (await import('@/components/workout/builder/DeskWorkoutBuilder')).default,
)
const MobileWorkoutBuilderShell = preloadable(
  async () => (await import('@/components/workout/MobileWorkoutBuilderShell')).MobileWorkoutBuilderShell,
)

/** The page on which one workout or one section template is built. */
export default function StructuredWorkoutBuilder({ mode = 'workout' }: { mode?: BuilderMode }) {
  const { pathname, search } = useLocation()
  // Called above the keyed component, so moving to another record does not tear this hook down
  // with the rest.
  const areExercisesLoading = useExercisesAhead()
  // One page for four routes: another record, or another kind of new one, must never inherit the state of the one before.
  return <WorkoutBuilder key={pathname + search} mode={mode} areExercisesLoading={areExercisesLoading} />
}

function WorkoutBuilder({ mode, areExercisesLoading }: { mode: BuilderMode; areExercisesLoading: boolean }) {
  const navigate = useNavigate()
  // Everything the layouts edit comes from this one hook. It lives above them, so a switch between
  // phone and desk swaps the view and keeps the page state.
  const page = useWorkoutBuilderPage(mode)
  const { editor, actions, isTemplate, isCardio } = page
  const addingSection = useDialog()
  const isPhone = usePhoneLayout()
  // Stands before the early returns, since React needs the same hooks in each render. For that
  // reason it has to be switched off by a flag while the record loads or is of a foreign kind.
  useBuilderShortcuts(editor, { onSave: page.handleSave, isOff: editor.isLoading || page.foreignType !== null })

  // Used for the data and again as the Suspense fallback, so the wait for the layout's code looks
  // the same as the wait before it.
  const loading = (
    <div className="absolute inset-0 flex items-center justify-center gap-3 text-muted-foreground text-sm">
      <Spinner />
      {isTemplate ? 'Loading template...' : 'Loading workout...'}
    </div>
  )
  if (editor.isLoading || areExercisesLoading) return loading

  const goBack = () => navigate(page.backTarget)
  // Returning here keeps the layout and the save dialogs from being rendered for such a workout.
  if (page.foreignType) return <ForeignWorkout type={page.foreignType} onBack={goBack} />

  // Both layouts must accept the same props, because one element below serves either.
  const Layout = isPhone ? MobileWorkoutBuilderShell : DeskWorkoutBuilder
  // The dialogs stand outside Suspense, so a layout still loading does not hide them. A name made
  // only of blanks counts as missing. Saving from the dialogs passes the name along and turns off
  // the navigation after it.
  return (
    <>
      <Suspense fallback={loading}>
        <Layout page={page} onBack={goBack} onAddFromTemplate={() => addingSection.show()} />
      </Suspense>
      {!isTemplate && <AddSection {...addingSection.props} actions={actions} />}
      <RecordEditorDialogs
        editor={editor.record}
        guardsQuery
        needsName={editor.workout.name.trim() === ''}
        namePlaceholder={isTemplate ? 'Template name' : isCardio ? 'Cardio workout name' : 'Workout name'}
        onSave={(name) => page.handleSave({ navigateAfter: false, nameOverride: name })}
      />
    </>
  )
}

/** The library also holds workouts of other kinds. Saving one here would replace its content. */
function ForeignWorkout({ type, onBack }: { type: string; onBack: () => void }) {
  // The type is made readable by turning its underscore into a blank, so a_b is shown as a b.
  return (
    <div className="absolute inset-0 flex flex-col items-center justify-center gap-4 p-6 text-center">
      <p className="text-muted-foreground text-sm">
        Inline editing is only available for structured workouts.
        <br />
        This workout uses {type.replace('_', ' ')} format.
      </p>
      <Button variant="outline" onClick={onBack}>
        <ArrowLeft />
        Back
      </Button>
    </div>
  )
}
