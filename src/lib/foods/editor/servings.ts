import { dashedKey } from '@/lib/base/text'
import type { NormalizedFood, ServingUnit } from '../records'

/** A row of the editor's serving list. */
export interface EditorServing {
  id: string
  displayName: string
  /** Null while it is not typed. */
  gramsPerUnit: number | null
  isDefault: boolean
  /** Its unit id is made from its name when it is saved. Plans name the ids of the others. */
  isNew?: boolean
}

/** The first row of every food. It can't be changed. */
export const HUNDRED_GRAMS: EditorServing = { id: 'g-100', displayName: '100g', gramsPerUnit: 100, isDefault: true }
export const isFixedServing = ({ id }: EditorServing) => id === HUNDRED_GRAMS.id

/** Units that every food has and no row stands for. Plans of the curated foods name "gram". */
const PLAIN_UNITS = ['g', 'gram', '100g']
const isPlain = ({ unitId }: ServingUnit) => PLAIN_UNITS.includes(unitId)

export function servingsOf({ servingUnits, defaultServingUnitId }: NormalizedFood): EditorServing[] {
  const rows = servingUnits
    .filter((unit) => !isPlain(unit) && unit.displayName.trim() && unit.gramsPerUnit > 0)
    .map(({ unitId, displayName, gramsPerUnit }) => ({
      id: unitId,
      displayName,
      gramsPerUnit,
      isDefault: unitId === defaultServingUnitId,
    }))
  return [{ ...HUNDRED_GRAMS, isDefault: !rows.some((row) => row.isDefault) }, ...rows]
}

export const addServing = (servings: EditorServing[], id: string): EditorServing[] => [
  ...servings,
  { id, displayName: '', gramsPerUnit: null, isDefault: false, isNew: true },
]

export const changeServing = (servings: EditorServing[], id: string, changes: Partial<EditorServing>) =>
  servings.map((serving) => (serving.id === id ? { ...serving, ...changes } : serving))

export const makeDefaultServing = (servings: EditorServing[], id: string) =>
  servings.map((serving) => ({ ...serving, isDefault: serving.id === id }))

/** Without a default the 100 g are it. */
export function removeServing(servings: EditorServing[], id: string): EditorServing[] {
  const rest = servings.filter((serving) => isFixedServing(serving) || serving.id !== id)
  return rest.some((serving) => serving.isDefault) ? rest : makeDefaultServing(rest, HUNDRED_GRAMS.id)
}

/** What is saved of the rows. Rows without a name or a weight are left out. */
export function servingUnitsOf(servings: EditorServing[], food: NormalizedFood | undefined) {
  const units: ServingUnit[] = [
    { unitId: 'g', displayName: 'g', gramsPerUnit: 1 },
    ...(food?.servingUnits.filter(({ unitId }) => unitId === 'gram') ?? []),
  ]
  let defaultServingUnitId: string | null = null
  for (const serving of servings) {
    const displayName = serving.displayName.trim()
    const { gramsPerUnit, isDefault } = serving
    if (!displayName || !gramsPerUnit || gramsPerUnit < 0) continue
    const taken = [...PLAIN_UNITS, ...servings.filter((one) => !one.isNew).map((one) => one.id), ...units.map(idOf)]
    const unitId = isFixedServing(serving) ? '100g' : serving.isNew ? freeId(displayName, taken) : serving.id
    units.push({ unitId, displayName, gramsPerUnit })
    if (isDefault && !isFixedServing(serving)) defaultServingUnitId = unitId
  }
  // No row stands for a food's own default of one gram.
  const plainDefault = food?.servingUnits.find((unit) => isPlain(unit) && unit.unitId === food.defaultServingUnitId)
  return { units, defaultServingUnitId: defaultServingUnitId ?? plainDefault?.unitId ?? null }
}

const idOf = ({ unitId }: ServingUnit) => unitId

/** Plans name the id also when the serving is gone: none that comes later may get it by chance. */
function freeId(name: string, taken: string[]): string {
  const slug = dashedKey(name)
  for (let number = 1; ; number++) {
    const id = number === 1 ? slug : `${slug}-${number}`
    if (!taken.includes(id)) return id
  }
}
