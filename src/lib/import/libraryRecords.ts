/*
 * Turns the rows of a sheet into food and exercise records for an organisation's library. The
 * guess functions first match headers to fields, and the map they return tells the builders which
 * column to read. buildFoodRecord also takes a serving out of the name, converts the energy and
 * brings the values down to one gram, while buildExerciseRecord puts muscles, equipment and
 * movements into the library's words. A builder returns null for a row that names nothing, so
 * callers have to drop those.
 */
import { GREEK_VALUE_LABELS } from '@/data/exercises/taxonomyTexts'
import { SERVING_UNIT_ALIASES } from '@/data/foods/vocabulary'
import { EXERCISE_COLUMN_ALIASES, FOOD_COLUMN_ALIASES, SIZE_WORDS } from '@/data/import/headerWords'
import { TOTALS } from '@/data/import/headings'
import { normalizeSearchText } from '@/lib/base/search'
import { canonicalTaxonomyValue, normalizeTaxonomyText, type TaxonomyDimension } from '@/lib/exercises/taxonomy'
import { type Cell, leadingNumber } from './cells'
import { guessColumns } from './headers'

export type SheetRow = Record<string, Cell>

export const guessFoodColumns = (headers: string[]) => guessColumns(headers, FOOD_COLUMN_ALIASES)
export const guessExerciseColumns = (headers: string[]) => guessColumns(headers, EXERCISE_COLUMN_ALIASES)
export type FoodColumnMap = ReturnType<typeof guessFoodColumns>
export type ExerciseColumnMap = ReturnType<typeof guessExerciseColumns>

const SERVING_GROUPS = 'cup, container, pot, tbsp, tsp, slice, piece, portion, serving, handful, scoop, glass'.split(
  ', ',
)
/**
 * Flattened into one list of aliases. It is the alias that fits that becomes a unit's name, not
 * the key of its group.
 */
const SERVING_WORDS = SERVING_UNIT_ALIASES.filter(({ key }) => SERVING_GROUPS.includes(key)).flatMap(
  ({ aliases }) => aliases,
)

const GRAMS_SERVING_PATTERN = /^(\d+(?:[.,]\d+)?)\s*(?:γρ|γραμμ(?:άρια|αρια)?|gr|g|grams?)\.?\s*$/i

export interface InlineServing {
  quantity: number
  unitName: string
  gramsPerUnit: number | null
}

/** Whole or in the plural: a potato is no pot. */
const isServingWord = (text: string, word: string) =>
  text === word || [`${word}s`, `${word}es`, `${word}ς`].includes(text)

/**
 * Size words win over serving words. Only the listed words are lowered for the comparison, so the
 * text has to come in lower case.
 */
const unitNameOf = (text: string): string | undefined =>
  SIZE_WORDS.get(normalizeSearchText(text)) ?? SERVING_WORDS.find((word) => isServingWord(text, word.toLowerCase()))

/** "Greek yogurt (1 pot)", "Chicken breast (150 g)" and "2 eggs" say what one serving is. */
export function parseInlineServing(text: string): { cleanName: string; inlineServing: InlineServing | null } {
  const name = text.trim()
  const none = { cleanName: name, inlineServing: null }
  const serving = (cleanName: string, quantity: number, unitName: string, gramsPerUnit: number | null = null) => ({
    cleanName: cleanName.trim(),
    inlineServing: { quantity, unitName, gramsPerUnit },
  })

  // The bracket must close the name and may hold one nested pair. "Tuna (canned) (150 g)" splits
  // into "Tuna (canned)" and "150 g".
  const bracketed = /^(.+?)\(([^()]*(?:\([^()]*\)[^()]*)?)\)$/.exec(name)
  if (bracketed) {
    const [, before = '', inside = ''] = bracketed
    const inner = inside.trim()
    const grams = GRAMS_SERVING_PATTERN.exec(inner)
    if (grams) {
      // A decimal comma is accepted. "(150 g)" becomes one "150g serving" of 150 grams; the label
      // is rounded, the weight is not.
      const weight = Number(grams[1]!.replace(',', '.'))
      return serving(before, 1, `${Math.round(weight)}g serving`, weight)
    }
    const counted = /^(\d+)\s+(\S.*)$/.exec(inner)
    if (counted) {
      const unit = counted[2]!.trim().toLowerCase()
      // A unit that is not known is kept as written, in lower case.
      return serving(before, Number(counted[1]), unitNameOf(unit) ?? unit)
    }
    const size = SIZE_WORDS.get(normalizeSearchText(inner))
    // Bracketed names end here, so a remark such as "(boiled)" stays in the name, and a count in
    // front of it is not looked at.
    return size ? serving(before, 1, size) : none
  }

  const [, count, word, rest] = /^(\d+)\s+(\S+)(?:\s+(\S.*))?$/.exec(name) ?? []
  if (!count || !word) return none
  // A unit word counts as one only if a food follows it; otherwise it is itself the name.
  const unit = rest && unitNameOf(word.toLowerCase())
  if (rest && unit) return serving(rest, Number(count), unit)
  // Without a unit the count is one of pieces: "2 eggs" gives 2 pieces of "eggs". A number above
  // 10 is left in the name.
  return Number(count) <= 10 ? serving(rest ? `${word} ${rest}` : word, Number(count), 'piece') : none
}

/** What most of a food's energy comes from. */
export function macroGroupOf(calories: number, protein: number, carbs: number, fats: number) {
  // Keeps the shares below from dividing by zero.
  if (calories <= 0) return 'other'
  // Protein is asked first: 31 g in 165 calories make 124 / 165, about 0.75. A food with 40% from
  // protein and 50% from carbs therefore counts as protein.
  if ((protein * 4) / calories >= 0.4) return 'protein'
  if ((carbs * 4) / calories >= 0.5) return 'carbs'
  return (fats * 9) / calories >= 0.5 ? 'fats' : 'other'
}

/**
 * An unmapped column and an absent cell both read as null, which textIn turns into an empty text.
 */
const cellIn = (row: SheetRow, column: string | null) => (column === null ? null : (row[column] ?? null))
const textIn = (row: SheetRow, column: string | null) => String(cellIn(row, column) ?? '').trim()

const ownRecord = (org_id: string) => ({ org_id, is_platform: false, is_archived: false })

/** Food tables often give the energy in both units, this one first. */
const KILOJOULES = /\bkj\b|kilojoule/i

/** "~350" */
const ABOUT = /^(?:[~≈]|ca\.?|approx\.?|about)\s*/i

/** A row as a food, its values being those of 100 g or of so many grams; nothing for a row without a name. */
export function buildFoodRecord(row: SheetRow, map: FoodColumnMap, orgId: string, grams = 100) {
  const name = textIn(row, map.name)
  // "Total 0% yoghurt" is a food, "Total" is none.
  if (!/[\p{L}\d]/u.test(name.replace(TOTALS, ''))) return null
  const { cleanName, inlineServing } = parseInlineServing(name)
  // "~350" reads as 350. Unreadable text and negative numbers become 0.
  const number = (column: string | null) => Math.max(0, leadingNumber(textIn(row, column).replace(ABOUT, '')) ?? 0)
  // The energy unit is taken from the header, not from the cell: 418.4 under a kJ header becomes
  // 100.
  const [calories, protein, carbs, fats, fiber] = [
    number(map.calories) / (KILOJOULES.test(map.calories ?? '') ? 4.184 : 1),
    number(map.protein),
    number(map.carbs),
    number(map.fats),
    number(map.fiber),
  ]

  const serving_units_json = [{ unitId: 'gram', displayName: 'gram', gramsPerUnit: 1 }]
  // Mapped serving columns take precedence even where this row leaves them blank; the serving in
  // the name counts only when one of the two columns is unmapped.
  if (map.serving_name && map.serving_grams) {
    const displayName = textIn(row, map.serving_name)
    const gramsPerUnit = number(map.serving_grams)
    if (displayName && gramsPerUnit > 0) serving_units_json.push({ unitId: 'unit-2', displayName, gramsPerUnit })
  } else if (inlineServing) {
    const { unitName, gramsPerUnit } = inlineServing
    // A serving whose weight the name does not tell, as in "(1 pot)", is kept with 0 grams.
    serving_units_json.push({ unitId: 'unit-inline', displayName: unitName, gramsPerUnit: gramsPerUnit ?? 0 })
  }

  // With 165 calories and the default of 100 grams, caloriesPerG is 1.65. The grams have to be
  // above 0 for this division.
  return {
    name: cleanName,
    category: textIn(row, map.category).toLowerCase() || 'other',
    macro_group: macroGroupOf(calories, protein, carbs, fats) as 'protein' | 'carbs' | 'fats' | 'other',
    nutrients_per_gram_json: {
      caloriesPerG: calories / grams,
      proteinPerG: protein / grams,
      carbsPerG: carbs / grams,
      fatsPerG: fats / grams,
      fiberPerG: fiber / grams,
    },
    serving_units_json,
    ...ownRecord(orgId),
  }
}

/**
 * Turns the labels round, from normalized label to library value. The map is built anew at each
 * call, which happens for pieces that canonicalTaxonomyValue does not know.
 */
const greekValues = (dimension: TaxonomyDimension) =>
  new Map(Object.entries(GREEK_VALUE_LABELS[dimension]).map(([value, label]) => [normalizeTaxonomyText(label), value]))

/** "Chest, triceps / shoulders" as the exercise library's own words, as far as it knows them. */
export const splitTaxonomyList = (text: string, dimension: TaxonomyDimension): string[] =>
  text
    .split(/[,;/]+/)
    .map((piece) => piece.trim())
    .filter(Boolean)
    .map(
      (piece) =>
        canonicalTaxonomyValue(dimension, piece) ?? greekValues(dimension).get(normalizeTaxonomyText(piece)) ?? piece,
    )

/** A row as an exercise; nothing for a row without a name. */
export function buildExerciseRecord(row: SheetRow, map: ExerciseColumnMap, orgId: string) {
  const name = textIn(row, map.name)
  if (!name) return null
  const equipment = splitTaxonomyList(textIn(row, map.equipment), 'equipment')
  // Muscle and movement hold a single value, so "Chest, triceps" keeps its first piece. Equipment
  // keeps the whole list, or null when there is none.
  return {
    name,
    primary_muscle: splitTaxonomyList(textIn(row, map.primary_muscle), 'muscle')[0] ?? null,
    equipment_json: equipment.length > 0 ? equipment : null,
    movement_pattern: splitTaxonomyList(textIn(row, map.movement_pattern), 'movementPattern')[0] ?? null,
    youtube_url: textIn(row, map.youtube_url) || null,
    instructions: textIn(row, map.instructions) || null,
    ...ownRecord(orgId),
  }
}
