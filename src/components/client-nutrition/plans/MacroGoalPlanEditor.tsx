/*
 * Edits the content of a macro-goal plan: its days, tracking level, targets, coach notes and
 * files. The content belongs to the parent, and edits go out through onContentChange as a new
 * object, while the editor itself remembers just which day is selected. Depending on the mode of
 * that day it shows one set of daily targets or MealTargets, which lists the meals with their
 * sums. Deleting a day or a meal happens at once and offers an undo, which works on the content as
 * it is when undo is clicked, not as it was at the deletion.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { AttachmentsCard } from '@/components/nutrition/editors/AttachmentsCard'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { SortableRows } from '@/components/ui/lists/SortableRows'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Textarea } from '@/components/ui/Textarea'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePlanAttachments } from '@/hooks/nutrition/usePlanAttachments'
import { useLatest } from '@/hooks/useLatest'
import { formatNumber } from '@/lib/base/formats'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import {
  addMacroGoalMeal,
  changeMacroGoalDay,
  changeMacroGoalMeal,
  type MacroGoalContent,
  mealTotals,
  moveMacroGoalMeal,
  removeMacroGoalDay,
  removeMacroGoalMeal,
  restoreMacroGoalDay,
  restoreMacroGoalMeal,
  setDayMode,
} from '@/lib/client-nutrition/macroGoalPlan'
import {
  MACRO_FIELD_LABELS,
  macroDisplayValue,
  TRACKING_LEVEL_OPTIONS,
  trackedMacroKeys,
} from '@/lib/client-nutrition/macroTargets'
import type { MacroGoalDay, MacroGoalMeal } from '@/lib/nutrition/planContent'
import { checkClientAttachments } from '@/lib/nutrition/writtenPlan'
import { MacroGoalDayTabs } from './MacroGoalDayTabs'
import { MacroGoalMealCard } from './MacroGoalMealCard'
import { TargetFields } from './TargetFields'

interface MacroGoalPlanEditorProps {
  content: MacroGoalContent
  onContentChange: (content: MacroGoalContent) => void
}

/**
 * The const assertion keeps the values as the literals "daily" and "per_meal", so the choice
 * passes a mode to setDayMode and not just any string.
 */
const MODES = [
  { value: 'daily', label: 'Daily Targets' },
  { value: 'per_meal', label: 'Per Meal' },
] as const

/** Numbers for a client to reach each day, with notes and files. */
export function MacroGoalPlanEditor({ content, onContentChange }: MacroGoalPlanEditorProps) {
  // Null until a day is picked. The id may also point to a day that has since gone, which the
  // lookup of the day below allows for.
  const [selectedId, select] = useState<string | null>(null)
  const files = usePlanAttachments(content, onContentChange, checkClientAttachments)
  // An undo runs some time after the render that created it. It reads the content and the callback
  // from here, so that what was typed in the meantime is kept.
  const latest = useLatest({ content, onContentChange })
  const offerUndo = useUndoToast()
  const { days, trackingLevel, attachments } = content
  // Falls back to the first day when nothing is selected or the selected day is gone. With
  // Training and Rest, deleting the selected Training leaves its id without a match, and Rest is
  // shown.
  const day = days.find(({ id }) => id === selectedId) ?? days[0]
  // Without days nothing is drawn, notes and files included. The return has to stay below the
  // hooks, since React needs the same hooks to run in each render.
  if (!day) return null

  // Applies a change to the day on view and reports the whole content. It takes a function from
  // the old day to the new one, so callers need not know where the day sits. Each call starts from
  // the content of this render, so one event should make one call.
  const changeDay = (change: (day: MacroGoalDay) => MacroGoalDay) =>
    onContentChange(changeMacroGoalDay(content, day.id, change))

  function deleteDay(deleted: MacroGoalDay) {
    // Taken before the removal, as the day has no position afterwards. indexOf compares by
    // reference, so this must be the very object from the days of this render; a copy would give
    // -1.
    const position = days.indexOf(deleted)
    onContentChange(removeMacroGoalDay(content, deleted.id))
    offerUndo(`Deleted ${deleted.name || 'the day'}`, () => {
      // Puts the day back into the current content at its old position. For Training, first of two
      // days, that position is 0, so it comes back before Rest.
      latest.current.onContentChange(restoreMacroGoalDay(latest.current.content, deleted, position))
      // Shows the restored day again, since the view had moved to another one if the deleted day
      // was selected.
      select(deleted.id)
    })
  }

  function deleteMeal(meal: MacroGoalMeal) {
    // A function declaration is hoisted, so TypeScript does not carry the check for a missing day
    // into it. The exclamation mark is sound because the component has returned by then if there
    // is no day.
    const position = day!.meals.indexOf(meal)
    changeDay((one) => removeMacroGoalMeal(one, meal.id))
    offerUndo(`Deleted ${meal.name || 'the meal'}`, () => {
      // The meal and its position are kept from the moment of deletion. Lunch, first of two meals,
      // is restored with position 0, whatever has been typed elsewhere since.
      const restored = (one: MacroGoalDay) => restoreMacroGoalMeal(one, meal, position)
      // Uses the id of the day the meal was deleted from, not the day selected at the time of the
      // undo. The coach may have moved to another day while the offer was still on screen.
      latest.current.onContentChange(changeMacroGoalDay(latest.current.content, day!.id, restored))
    })
  }

  return (
    <div className="flex flex-col gap-4">
      <MacroGoalDayTabs
        content={content}
        dayId={day.id}
        onSelect={select}
        onContentChange={onContentChange}
        onDelete={deleteDay}
      />
      <Card>
        <CardHeader>
          <CardTitle>Tracking Level</CardTitle>
        </CardHeader>
        <CardContent>
          <SegmentedChoice
            aria-label="Tracking Level"
            value={trackingLevel}
            options={TRACKING_LEVEL_OPTIONS}
            onChange={(level) => onContentChange({ ...content, trackingLevel: level })}
          />
        </CardContent>
      </Card>
      <Card>
        <CardContent className="flex flex-col gap-4 pt-4">
          <SegmentedChoice
            aria-label="Targets for"
            value={day.mode}
            options={MODES}
            onChange={(mode) => changeDay((one) => setDayMode(one, mode))}
          />
          {day.mode === 'daily' ? (
            <section>
              <h3 className="mb-2 font-medium text-sm">Daily Targets</h3>
              <TargetFields
                values={day.dailyTargets}
                level={trackingLevel}
                of="daily targets"
                onChange={(dailyTargets) => changeDay((one) => ({ ...one, dailyTargets }))}
              />
            </section>
          ) : (
            <MealTargets day={day} level={trackingLevel} onChange={changeDay} onRemove={deleteMeal} />
          )}
        </CardContent>
      </Card>
      <Card>
        <CardHeader>
          <CardTitle>Coach Notes</CardTitle>
        </CardHeader>
        <CardContent>
          <Textarea
            value={content.notes}
            onChange={(event) => onContentChange({ ...content, notes: event.target.value })}
            placeholder="Add instructions or guidelines for the client..."
            aria-label="Coach Notes"
            rows={4}
          />
          <p className="mt-1.5 text-muted-foreground text-xs">The client reads these notes.</p>
        </CardContent>
      </Card>
      <AttachmentsCard
        attachments={attachments}
        isUploading={files.isUploading}
        onAdd={files.addFiles}
        onRemove={files.removeFile}
      />
    </div>
  )
}

interface MealTargetsProps {
  day: MacroGoalDay
  level: TrackingLevel
  /**
   * Takes a function that changes the day, not a finished day. That is why addMacroGoalMeal can be
   * passed as it is, while the other edits wrap their arguments in a small function.
   */
  onChange: (change: (day: MacroGoalDay) => MacroGoalDay) => void
  onRemove: (meal: MacroGoalMeal) => void
}

/**
 * The per-meal side of a day. Edits of meals, their order and new meals go through onChange, but a
 * removal goes up through onRemove, because the editor has to note the position and offer the
 * undo.
 */
function MealTargets({ day, level, onChange, onRemove }: MealTargetsProps) {
  const basis = useCarbDisplayBasis()
  // Worked out from the day on each render and never stored. The same totals feed the fields at
  // the top, which get no onChange, and the line below the meals, so the two cannot drift apart.
  const totals = mealTotals(day)
  return (
    <>
      <section>
        <h3 className="mb-2 font-medium text-sm">Daily Totals (auto-calculated)</h3>
        <TargetFields values={totals} level={level} of="daily totals" />
      </section>
      <SortableRows items={day.meals} onMove={(id, overId) => onChange((one) => moveMacroGoalMeal(one, id, overId))}>
        <ul className="flex flex-col gap-3">
          {day.meals.map((meal) => (
            <MacroGoalMealCard
              key={meal.id}
              meal={meal}
              level={level}
              onChange={(changed) => onChange((one) => changeMacroGoalMeal(one, meal.id, () => changed))}
              onRemove={() => onRemove(meal)}
            />
          ))}
        </ul>
      </SortableRows>
      <Button variant="outline" className="w-full" onClick={() => onChange(addMacroGoalMeal)}>
        <Plus />
        Add Meal
      </Button>
      {day.meals.length > 0 && (
        <p className="flex flex-wrap gap-x-3 text-muted-foreground text-sm tabular-nums">
          <span className="font-medium text-foreground">Totals:</span>
          {trackedMacroKeys(level).map((macro) => (
            <span key={macro}>
              {MACRO_FIELD_LABELS[macro].split(' ')[0]}: {formatNumber(macroDisplayValue(totals, macro, basis))}
            </span>
          ))}
        </p>
      )}
    </>
  )
}
