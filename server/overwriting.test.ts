import { beforeAll, expect, test, vi } from 'vitest'
import { groupBy, WORDS } from '@/lib/base/objects'
import { Refusal } from './errors'
import { Overwriting } from './overwriting'
import type { Change } from './store'
import { practice } from './testing'
import { type Example, type Path, valueAt, withValue } from './testing/requests'
import { isStoring, nameOf, Sweep } from './testing/sweep'

vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })
const sweep = new Sweep()
const { store, examples, handle, errorOf, withoutTrace } = sweep
beforeAll(() => sweep.prepare(isStoring))

/** Fields in which the last change wins, each with its reason. */
const LAST_WINS: Record<string, string> = {
  'POST /group-reactions/toggle emoji': "It is one's own reaction",
  'PATCH /coach-library/:key unit': 'Only the coach who made an item may change it',
  'POST /workout-logs/:id/set-logs set_logs': 'Only the sets that were changed are sent, and each is a line of figures',
}

/** Other fields that take any text: what stands there is chosen, counted or one word, and nobody types it anew. */
const CHOSEN = `
  activity_level allergens_json avatar_url category columns_json core_vitals_json default_serving_unit_id
  default_time_of_day detected_allergens_json difficulty equipment_json exempt_payee_code exercise_type fatca_code
  image_url input_type mechanics metric_key mime_type mode movement_pattern phase_type phone plan_category plan_day_id
  plan_type postal_code primary_muscle primary_muscles_json secondary_muscles_json secondary_patterns_json
  serving_units_json source_nutrition_plan_id source_program_template_id source_template_id state status
  suggested_swaps_json tags_json unit upload_batch widgets youtube_explanation_url youtube_url`

const [READ, THEIRS, MINE] = ['What both have read', 'What the other one wrote', 'What I have written']
/** What the example at hand has written: nothing else can hold its texts, and reading all records takes minutes. */
let written: Change[] = []
const isKept = (text: string) =>
  written.some(({ of, before, after }) => JSON.stringify(store.get(of, (after ?? before)!.id) ?? null).includes(text))

/**
 * Puts the text into the example and sends it, as an editor does that has seen `was` in this field. Returns what the field
 * holds then: the server may have added to it.
 */
function write({ route, params, input }: Example, path: Path, text: string, was?: unknown) {
  const field = String(path[0])
  const changed = withValue(input, path, text)
  const { check } = new Overwriting(params, changed, was && { [field]: was })
  let stored = valueAt(changed, [field])
  let error: unknown
  const changes = store.changesBy(() => {
    error = errorOf(() => {
      const answer = store.watchReplaced(check, () => handle({ route, params, input: changed }))
      stored = valueAt(answer, [field]) ?? stored
    })
  })
  written.push(...changes)
  return { error, stored }
}

/** What happens to a text that somebody else has put there since it was read; nothing where a write replaces no text. */
function fateOf(example: Example, path: Path) {
  let fate: 'kept' | 'lost' | 'never taken' | undefined
  written = []
  withoutTrace(() => {
    const read = write(example, path, READ)
    if (read.error || !isKept(READ)) return
    const { error } = write(example, path, THEIRS, read.stored)
    if (error instanceof Refusal && error.extra?.code === 'changed_elsewhere') fate = 'never taken'
    if (error || isKept(READ)) return
    write(example, path, MINE, read.stored)
    fate = isKept(THEIRS) ? 'kept' : 'lost'
  })
  return fate
}

test('no route writes over a text that somebody else has changed since it was read', () => {
  const fates = examples
    .filter(({ isAccepted }) => isAccepted)
    .flatMap((example) => {
      const texts = example.paths.filter((path) => typeof (valueAt(example.input, path) ?? '') === 'string')
      return [...groupBy(texts, ([field]) => field)].map(([field, paths]) => {
        let fate: ReturnType<typeof fateOf>
        for (const path of paths) fate ??= fateOf(example, path)
        return { fate, field: `${nameOf(example.route)} ${String(field)}`, isChange: example.route.method !== 'POST' }
      })
    })
  expect(fates.filter(({ fate }) => fate === 'kept').length).toBeGreaterThan(100)
  const others = fates.filter(({ fate }) => fate && fate !== 'kept').map(({ field }) => field)
  expect(others.sort()).toEqual(Object.keys(LAST_WINS).sort())

  const known = new Set<string>([...WORDS.flat(), ...CHOSEN.match(/\S+/g)!])
  const unknown = fates.filter(({ fate, field, isChange }) => fate && isChange && !known.has(field.split(' ').at(-1)!))
  expect(
    unknown.map(({ field }) => field),
    'Put a field that people type into WORDS, so that no change of it compiles without `was`, and any other into CHOSEN',
  ).toEqual([])
})

test('a change that replaces words without saying what was seen there is told of', async () => {
  const { owner, anna } = practice()
  const change = async (fields: object) => (await owner.patch(`/clients/${anna.id}`, fields)).body.unseen_fields
  expect(await change({ full_name: 'Anna Lind' })).toEqual(['full_name'])
  expect(await change({ full_name: 'Anna Berg', was: { full_name: 'Anna Lind' } })).toBeUndefined()
  expect(await change({ full_name: 'Anna Lind', was: null })).toBeUndefined()
  expect(await change({ status: 'paused' })).toBeUndefined()
})
