/*
 * Renders the dialog in which a workout log is filled in or corrected, either as exercise cards or
 * as a set of cardio fields. The draft lives in the editor from useWorkoutLogEditor: fields send
 * partial changes up, these reach the editor's setter as updater functions, and the new form comes
 * back down as props. For a session the title bar also tells how saving goes. The footer button
 * goes further than saving entries: it marks the workout completed, waits for the flush and closes
 * only if that succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { Dumbbell, HeartPulse } from 'lucide-react'
import { useCallback, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogClose, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { Field } from '@/components/ui/Field'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import { useHeldLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useWorkoutLogEditor } from '@/hooks/training-log/useWorkoutLogEditor'
import { formatLongDate } from '@/lib/base/dayLabel'
import { roundTo } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import { clientQuery } from '@/lib/client/cache'
import { METERS_PER_MILE } from '@/lib/training-log/cardio'
import type { LoadUnit, LogRowState } from '@/lib/training-log/logEntry'
import { filledSetCount, hasContent, type LogForm, type LogTarget } from '@/lib/training-log/logForm'
import { LogExerciseCard } from './LogExerciseCard'

interface LogWorkoutDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  clientId: string
  orgId?: string
  /** Nothing shows without it. */
  target: LogTarget | null
  /** After "Save", not after an autosave. */
  onSaved?: () => void
}

/** Logs a workout on a client's behalf, or corrects a stored log. */
export const LogWorkoutDialog = resetOnClose(({ target, ...props }: LogWorkoutDialogProps) =>
  target ? <LogDialog {...props} target={target} /> : null,
)

/**
 * The literal types matter here: they let the choice hand back a LoadUnit and not just any string.
 */
const UNITS = [
  { value: 'kg', label: 'kg' },
  { value: 'lb', label: 'lb' },
] as const

/**
 * Kept apart from the exported wrapper so that the hooks below run only with a target. The
 * intersection type takes null out of `target`, so nothing in here has to check for it again.
 */
function LogDialog(props: LogWorkoutDialogProps & { target: LogTarget }) {
  const { open, onOpenChange, clientId, orgId, target, onSaved } = props
  const editor = useWorkoutLogEditor(target, clientId, orgId)
  const { value: form, set, log, isCardio } = editor
  // Covers only the explicit save by button. The progress of other saves comes from the editor's
  // own status, so those never lock the footer buttons.
  const [isSaving, setIsSaving] = useState(false)
  // Couples train together, and on a phone nothing else tells whose workout it is.
  const clientName = useQuery(clientQuery(clientId)).data?.full_name
  useHeldLayout(open)

  const isSession = target.kind === 'session'
  // Falls through on an empty name too, not just a missing one: a session named '' takes the name
  // of its log, and without that the plain word.
  const name = (isSession && target.session.name) || log?.workout_name || 'Workout'
  const saveLabel = isSession ? 'Save workout' : 'Save changes'
  // For a target that is not a session the date comes from the log, so it is undefined until that
  // has loaded. The dialog then has no description, and `aria-describedby` is cleared to match.
  const day = isSession ? target.session.date : log?.log_date
  const isReady = !editor.isLoading && !editor.loadError
  // Without a log there is nothing finished yet, so a session opened for the first time counts as
  // unfinished.
  const isFinished = log !== undefined && log.status !== 'in_progress'
  // A finished strength log without sets is left out: it has nothing that could be cleared away. A
  // cardio log has no sets to go by, so being finished is enough.
  const isStored = isFinished && (isCardio || log.set_logs.length > 0)
  // True once everything in a stored log has been cleared. With three stored sets all wiped, the
  // footer warns that the workout will no longer count, and saving is still possible.
  const isEmptied = isStored && !hasContent(form, isCardio)
  // Cardio needs a duration before it can be saved, and a duration of 0 passes because only null
  // is refused. An emptied log is exempt, or clearing a cardio log could never be saved. Strength
  // has no such minimum.
  const canSave = isReady && editor.canEdit && (!isCardio || form.durationMinutes !== null || isEmptied)

  // Merges into the latest form, not the one of this render, so two changes made before the next
  // render both survive.
  const change = (changes: Partial<LogForm>) => set((last) => ({ ...last, ...changes }))
  // One callback serves all cards, each passing its own index, and it keeps its identity as long
  // as `set` does. `with` copies the array and leaves the other rows' state objects as they were.
  // A removed id is added in the same update as the row change, so the form never holds one
  // without the other.
  const changeRow = useCallback(
    (index: number, update: (state: LogRowState) => LogRowState, removedId?: string) =>
      set((last) => ({
        ...last,
        states: last.states.with(index, update(last.states[index]!)),
        removedIds: removedId ? [...last.removedIds, removedId] : last.removedIds,
      })),
    [set],
  )

  // The order counts: the completed mark goes into the form before the flush, so that it is part
  // of what gets saved. On failure the dialog stays open with the entries in place, and the mark
  // returns to the value it had when the button was pressed.
  async function handleSave() {
    setIsSaving(true)
    change({ isCompleted: true })
    const isSaved = await editor.flush()
    // Released before the result is looked at, so the buttons work again after a failure as well.
    setIsSaving(false)
    // A failure has been reported. The next autosave must not finish the workout by itself.
    if (!isSaved) return change({ isCompleted: form.isCompleted })
    // Clearing a session that was already stored is reported as an update, since no workout was
    // logged by it.
    toast.success(isSession && !isEmptied ? 'Workout logged' : 'Log updated')
    onSaved?.()
    onOpenChange(false)
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        {...(!day && { 'aria-describedby': undefined })}
        className={`${BARRED_DIALOG_CLASS} max-w-3xl ${PHONE_SCREEN_DIALOG_CLASS}`}
      >
        <DialogBar
          icon={isCardio ? <HeartPulse /> : <Dumbbell />}
          title={`${isSession ? 'Log workout' : 'Edit log'} · ${name}`}
          description={
            day && (
              <>
                {[clientName, formatLongDate(day)].filter(Boolean).join(' · ')}
                {isSession && isReady && <SaveState editor={editor} />}
              </>
            )
          }
        />
        <div className="flex min-h-40 flex-1 flex-col gap-3 overflow-y-auto overscroll-contain p-5 phone:p-4">
          {editor.isLoading && <Spinner label="Loading…" className="m-auto size-6 text-muted-foreground" />}
          {editor.loadError !== undefined && (
            <LoadFailed what="The log" error={editor.loadError} onRetry={editor.reload} className="m-auto" />
          )}
          {isReady && (
            <>
              <ViewOnlyNote right="can_edit_training" />
              {isCardio ? (
                <CardioFields form={form} onChange={change} />
              ) : (
                <>
                  <div className="flex flex-wrap items-end gap-3">
                    <Field label="Duration (min)" className="w-32">
                      {(field) => (
                        <NumberField
                          {...field}
                          min={0}
                          value={form.durationMinutes}
                          onChange={(durationMinutes) => change({ durationMinutes })}
                        />
                      )}
                    </Field>
                    <SegmentedChoice
                      aria-label="Load unit"
                      value={form.unit}
                      options={UNITS}
                      onChange={(unit: LoadUnit) => change({ unit })}
                    />
                  </div>
                  {form.rows.map((row, index) => (
                    <LogExerciseCard
                      // Rows of old workouts have no id, and may hold the same exercise twice. Their order stays.
                      key={index}
                      index={index}
                      info={row}
                      state={form.states[index]!}
                      unit={form.unit}
                      onChange={changeRow}
                    />
                  ))}
                  {form.rows.length === 0 && (
                    <p className="py-4 text-center text-muted-foreground text-sm">
                      This workout has no exercises to log.
                    </p>
                  )}
                </>
              )}
              <Field label="Workout notes">
                {(field) => (
                  <Textarea
                    {...field}
                    rows={2}
                    value={form.notes}
                    onChange={(event) => change({ notes: event.target.value })}
                  />
                )}
              </Field>
            </>
          )}
        </div>
        <div
          data-pinned
          className="flex shrink-0 flex-wrap items-center justify-end gap-x-4 gap-y-2 border-border border-t px-5 py-3 phone:px-4 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
        >
          {isReady && (
            <p className="grow text-muted-foreground text-xs">
              {isEmptied
                ? `${isCardio ? 'Nothing' : 'No set'} is left. Saved like this, it no longer counts as a workout done.`
                : [
                    !isCardio && `${pluralize(filledSetCount(form), 'set')} filled in.`,
                    isFinished
                      ? `Counts like a ${isCardio ? 'cardio log' : 'log'} by the client.`
                      : `Not finished: ${saveLabel} counts it.`,
                  ]
                    .filter(Boolean)
                    .join(' ')}
            </p>
          )}
          <div className="flex gap-2 phone:grow phone:*:grow">
            <DialogClose asChild>
              <Button variant="outline" disabled={isSaving}>
                Close
              </Button>
            </DialogClose>
            <Button disabled={!canSave} busy={isSaving} onClick={handleSave}>
              {saveLabel}
            </Button>
          </div>
        </div>
        <RecordEditorDialogs editor={editor} />
      </DialogContent>
    </Dialog>
  )
}

/** What became of the latest entries; nothing before the first. */
function SaveState({ editor }: { editor: ReturnType<typeof useWorkoutLogEditor> }) {
  const { status, hasFailed, hasSaved } = editor
  // The first match wins. Unsaved entries stay silent until a save has failed, so typing does not
  // make the text flicker, and "Saved" waits for a real save: a form just loaded shows nothing.
  const words =
    (status === 'saving' && 'Saving…') ||
    (status === 'unsaved' && hasFailed && 'Not saved yet, retrying') ||
    (status === 'saved' && hasSaved && 'Saved')
  return words ? (
    <span role="status" className={hasFailed ? 'text-warning' : undefined}>
      {' '}
      · {words}
    </span>
  ) : null
}

const CARDIO_FIELDS = [
  { key: 'avgHr', label: 'Avg HR (bpm)' },
  { key: 'maxHr', label: 'Max HR (bpm)' },
  { key: 'calories', label: 'Calories (kcal)' },
] as const

function CardioFields({ form, onChange }: { form: LogForm; onChange: (changes: Partial<LogForm>) => void }) {
  // Who lifts pounds runs miles.
  const [unit, kilometres] = form.unit === 'lb' ? ['mi', METERS_PER_MILE / 1000] : ['km', 1]
  // Values are held in kilometres whatever the unit on screen; only the distance field converts.
  // Rounding to three decimals on display hides the residue of the division, so 5 miles, held as
  // about 8.047 km, reads as 5 again.
  const fields = [
    {
      label: 'Duration (min)',
      value: form.durationMinutes,
      change: (durationMinutes: number | null) => onChange({ durationMinutes }),
    },
    {
      label: `Distance (${unit})`,
      value: form.distanceKm && roundTo(form.distanceKm / kilometres, 3),
      // The `&&` passes null through, so an emptied field stays empty and does not turn into a
      // distance of 0. A typed 0 stays 0.
      change: (distance: number | null) => onChange({ distanceKm: distance && distance * kilometres }),
    },
    ...CARDIO_FIELDS.map(({ key, label }) => ({
      label,
      value: form[key],
      // The computed key lets one handler shape serve all three fields, whose keys must be names
      // of LogForm fields.
      change: (value: number | null) => onChange({ [key]: value }),
    })),
  ]
  return (
    <div className="grid grid-cols-2 gap-3 sm:grid-cols-3">
      {fields.map(({ label, value, change }) => (
        <Field key={label} label={label}>
          {(field) => <NumberField {...field} min={0} decimals value={value} onChange={change} />}
        </Field>
      ))}
    </div>
  )
}
