import { beforeAll, expect, test, vi } from 'vitest'
import { jobs } from './jobs'
import type { Collection, Row, Where } from './store'
import { collections } from './store/collection'
import type { ListOptions } from './store/query'
import { mayWait, nameOf, Sweep } from './testing/sweep'

/*
 * Most of a record can be one long field. A list that reads it for nothing holds up everybody as soon as somebody has
 * many such records, so every list names what it leaves out: `list(of, where, { without: ['content_json'] })`, or `without`
 * in a `resource`. `'field.place'` empties a file that stands there as text. Here the fields tell whether they were looked at.
 * What would fill the memory is refused, and so are more copies in one request than others can wait for: see
 * `shortTransaction`.
 */
vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })
const sweep = new Sweep()
beforeAll(() => sweep.prepare())

/** What the longest value of a field has, somewhere in the demonstration practice. */
const LONG = 2000

test('no route and no job lists long fields that nobody looks at', async () => {
  const { store, server, examples } = sweep
  const isLong = (value: unknown) => typeof value === 'object' || typeof value === 'string'
  const longFields = new Map(
    [...collections.values()].map((of): [string, Set<string>] => {
      const fields = store.list(of).flatMap((record) => Object.entries(record))
      const long = fields.filter(([, value]) => isLong(value) && JSON.stringify(value).length > LONG)
      return [of.name, new Set(long.map(([field]) => field))]
    }),
  )
  expect(longFields.get('workouts')).toContain('content_json')

  const looked = new Map<string, boolean>()
  const list = store.list.bind(store) as (of: Collection<Row>, where?: Where<Row>, options?: ListOptions<Row>) => Row[]
  vi.spyOn(store, 'list').mockImplementation((of: Collection<Row>, where?: Where<Row>, options?: ListOptions<Row>) => {
    const found = list(of, where, options)
    if (options?.limit === 1) return found
    for (const record of found as unknown as Record<string, unknown>[]) {
      for (const field of longFields.get(of.name) ?? []) {
        if (!(field in record)) continue
        const place = `${field} of ${of.name}`
        const value = record[field]
        if (!looked.has(place)) looked.set(place, false)
        const get = () => {
          looked.set(place, true)
          return value
        }
        Object.defineProperty(record, field, { get, enumerable: true, configurable: true })
      }
    }
    return found
  })
  const faults: string[] = []
  const note = (what: string) => {
    for (const [place, wasLookedAt] of looked) if (!wasLookedAt) faults.push(`${what} reads ${place} for nothing`)
    looked.clear()
  }
  for (const example of examples.filter(({ route, isAccepted }) => isAccepted && !mayWait(route))) {
    let answer: string | undefined
    sweep.withoutTrace(() => {
      answer = JSON.stringify(sweep.handle(example))
    })
    // What is narrowed down to nothing shows nothing.
    if (answer === '[]') looked.clear()
    note(nameOf(example.route))
  }
  for (const { name, run } of jobs) {
    await run(server.jobContext())
    note(`The job "${name}"`)
  }
  expect(faults).toEqual([])
})
