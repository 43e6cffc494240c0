/*
 * Tries out how the routes bear input of the wrong type, size or depth. For each wrong value, one
 * pass puts it into single fields and notes where it was stored; a second writes it to those
 * fields together and then calls the accepted routes with their usual input, to see whether any of
 * them now breaks. Further tests look for fields without a limit and send bodies that are too deep
 * or hold too many values. All of them share one sweep, which has to be prepared first.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { ZodError } from 'zod'
import { Refusal } from './errors'
import { type Example, type Path, type Probe, valueAt, withValue } from './testing/requests'
import { isStoring, mayWait, nameOf, Sweep, textOf } from './testing/sweep'

/*
 * Puts wrong values into every field of every route: each must be refused, or be stored without breaking anything that
 * reads it.
 */
vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })
const sweep = new Sweep()
/**
 * Taken out before `prepare` runs, so `prepare` must fill this same list of examples; a new list
 * assigned there would not be seen here.
 */
const { examples, handle, errorOf, withoutTrace, attempt } = sweep
beforeAll(() => sweep.prepare())

/**
 * For example, nested(3) gives '[[[]]]'.
 */
const nested = (levels: number) => `${'['.repeat(levels)}${']'.repeat(levels)}`
/**
 * Each breaks careless code in its own way: 'constructor' is found on any plain object used as a
 * lookup table, and an object whose toString is no function throws when it is made into text.
 */
const WRONG_TYPES = [null, 1e9, 'constructor', { toString: 1 }, [null], JSON.parse(nested(25))]
const ODD_NUMBERS = [-1e9]
const ODD_DAYS = ['1900-01-01', '9999-12-31']

/**
 * Wrong types are tried everywhere. The odd number goes only where a number usually stands, and
 * odd days only into fields that are unset or begin like a date: '2025-03-01' qualifies, 'Legs'
 * does not.
 */
function isWorthTrying(wrong: unknown, usual: unknown) {
  if (ODD_NUMBERS.some((one) => one === wrong)) return typeof usual === 'number'
  return !ODD_DAYS.some((one) => one === wrong) || usual === undefined || /^\d{4}-/.test(String(usual))
}

/**
 * The two proper ways to say no. Whatever else is thrown counts as a fault.
 */
const isRefusal = (error: unknown) => error instanceof Refusal || error instanceof ZodError

test('the sweep gets past the checks of nearly all routes', () => {
  const refused = examples
    .filter(({ route, isAccepted }) => !isAccepted && !mayWait(route))
    .map(({ route }) => nameOf(route))
  // An example that is refused even with its usual input says little about its fields, so too many
  // of these would make the sweep pass without testing much. Of 500 examples, 99 may be refused.
  expect(refused.length, `Do these lack demonstration data?\n${refused.join('\n')}`).toBeLessThan(examples.length / 5)
})

/** The example with the wrong value in all these fields at once; of nested ones, the outermost or else the innermost. */
function spoiled(example: Example, wrong: unknown, paths: Path[], { innermost = false }): Probe {
  // A path is inside another when it starts with all of its keys: ['content_json', 'notes'] is
  // inside ['content_json'], but not the other way round.
  const isInside = (inner: Path, outer: Path) => inner !== outer && outer.every((key, index) => inner[index] === key)
  const chosen = paths.filter(
    (path) => !paths.some((other) => (innermost ? isInside(other, path) : isInside(path, other))),
  )
  return { ...example, input: chosen.reduce((input, path) => withValue(input, path, wrong), example.input) }
}

test.for([...WRONG_TYPES, ...ODD_NUMBERS, ...ODD_DAYS].map((wrong) => ({ wrong, text: textOf(wrong) })))(
  '$text in any field is refused, or stored without breaking any route',
  async ({ wrong }) => {
    // Faults are gathered and compared at the end, so one run shows all of them and not just the
    // first.
    const faults: string[] = []
    const note = (what: string, error: unknown) => {
      if (error && !isRefusal(error)) faults.push(`${what}: ${(error as Error).stack?.split('\n', 3).join()}`)
    }
    // The fields of each storing route that accepted the wrong value, to be written again together
    // below.
    const taken = new Map<Example, Path[]>()
    for (const example of examples) {
      for (const path of example.paths.filter((one) => isWorthTrying(wrong, valueAt(example.input, one)))) {
        const error = await attempt({ ...example, input: withValue(example.input, path, wrong) })
        note(`${nameOf(example.route)} ${path.join('.')}`, error)
        if (!error && isStoring(example.route)) taken.set(example, [...(taken.get(example) ?? []), path])
      }
    }
    // A null or an object is often right for a whole document, and would hide the fields inside it.
    for (const innermost of wrong === null || wrong.constructor === Object ? [false, true] : [false]) {
      const failure = withoutTrace(() => {
        for (const [example, paths] of taken) {
          const write = (some: Path[]) => errorOf(() => handle(spoiled(example, wrong, some, { innermost })))
          // Values that are accepted one by one may be refused together. Each field is then
          // written separately, so that its value still reaches the store.
          if (write(paths)) for (const path of paths) write([path])
        }
        for (const example of examples.filter(({ route, isAccepted }) => isAccepted && !mayWait(route))) {
          const error = withoutTrace(() => handle(example))
          // A list that now refuses its own data is as broken as one that fails.
          const isSelfRefusal = example.route.method === 'GET' && error instanceof Refusal && error.status === 422
          // `note` passes over refusals, so a GET that answers 422 to its usual input is wrapped
          // in a plain Error to be counted. Other refusals remain allowed.
          note(`${nameOf(example.route)} afterwards`, isSelfRefusal ? new Error(error.message) : error)
        }
      })
      note('the sweep', failure)
    }
    expect(faults).toEqual([])
  },
)

/** Far beyond what anybody types. Only documents may hold such, up to their own size. */
const WITHOUT_MEASURE = ['x'.repeat(100_001), 1e300, Array(20_001).fill('x')]

test('every text, number and list outside a document has a limit', () => {
  const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)
  // The first key names the field itself. A further key that is text means a place within a
  // document, while a bare index is just an entry of a list: ['tag_ids', 0] is outside,
  // ['content_json', 'notes'] is inside.
  const isInDocument = ([, ...inner]: Path) => inner.some((key) => typeof key === 'string')
  // Each field gets the oversized value of its own kind, or all three where it is usually unset.
  const unlimited = examples
    .filter(({ route, isAccepted }) => isAccepted && isStoring(route))
    .flatMap((example) =>
      example.paths
        .filter((path) => !isInDocument(path))
        .flatMap((path) => WITHOUT_MEASURE.map((value) => ({ path, value })))
        .filter(({ path, value }) => kindOf(value) === kindOf(valueAt(example.input, path) ?? value))
        .filter(({ path, value }) => {
          let answer: unknown
          withoutTrace(() => {
            answer = handle({ ...example, input: withValue(example.input, path, value) })
          })
          // A field counts as unlimited when the answer holds the value whole. After a refusal
          // `answer` is still undefined and becomes 'null', which contains none of them.
          return JSON.stringify(answer ?? null).includes(JSON.stringify(value))
        })
        .map(({ path, value }) => `${nameOf(example.route)} ${path.join('.')}: ${kindOf(value)}`),
    )
  expect(unlimited).toEqual([])
})

test('no route gets to see a body that is nested without end', async () => {
  const owner = sweep.server.person(sweep.user)
  for (const levels of [41, 100_000]) {
    // The body is sent as finished text, because turning 100,000 nested lists into JSON could
    // overflow the stack on the sending side.
    const reply = await owner.post('/workout-sessions', `{"name":"Deep","content_json":{"any":${nested(levels)}}}`)
    expect([reply.status, reply.body.message]).toEqual([422, 'This is nested too deeply to be saved.'])
  }
})

test('no route gets to see a body of endless values, but commas and brackets in a text are text', async () => {
  const owner = sweep.server.person(sweep.user)
  const send = (notes: string, sections: unknown[]) =>
    owner.post('/workout-sessions', { name: 'Long', content_json: { notes, sections } })
  // Fifty thousand ones come to only about 100 KB of JSON, so it is their number that is refused
  // here.
  expect((await send('', Array(50_000).fill(1))).status).toBe(413)
  expect((await send('', Array(50_000).fill({}))).status).toBe(413)
  // The repeated piece also holds quotes and a backslash, so whatever counts the values has to
  // follow escapes to know where the text ends. Otherwise its 18,000 commas would be taken for
  // separators.
  expect((await send('"[{,\\",'.repeat(9000), [])).status).toBe(200)
})
