import type { MealCandidate } from './candidates'
import type { BuilderDaySpec } from './dayTargets'
import { type BuildContext, EPSILON, evaluateDay, missOf, secondaryOf } from './fitting'
import { buyFewerFoods, preferFoods, varyMeals } from './passes'
import { anchorDay, type BuiltPlan, type PlanDay, type RepeatRule } from './plan'
import { slotCandidates, WIDE_POOL_SIZE } from './pools'
import { type MealSource, type SlotKind, slotKind } from './settings'

/** There is no meal at all for one of the slots. */
export class NoMealForSlotError extends Error {
  override name = 'NoMealForSlotError'
  readonly kind: SlotKind

  constructor(kind: SlotKind) {
    super(`No ${kind} meal`)
    this.kind = kind
  }
}

/** Recipes alone are tried until a day is within 2 %; simple meals only have to bring it within 4 %. */
const LIMIT = 0.02
const LIMIT_WITH_SIMPLE = 0.04
const SWEEPS = 2

/** The meal that suits the slot's macros best, if possible one that the plan doesn't have yet. */
function firstPick(
  spec: BuilderDaySpec,
  slot: number,
  held: readonly (MealCandidate | undefined)[],
  used: ReadonlySet<string>,
  context: BuildContext,
): MealCandidate {
  const candidates = slotCandidates(spec, slot, context.settings.from, context, WIDE_POOL_SIZE)
  const isFree = ({ id }: MealCandidate) => !held.some((item) => item?.id === id)
  const pick = candidates.find((one) => isFree(one) && !used.has(one.id)) ?? candidates.find(isFree) ?? candidates[0]
  if (!pick) throw new NoMealForSlotError(slotKind(spec.slots[slot]!))
  return pick
}

/** Changes one meal after another as long as that brings the day nearer to its target, until it is within the limit. */
function improveDay(
  { spec, items: first }: PlanDay,
  source: MealSource,
  locked: ReadonlySet<number>,
  limit: number,
  context: BuildContext,
): PlanDay {
  let items = first
  let fit = evaluateDay(spec, context, items)
  for (let sweep = 0; sweep < SWEEPS; sweep++) {
    for (let slot = 0; slot < items.length; slot++) {
      if (missOf(fit) <= limit) return { spec, items }
      if (locked.has(slot)) continue
      for (const candidate of slotCandidates(spec, slot, source, context)) {
        if (items.some(({ id }) => id === candidate.id)) continue
        const changed = items.with(slot, candidate)
        const next = evaluateDay(spec, context, changed)
        const gain = missOf(fit) - missOf(next)
        const isBetter = gain > EPSILON || (gain > -EPSILON && secondaryOf(next) < secondaryOf(fit) - EPSILON)
        if (isBetter) {
          items = changed
          fit = next
        }
      }
    }
  }
  return { spec, items }
}

function searchDay(day: PlanDay, locked: ReadonlySet<number>, context: BuildContext): PlanDay {
  const { from } = context.settings
  if (from !== 'both') return improveDay(day, from, locked, LIMIT, context)
  const improved = improveDay(day, 'recipes', locked, LIMIT, context)
  const isGood = missOf(evaluateDay(improved.spec, context, improved.items)) <= LIMIT_WITH_SIMPLE
  return isGood ? improved : improveDay(improved, 'both', locked, LIMIT_WITH_SIMPLE, context)
}

/**
 * Chooses the meals of a whole plan. Day by day they are picked and improved; then the plan as a whole gets more variety,
 * a shorter shopping list if the coach wants one, and the foods and fibre that were asked for. The same settings and
 * recipes always give the same plan. Throws `NoMealForSlotError`.
 */
export function buildPlan(specs: readonly BuilderDaySpec[], rule: RepeatRule, context: BuildContext): BuiltPlan {
  const used = new Set<string>()
  const days: PlanDay[] = []
  specs.forEach((spec, day) => {
    const locked = new Set<number>()
    const items: MealCandidate[] = []
    spec.slots.forEach((name, slot) => {
      const anchor = anchorDay(day, name, rule)
      const earlier = anchor !== null && anchor < day ? days[anchor] : undefined
      const repeated = earlier?.items[earlier.spec.slots.indexOf(name)]
      if (repeated) locked.add(slot)
      items.push(repeated ?? firstPick(spec, slot, items, used, context))
    })
    const found = searchDay({ spec, items }, locked, context)
    for (const { id } of found.items) used.add(id)
    days.push(found)
  })

  let plan: Pick<BuiltPlan, 'days' | 'rule' | 'src'> = { rule, src: context.settings.from, days }
  plan = varyMeals(plan, context)
  if (context.settings.ease.includes('shop')) plan = buyFewerFoods(plan, context)
  plan = preferFoods(plan, context)
  return { ...plan, prev: {}, orig: plan.days.map(({ items }) => items.map(({ id }) => id)) }
}
