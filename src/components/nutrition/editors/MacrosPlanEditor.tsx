/*
 * Edits a macros plan one day at a time: tabs choose the day, and cards below show its goal, its
 * meals and their sum. The plan is owned by the parent, and each edit builds a new plan and passes
 * it to `onPlanChange`; only the selected tab and the open rename input are local state. Cards
 * report changes to their day, which `changeDay` writes into the plan. Deletions take effect at
 * once and offer an undo, which works on the plan as it stands when the undo is clicked.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { SortableRows } from '@/components/ui/lists/SortableRows'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { toTenth } from '@/lib/base/numbers'
import { carbsForDisplay, carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import type { MacrosPlan } from '@/lib/nutrition/editorPlan'
import {
  addMacrosDay,
  addMacrosMeal,
  changeMacrosDay,
  macrosDaysOf,
  moveMacrosMeal,
  removeMacrosDay,
  restoreMacrosDay,
  restoreMacrosMeal,
} from '@/lib/nutrition/macrosPlan'
import type { Macros, MacrosPlanDay, MacrosPlanMeal } from '@/lib/nutrition/planContent'
import { MacroFields } from './MacroFields'
import { MacrosMealRow } from './MacrosMealRow'

interface MacrosPlanEditorProps {
  plan: MacrosPlan
  onPlanChange: (plan: MacrosPlan) => void
}

/** A plan that gives numbers for each meal in place of foods. */
export function MacrosPlanEditor({ plan, onPlanChange }: MacrosPlanEditorProps) {
  // An index and not an id, so it can point past the end after a deletion; the lookup of `day`
  // below allows for that.
  const [selected, setSelected] = useState(0)
  // An undo may be clicked many renders after the deletion that offered it. Reading the plan
  // through this ref keeps edits made in between, which the plan captured at deletion would
  // overwrite.
  const latest = useLatest({ plan, onPlanChange })
  const offerUndo = useUndoToast()
  const days = macrosDaysOf(plan)
  // Clamped to the last day: with two days and the second selected, deleting it leaves `selected`
  // at 1 and one day, so index 0 is shown. With no days the index is -1 and `day` is undefined,
  // which leads to the empty card.
  const day = days[Math.min(selected, days.length - 1)]

  function addDay() {
    onPlanChange(addMacrosDay(plan))
    // `days` still belongs to the plan before the addition, so its length is the index of a day
    // appended to it: with two days, 2 selects the third.
    setSelected(days.length)
  }

  const addButton = (
    <Button variant="outline" size="sm" onClick={addDay}>
      <Plus />
      Add Day
    </Button>
  )
  // Past this return a day exists. The function declarations below still write `day!`, because
  // TypeScript does not carry the check into them.
  if (!day) {
    return (
      <Card className="flex flex-col items-center gap-3 p-8 text-center">
        <p className="text-muted-foreground text-sm">This plan has no days yet</p>
        {addButton}
      </Card>
    )
  }

  const changeDay = (changes: Partial<MacrosPlanDay>) => onPlanChange(changeMacrosDay(plan, day.id, changes))

  function deleteDay() {
    // Taken before the removal, while the day is still in the list, so that undo can put it back
    // at the same index.
    const position = days.indexOf(day!)
    onPlanChange(removeMacrosDay(plan, day!.id))
    offerUndo(`Deleted ${day!.dayName || 'the day'}`, () => {
      latest.current.onPlanChange(restoreMacrosDay(latest.current.plan, day!, position))
      // Brings the restored day back into view, whichever tab was chosen in the meantime.
      setSelected(position)
    })
  }

  function deleteMeal(meal: MacrosPlanMeal) {
    // Compares by reference, so `meal` has to be the very object from this day's list, as
    // `MealsCard` passes it, and not a copy.
    const position = day!.meals.indexOf(meal)
    // `toSpliced` returns a new array, leaving the current plan's meals untouched.
    changeDay({ meals: day!.meals.toSpliced(position, 1) })
    // Captures the day's id, the meal and its position rather than the old list of meals, so the
    // restore applies to the latest plan.
    offerUndo(`Deleted ${meal.mealName || 'the meal'}`, () =>
      latest.current.onPlanChange(restoreMacrosMeal(latest.current.plan, day!.id, meal, position)),
    )
  }

  // The key on `DayCard` remounts it when another day is shown, so a rename begun on one day does
  // not stay open on the next. Deletion is offered only while there is more than one day.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-center gap-2">
        <Tabs
          value={day.id}
          onValueChange={(id) => setSelected(days.findIndex((one) => one.id === id))}
          className="min-w-0"
        >
          <TabsList>
            {days.map(({ id, dayName }) => (
              <TabsTrigger key={id} value={id}>
                {dayName || 'Unnamed day'}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
        {addButton}
      </div>
      <DayCard key={day.id} day={day} onChange={changeDay} onDelete={days.length > 1 ? deleteDay : undefined} />
      <MealsCard day={day} onChange={(meals) => changeDay({ meals })} onRemove={deleteMeal} />
      {day.meals.length > 0 && <SummaryCard day={day} />}
    </div>
  )
}

const GOAL_LABELS: Record<keyof Macros, string> = {
  calories: 'Calories',
  protein: 'Protein (g)',
  carbs: 'Carbs (g)',
  fats: 'Fats (g)',
  fiber: 'Fiber (g)',
}
/**
 * Goals are optional, so an unset one shows a dash in place of a unit or a letter.
 */
const NO_GOALS = { calories: '—', protein: '—', carbs: '—', fats: '—', fiber: '—' }

interface DayCardProps {
  day: MacrosPlanDay
  onChange: (changes: Partial<MacrosPlanDay>) => void
  /**
   * Left out when the day may not be deleted, which hides the button.
   */
  onDelete?: () => void
}

/**
 * Edits the day's name and its optional goal. A goal change carries only the macros that changed,
 * so it is spread over the existing goal: protein typed into a goal of 2000 calories keeps the
 * 2000. A day without a goal starts from an empty one.
 */
function DayCard({ day, onChange, onDelete }: DayCardProps) {
  const [isRenaming, setIsRenaming] = useState(false)
  return (
    <Card className="flex flex-col gap-4 p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        {isRenaming ? (
          <InlineRenameInput
            value={day.dayName}
            label="Day name"
            className="max-w-80"
            onCommit={(dayName) => {
              onChange({ dayName })
              setIsRenaming(false)
            }}
            onCancel={() => setIsRenaming(false)}
          />
        ) : (
          <h2 className="wrap-anywhere flex min-w-0 items-center gap-1 font-semibold text-lg">
            {day.dayName || 'Unnamed day'}
            <Button variant="ghost" size="icon-sm" aria-label="Rename day" onClick={() => setIsRenaming(true)}>
              <Pencil />
            </Button>
          </h2>
        )}
        {onDelete && (
          <Button variant="ghost" size="sm" onClick={onDelete} className="text-destructive">
            <Trash2 />
            Delete Day
          </Button>
        )}
      </div>
      <div>
        <h3 className="mb-2 font-medium text-sm">Daily Goal (Optional)</h3>
        <div className="grid grid-cols-2 gap-3 sm:grid-cols-5">
          <MacroFields
            values={day.dailyGoal ?? {}}
            onChange={(changes) => onChange({ dailyGoal: { ...day.dailyGoal, ...changes } })}
            of="daily goal"
            placeholders={NO_GOALS}
          >
            {(macro, field) => (
              <div key={macro} className="min-w-0">
                <p aria-hidden className="mb-1 text-muted-foreground text-xs">
                  {GOAL_LABELS[macro]}
                </p>
                {field}
              </div>
            )}
          </MacroFields>
        </div>
      </div>
    </Card>
  )
}

interface MealsCardProps {
  day: MacrosPlanDay
  onChange: (meals: MacrosPlanMeal[]) => void
  onRemove: (meal: MacrosPlanMeal) => void
}

/**
 * Turns each action on a meal into a whole new list for `onChange`, apart from deletion, which
 * goes up through `onRemove` because the editor needs the meal's position for the undo.
 */
function MealsCard({ day, onChange, onRemove }: MealsCardProps) {
  const { meals } = day
  // Replaces only the meal with this id; the others keep their identity and the order stays.
  const change = (id: string, changes: Partial<MacrosPlanMeal>) =>
    onChange(meals.map((meal) => (meal.id === id ? { ...meal, ...changes } : meal)))
  const addMeal = () => onChange(addMacrosMeal(day))
  return (
    <Card>
      <CardHeader className="flex-row items-center justify-between">
        <CardTitle>Meals</CardTitle>
        <Button variant="outline" size="sm" onClick={addMeal}>
          <Plus />
          Add Meal
        </Button>
      </CardHeader>
      <CardContent>
        {meals.length === 0 ? (
          <div className="flex flex-col items-center gap-3 py-6">
            <p className="text-muted-foreground text-sm">No meals yet</p>
            <Button size="sm" onClick={addMeal}>
              Add First Meal
            </Button>
          </div>
        ) : (
          <SortableRows items={meals} onMove={(id, overId) => onChange(moveMacrosMeal(meals, id, overId))}>
            <ul className="flex flex-col gap-2">
              {meals.map((meal) => (
                <MacrosMealRow
                  key={meal.id}
                  meal={meal}
                  onUpdate={(changes) => change(meal.id, changes)}
                  onRemove={() => onRemove(meal)}
                />
              ))}
            </ul>
          </SortableRows>
        )}
      </CardContent>
    </Card>
  )
}

/**
 * Adds up the meals as they are stored and compares them with the goal. Carbs are converted for
 * display after the summing, from the totals of carbs and fiber, and the goal is converted on the
 * same basis so that the two can be compared.
 */
function SummaryCard({ day: { meals, dailyGoal } }: { day: MacrosPlanDay }) {
  const basis = useCarbDisplayBasis()
  const goal = dailyGoal ?? {}
  // A macro that a meal leaves unset counts as 0: protein of 30, unset and 12 gives 42.
  const total = (macro: keyof Macros) => meals.reduce((sum, meal) => sum + (meal[macro] ?? 0), 0)
  return (
    <Card>
      <CardHeader>
        <CardTitle>Summary</CardTitle>
      </CardHeader>
      <CardContent className="grid grid-cols-2 gap-3 sm:grid-cols-5">
        <MacroSummaryTile label="Calories" total={total('calories')} goal={goal.calories} />
        <MacroSummaryTile label="Protein" total={total('protein')} goal={goal.protein} unit="g" />
        <MacroSummaryTile
          label="Carbs"
          total={carbsForDisplay(total('carbs'), total('fiber'), basis)}
          goal={carbsForDisplayOrNull(goal.carbs, goal.fiber, basis)}
          unit="g"
        />
        <MacroSummaryTile label="Fats" total={total('fats')} goal={goal.fats} unit="g" />
        <MacroSummaryTile label="Fiber" total={total('fiber')} goal={goal.fiber} unit="g" />
      </CardContent>
    </Card>
  )
}

interface MacroSummaryTileProps {
  label: string
  total: number
  goal?: number | null
  unit?: string
}

/** What the day's meals add up to, and how far that is from the goal. */
function MacroSummaryTile({ label, total, goal, unit = '' }: MacroSummaryTileProps) {
  // Null and undefined both mean no goal and hide the comparison, while a goal of 0 is kept. A
  // goal of 150 against a total of 162.5 gives -12.5, shown as "12.5 over"; meeting the goal
  // exactly shows "0 remaining".
  const remaining = goal == null ? null : toTenth(goal - total)
  return (
    <div className="rounded-card bg-muted/50 p-3 tabular-nums">
      <p className="text-muted-foreground text-xs">{label}</p>
      <p className="font-semibold text-lg">
        {toTenth(total)}
        {unit}
      </p>
      {remaining !== null && (
        <>
          <p className="text-muted-foreground text-xs">
            Goal: {toTenth(goal!)}
            {unit}
          </p>
          <p className={cn('text-xs', remaining >= 0 ? 'text-success' : 'text-destructive')}>
            {Math.abs(remaining)}
            {unit} {remaining >= 0 ? 'remaining' : 'over'}
          </p>
        </>
      )}
    </div>
  )
}
