import { beforeAll, expect, test, vi } from 'vitest'
import { groupBy } from '@/lib/base/objects'
import { Refusal } from './errors'
import { Overwriting } from './overwriting'
import type { Change } from './store'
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
        return { fate, field: `${nameOf(example.route)} ${String(field)}` }
      })
    })
  expect(fates.filter(({ fate }) => fate === 'kept').length).toBeGreaterThan(100)
  const others = fates.filter(({ fate }) => fate && fate !== 'kept').map(({ field }) => field)
  expect(others.sort()).toEqual(Object.keys(LAST_WINS).sort())
})
