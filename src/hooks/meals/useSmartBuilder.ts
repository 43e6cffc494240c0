import { useMemo, useState } from 'react'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toast } from '@/hooks/toast'
import { formatInt } from '@/lib/base/formats'
import { isSameValue } from '@/lib/base/sameValue'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { recipeCatalog } from '@/lib/meals/smart/candidates'
import { type BuilderDayType, daySpec, effectiveDayTypes, energyOf } from '@/lib/meals/smart/dayTargets'
import { type BuildContext, makeBuildContext } from '@/lib/meals/smart/fitting'
import { toGeneratedPlan } from '@/lib/meals/smart/generatedPlan'
import { type BuiltPlan, repeatRule } from '@/lib/meals/smart/plan'
import { missingKinds, noRecipesMessage, unknownTerms } from '@/lib/meals/smart/rules'
import { buildPlan, NoMealForSlotError } from '@/lib/meals/smart/search'
import {
  type Grams,
  type MacroTarget,
  SMART_BUILDER_DEFAULTS,
  type SmartBuilderSettings,
} from '@/lib/meals/smart/settings'
import { type BuilderFood, foodAsShown } from '@/lib/nutrition/builderFoods'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import type { Recipe } from '@/lib/nutrition/recipes'
import { afterPaint } from '../screen/afterPaint'

/** The client that a plan is built for. */
export interface SmartBuilderClientContext {
  name: string
  firstName: string
  /** Their allergies among them, as the coach wrote them down. The builder can't read them: the coach ticks them. */
  limitations?: string[]
  /** Null where the coach has set none: then they type the plan's own numbers. */
  goal: MacroTarget | null
  /** Grams a day that the goal asks for. */
  fiber: number | null
  /** How far a day may be off and still count as on target. */
  tolerancePct: number
  /** Rejects when it failed, and reports that itself. */
  setTolerance?: (percent: number) => Promise<unknown>
  settingTolerance?: boolean
}

export interface SmartBuilderInput {
  client?: SmartBuilderClientContext | null
  recipes: Recipe[]
  /** With those that simple meals are made of: `SIMPLE_MEAL_FOOD_IDS`. */
  foods: BuilderFood[]
  isLoadingLibrary: boolean
  /** Given when the library could not be loaded. */
  onRetryLibrary?: () => unknown
}

/** A built plan, with the goal and the settings that it was built for. */
export interface BuiltRecord {
  plan: BuiltPlan
  context: BuildContext
  goal: MacroTarget
  days: BuilderDayType[]
}

const NO_GRAMS = { p: null, c: null, f: null } satisfies Record<keyof Grams, null>
const DEFAULT_TOLERANCE = 5
const LEAST_TITLE = 3

/** The two steps of the plan builder: what is wanted, and what was found. */
export function useSmartBuilder(input: SmartBuilderInput) {
  const { client, recipes, foods, isLoadingLibrary, onRetryLibrary } = input
  const [start] = useState<SmartBuilderSettings>(() => ({ ...SMART_BUILDER_DEFAULTS, fiberMin: client?.fiber || null }))
  const [settings, setSettings] = useTypedState('settings', start)
  const [typed, setTyped] = useTypedState<Record<keyof Grams, number | null>>('typed', NO_GRAMS)
  const [title, setTitle] = useTypedState('title', '')
  const [built, setBuilt] = useState<BuiltRecord | null>(null)
  const [isReviewing, setIsReviewing] = useState(false)
  const [isBuilding, setIsBuilding] = useState(false)

  // The plan is built in the numbers that the coach sees and types.
  const basis = useCarbDisplayBasis()
  const foodsById = useMemo(() => new Map(foods.map((food) => [food.id, foodAsShown(food, basis)])), [foods, basis])
  const catalog = useMemo(() => recipeCatalog(recipes, foodsById), [recipes, foodsById])
  const unknownFoods = useMemo(
    () => (foods.length > 0 ? unknownTerms([...foodsById.values()], settings.excludeFoods) : []),
    [foods, foodsById, settings.excludeFoods],
  )
  const typedGoal = useMemo(() => goalOf(typed), [typed])
  const clientGoal = useMemo(
    () => client?.goal && { ...client.goal, c: carbsForDisplay(client.goal.c, client.fiber, basis) },
    [client?.goal, client?.fiber, basis],
  )
  const goal = clientGoal ?? typedGoal
  const tolerancePct = client?.tolerancePct ?? DEFAULT_TOLERANCE
  const days = useMemo(() => (goal ? effectiveDayTypes(settings, goal) : null), [settings, goal])
  const planTitle = client ? `Smart plan · ${goal ? formatInt(goal.kcal) : '—'} kcal` : title.trim()

  /** False, with a message, where no plan can be built. */
  function build(): boolean {
    if (!goal || !days) return false
    try {
      const slots = days.map((day) => daySpec(settings, day))
      if (settings.from === 'recipes') {
        const names = slots.flatMap((day) => day.slots)
        const [missing] = missingKinds(catalog, settings, names)
        if (missing) throw new NoMealForSlotError(missing)
      }
      const context = makeBuildContext(settings, catalog, foodsById, tolerancePct)
      setBuilt({ plan: buildPlan(slots, repeatRule(settings), context), context, goal, days })
      setIsReviewing(true)
      return true
    } catch (error) {
      if (error instanceof NoMealForSlotError) toast.error(noRecipesMessage(error.kind, settings))
      else {
        console.error('Smart Builder failed', error)
        toast.error('Could not build the plan. Please try again.')
      }
      return false
    }
  }

  async function create() {
    setIsBuilding(true)
    // Building keeps the browser busy: what says so must be on the screen first.
    await new Promise<void>((painted) => afterPaint(painted))
    build()
    setIsBuilding(false)
  }

  return {
    client,
    settings,
    /** Takes a function from the old settings to new ones. */
    update: setSettings,
    catalog,
    /** What is never to be used, but no food of the library is known by. */
    unknownFoods,
    typed,
    setTyped,
    title,
    setTitle,
    planTitle,
    goal,
    tolerancePct,
    days,
    isBuilding,
    canCreate:
      Boolean(goal) && !isLoadingLibrary && !onRetryLibrary && (Boolean(client) || planTitle.length >= LEAST_TITLE),
    create,
    isDirty: built !== null || title !== '' || !isSameValue(settings, start) || !isSameValue(typed, NO_GRAMS),
    /** The plan to review; null while the settings are shown. */
    reviewed: isReviewing ? built : null,
    changePlan: (plan: BuiltPlan) => setBuilt((before) => before && { ...before, plan }),
    backToSettings: () => setIsReviewing(false),
    generatedPlan: (): EditorPlan | null =>
      built &&
      toGeneratedPlan(
        built.plan,
        built.context,
        planTitle,
        built.context.settings.options,
        new Map(foods.map((food) => [food.id, food])),
      ),
  }
}

export type SmartBuilder = ReturnType<typeof useSmartBuilder>

function goalOf({ p, c, f }: Record<keyof Grams, number | null>): MacroTarget | null {
  if (p === null || c === null || f === null || p + c + f === 0) return null
  return { kcal: energyOf({ p, c, f }), p, c, f }
}
