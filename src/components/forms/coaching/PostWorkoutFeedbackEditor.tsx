/*
 * Shows the list of feedback questions with switches, drag-and-drop order, a limit on active ones
 * and an explicit save. The edited list belongs to useFeedbackEditor: rows report toggles, edits
 * and deletions, the drag context reports moves, and the hook's questions come back down with the
 * next render. Its isFull flag drives the badge, the notice, the rows' switches and the add button
 * together. Edits count as unsaved until editor.save succeeds, which the save button and the guard
 * against leaving both call.
 */
import {
  closestCenter,
  DndContext,
  KeyboardSensor,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { SortableContext, sortableKeyboardCoordinates, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { MessageSquareText, Plus } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useFeedbackEditor } from '@/hooks/forms/useFeedbackEditor'
import { countEnabled, MAX_ENABLED_FEEDBACK_QUESTIONS } from '@/lib/training-log/feedbackEditing'
import { FeedbackQuestionRow } from './FeedbackQuestionRow'

/**
 * Drops the sideways part of a drag, so that a row stays in its column: a transform with x 12 and
 * y 40 becomes x 0 and y 40, and its other values are kept.
 */
const upAndDown: Modifier = ({ transform }) => ({ ...transform, x: 0 })

/** What clients are asked after each workout. */
export function PostWorkoutFeedbackEditor() {
  const editor = useFeedbackEditor()
  // The rows are drawn from questions, which carries the edits. The query serves only the loading
  // and failure views below.
  const { query, questions, isDirty, isFull, isSaving } = editor
  // A pointer has to travel 5 pixels before a drag starts, so a plain click on the handle does not
  // pick the row up. The keyboard sensor takes its coordinates from the sortable list, which lets
  // the arrow keys move a picked-up row from place to place.
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 5 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )

  // The early returns have to stay below the hooks, since React needs the same hooks in the same
  // order at each render.
  if (query.isLoading) {
    return (
      <div className="flex justify-center py-12">
        <Spinner label="Loading" />
      </div>
    )
  }
  // This is true only when the first load failed. A refetch that fails later leaves the data in
  // place, so the editor and its unsaved edits stay on the screen.
  if (query.isLoadingError) {
    return (
      <Card>
        <LoadFailed what="The questions" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
      </Card>
    )
  }
  return (
    <Card className="flex max-w-4xl flex-col gap-3 p-4">
      <UnsavedChangesGuard when={isDirty} onSave={editor.save} />
      <ViewOnlyNote right={editor.right} />
      <div className="flex flex-wrap items-center gap-3">
        <span className="flex size-9 shrink-0 items-center justify-center rounded-control bg-tone-training-bg text-tone-training">
          <MessageSquareText className="size-4.5" aria-hidden />
        </span>
        <div className="min-w-0 flex-1">
          <h2 className="font-semibold text-heading">Post-Workout Feedback</h2>
          <p className="text-muted-foreground text-xs">Configure what clients fill in after completing a workout</p>
        </div>
        <Badge variant={isFull ? 'destructive' : 'secondary'}>
          {countEnabled(questions)}/{questions.length} active
        </Badge>
      </div>
      {isFull && (
        <p className="rounded-control bg-destructive/11 px-3 py-2 text-dense text-destructive">
          Maximum {MAX_ENABLED_FEEDBACK_QUESTIONS} questions reached. Disable one to add another.
        </p>
      )}
      <DndContext
        sensors={sensors}
        collisionDetection={closestCenter}
        modifiers={[upAndDown]}
        onDragEnd={({ active, over }) => {
          // Without a drop target over is null, and a row let go at its own place is over itself;
          // neither is a move. The ids may be numbers for dnd-kit, hence the conversion to the
          // string keys that move works with.
          if (over && over.id !== active.id) editor.move(String(active.id), String(over.id))
        }}
      >
        <SortableContext items={questions.map(({ key }) => key)} strategy={verticalListSortingStrategy}>
          <ul aria-label="Questions" className="flex flex-col gap-2">
            {questions.map((question) => (
              <FeedbackQuestionRow
                key={question.key}
                question={question}
                canEnable={!isFull}
                onToggle={() => editor.toggle(question)}
                onUpdate={editor.update}
                onDelete={() => editor.remove(question.key)}
              />
            ))}
          </ul>
        </SortableContext>
      </DndContext>
      <div className="flex flex-wrap items-center gap-3 rounded-panel border border-dashed p-3">
        <div className="min-w-0 flex-1">
          <p className="font-medium">Notes</p>
          <p className="text-muted-foreground text-xs">
            “Anything about this session?” Always shown at the end, optional for the client
          </p>
        </div>
        <Badge variant="outline">Always on</Badge>
      </div>
      <div className="flex flex-wrap items-center gap-2 border-t pt-3">
        <Button variant="outline" disabled={isFull} onClick={editor.add} className="mr-auto">
          <Plus />
          Add Custom Question
        </Button>
        {isDirty && <span className="text-warning text-xs">Unsaved changes</span>}
        <Button disabled={!isDirty || isSaving} onClick={editor.save}>
          {isSaving ? 'Saving...' : 'Save Changes'}
        </Button>
      </div>
    </Card>
  )
}
