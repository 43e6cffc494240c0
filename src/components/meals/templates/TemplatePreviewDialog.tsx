/*
 * Shows a structured plan in a dialog, one day at a time, with its daily averages on top and a
 * card per meal. This component holds the day index and the option chosen for each meal, and hands
 * them both to the cards and to the day profile. The profile can therefore count the same options
 * that the cards display. Days are read straight from the stored content, whereas the profile
 * works on a version converted for the editor.
 */
import { ChartNoAxesColumn, Pencil } from 'lucide-react'
import { useMemo, useState } from 'react'
import { MacroRing } from '@/components/foods/MacroRing'
import { PlanDayProfileDialog } from '@/components/nutrition/PlanDayProfileDialog'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useHydratedFoods } from '@/hooks/foods/useFoods'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { filledOptions, shownOption } from '@/lib/meals/templatePreview'
import { toBuilderFood } from '@/lib/nutrition/builderFoods'
import { defaultDayName } from '@/lib/nutrition/editorPlan'
import type { OptionLabel, PlanContentDay } from '@/lib/nutrition/planContent'
import { toEditorPlan } from '@/lib/nutrition/planConverters'
import type { NutritionPlan } from '@/lib/nutrition/plans'
import { TemplateMealCard } from './TemplateMealCard'

interface TemplatePreviewDialogProps extends DialogProps {
  plan: NutritionPlan
  onEdit: () => void
}

/** A structured plan to read, day by day. */
export const TemplatePreviewDialog = resetOnClose(function Preview(props: TemplatePreviewDialogProps) {
  const { open, onOpenChange, plan, onEdit } = props
  // Changing the day touches only this index. Choices are kept apart by meal id, so going back to
  // a day brings up the options picked there.
  const [dayIndex, setDayIndex] = useState(0)
  /** By the meal's id. */
  const [chosen, setChosen] = useState<Record<string, OptionLabel>>({})
  const profile = useDialog()
  // Stored content may be missing or hold something other than a list under `days`. Either case
  // gives an empty list, and the dialog says that there are no meals.
  const days = Array.isArray(plan.content_json?.days) ? plan.content_json.days : []
  // Undefined when the plan has no days, hence the optional access below and the check on `day`
  // before the profile is rendered.
  const day = days[dayIndex]
  const meals = day?.meals ?? []
  // Decides whether the Day Profile button appears: one meal with a filled option is enough.
  const hasFoods = meals.some((meal) => filledOptions(meal).length > 0)

  // Tab values are strings, so the index is written as text and turned back with Number.
  // DayProfile is mounted only while its dialog is open, which saves the food lookup and the plan
  // conversion for those who merely read the plan.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[90dvh] max-w-2xl')}
      >
        <DialogBar
          title={plan.name}
          action={
            <>
              {hasFoods && (
                <Button variant="outline" size="sm" onClick={() => profile.show()}>
                  <ChartNoAxesColumn />
                  Day Profile
                </Button>
              )}
              <Button size="sm" onClick={onEdit}>
                <Pencil />
                Edit Plan
              </Button>
            </>
          }
        />
        <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto overscroll-contain p-5 phone:p-4">
          <Summary plan={plan} />
          {days.length > 1 && (
            <Tabs value={`${dayIndex}`} onValueChange={(index) => setDayIndex(Number(index))}>
              <TabsList aria-label="Day">
                {days.map((one, at) => (
                  <TabsTrigger key={one.id ?? at} value={`${at}`}>
                    {nameOfDay(one, at)}
                  </TabsTrigger>
                ))}
              </TabsList>
            </Tabs>
          )}
          {meals.length === 0 && (
            <p className="py-6 text-center text-muted-foreground text-sm">No meals in this plan yet.</p>
          )}
          {meals.map((meal, at) => (
            <TemplateMealCard
              key={meal.id ?? at}
              meal={meal}
              position={at}
              chosen={chosen[meal.id]}
              onChoose={(label) => setChosen((before) => ({ ...before, [meal.id]: label }))}
            />
          ))}
        </div>
      </DialogContent>
      {profile.props.open && day && (
        <DayProfile {...profile.props} plan={plan} day={day} dayIndex={dayIndex} chosen={chosen} />
      )}
    </Dialog>
  )
})

/**
 * Takes the first that is not empty: `name`, then `day`, then the default for the index. Because
 * `||` is used, an empty name also falls through. The added type admits stored days that carry a
 * `day` field.
 */
const nameOfDay = (day: PlanContentDay & { day?: string }, index: number) =>
  day.name || day.day || defaultDayName(index)

function Summary({ plan }: { plan: NutritionPlan }) {
  const basis = useCarbDisplayBasis()
  const { calories, protein, carbs, fats, fiber, description, tags_json } = plan
  // Fiber joins the line only above 0, so null and 0 leave it out. The cast is needed because the
  // conditional spread is not inferred as pairs. A protein of 120.4 is printed as "120g P", and a
  // missing amount as 0g.
  const grams = [
    [protein, 'P'],
    [carbsForDisplay(carbs ?? 0, fiber ?? 0, basis), 'C'],
    [fats, 'F'],
    ...((fiber ?? 0) > 0 ? [[fiber, 'fiber']] : []),
  ] as [number | null, string][]
  return (
    <div className="flex flex-col gap-3">
      {description && <p className="line-clamp-2 text-muted-foreground text-sm">{description}</p>}
      {tags_json && tags_json.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {tags_json.map((tag) => (
            <Badge key={tag} variant="outline" className="capitalize">
              {tag}
            </Badge>
          ))}
        </div>
      )}
      <div className="flex items-center gap-3 rounded-card bg-muted/60 px-3 py-2.5">
        <MacroRing size="md" calories={calories ?? 0} protein={protein ?? 0} carbs={carbs ?? 0} fats={fats ?? 0} />
        <div className="tabular-nums">
          <p className="font-semibold text-sm">
            {formatInt(calories ?? 0)} kcal <span className="font-normal text-muted-foreground text-xs">avg / day</span>
          </p>
          <p className="text-muted-foreground text-xs">
            {grams.map(([amount, letter]) => `${Math.round(amount ?? 0)}g ${letter}`).join(' · ')}
          </p>
        </div>
      </div>
    </div>
  )
}

interface DayProfileProps extends DialogProps {
  plan: NutritionPlan
  day: PlanContentDay
  dayIndex: number
  /**
   * Replaced by a new object at each choice, never changed in place; the memo on `options` in
   * DayProfile depends on that.
   */
  chosen: Record<string, OptionLabel>
}

/** Counts the options that the cards show. */
function DayProfile({ plan, day, dayIndex, chosen, ...dialog }: DayProfileProps) {
  // Maps each meal's id to its shown option, found with the same shownOption call as in the cards.
  // The value is undefined for a meal with nothing to show.
  const options = useMemo(
    () => new Map((day.meals ?? []).map((meal) => [meal.id, shownOption(meal, chosen[meal.id])])),
    [day, chosen],
  )
  // Gathers the foods of the shown options alone. A meal without one adds nothing, and ingredients
  // without a food id are filtered out before the lookup.
  const foodIds = [...options.values()].flatMap((option) => option?.ingredients.map(({ foodId }) => foodId) ?? [])
  const { foods } = useHydratedFoods(foodIds.filter(Boolean))
  const allFoods = useMemo(() => foods.map(toBuilderFood), [foods])
  // Converts the whole plan and takes the day at the same index, which relies on the conversion
  // keeping the order and number of days. Memoised so that a change of options does not convert it
  // again.
  const editorDay = useMemo(() => toEditorPlan(plan.content_json, plan.name).days[dayIndex], [plan, dayIndex])
  // The profile asks for a label by meal id, so ids must be the same in the converted day and the
  // stored one. A meal not found, or one without a shown option, counts as 'A'.
  return (
    <PlanDayProfileDialog
      {...dialog}
      dayName={editorDay?.dayName ?? ''}
      day={editorDay}
      allFoods={allFoods}
      selectedOption={(meal) => options.get(meal.id)?.label ?? 'A'}
    />
  )
}
