import type { Exercise } from '@/lib/exercises/records'

/** What the exercises of one family have in common. They are also each other's alternatives. */
export interface Family {
  type: string
  mechanics?: string
  pattern?: string
  subPatterns?: string[]
}

export type SeedExercise = Pick<
  Exercise,
  | 'id'
  | 'name'
  | 'exercise_type'
  | 'mechanics'
  | 'movement_pattern'
  | 'secondary_patterns_json'
  | 'equipment_json'
  | 'primary_muscles_json'
  | 'secondary_muscles_json'
  | 'volume_allocation_json'
  | 'aliases_json'
  | 'instructions'
  | 'suggested_swaps_json'
>

/** As many as the editor takes. */
const SWAPS = 3

/**
 * Reads a family's exercises, two lines each:
 *
 *     Name | Equipment, … | Primary muscles > Secondary muscles | alias, … | side
 *       What to do, in a sentence or two.
 *
 * A number behind a muscle ("Forearms 0.25") is its share of a set, where the usual 1 and 0.5 would mislead.
 * Only an exercise that is done on each side in turn has the last cell: one of the `UNILATERAL_PATTERNS`.
 */
export function family(common: Family, table: string): SeedExercise[] {
  const lines = table.split('\n').filter((line) => line.trim())
  const exercises: SeedExercise[] = []
  for (let line = 0; line < lines.length; line += 2) {
    const [head = '', instructions] = lines.slice(line, line + 2)
    const [name, equipment = '', muscles = '', aliases = '', side] = head.split('|').map((cell) => cell.trim())
    if (!name || !instructions) throw new Error(`An exercise needs a name and a line of instructions: ${head}`)
    const [primary = [], secondary = []] = muscles.split('>').map(listOf)
    exercises.push({
      id: seededExerciseId(name),
      name,
      exercise_type: common.type,
      mechanics: common.mechanics ?? null,
      movement_pattern: common.pattern ?? null,
      secondary_patterns_json: [...(common.subPatterns ?? []), ...(side ? [side] : [])],
      equipment_json: listOf(equipment),
      primary_muscles_json: primary,
      secondary_muscles_json: secondary.map((muscle) => muscle.replace(SHARE, '')),
      volume_allocation_json: allocationOf(primary, secondary),
      aliases_json: [...new Set([...listOf(aliases), ...pluralOf(name)])],
      instructions: instructions.trim(),
      suggested_swaps_json: [],
    })
  }
  for (const exercise of exercises) exercise.suggested_swaps_json = swapsOf(exercise, exercises)
  return exercises
}

/** "World's Greatest Stretch" is "worlds-greatest-stretch" in every database, so that other data can name it. */
export const seededExerciseId = (name: string): string =>
  name
    .toLowerCase()
    .replaceAll("'", '')
    .replace(/[^a-z0-9]+/g, '-')

/** "weighted pull ups": a search leaves the "s" of words as short as "ups" alone. */
const pluralOf = (name: string) => (name.endsWith('-Up') ? [`${name.toLowerCase().replaceAll('-', ' ')}s`] : [])

const SHARE = / ([\d.]+)$/

/** Null where the organisation's own rule for secondary muscles fits. */
function allocationOf(primary: string[], secondary: string[]): Record<string, number> | null {
  if (!secondary.some((muscle) => SHARE.test(muscle))) return null
  return Object.fromEntries([
    ...primary.map((muscle) => [muscle, 1]),
    ...secondary.map((muscle) => [muscle.replace(SHARE, ''), Number(muscle.match(SHARE)?.[1] ?? 0.5)]),
  ])
}

/** The first exercises of the family, which are its best known, that train one of the same muscles. */
function swapsOf(exercise: SeedExercise, siblings: SeedExercise[]): string[] {
  const muscles = new Set(exercise.primary_muscles_json)
  return siblings
    .filter((other) => other !== exercise && other.primary_muscles_json?.some((muscle) => muscles.has(muscle)))
    .slice(0, SWAPS)
    .map((other) => other.id)
}

const listOf = (cell: string): string[] =>
  cell
    .split(',')
    .map((text) => text.trim())
    .filter(Boolean)
