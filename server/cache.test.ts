/*
 * Checks the caches against a real store: each test changes records, asks again, and compares both
 * the answer and how often the work behind it was done. Counting the work matters, because a cache
 * that forgot everything at each write would still answer correctly. Each test makes its own
 * `Store`, and cached state is kept per store, so no test sees what another one cached.
 */
import { expect, test } from 'vitest'
import { cachedByOwner, cachedOfAll, cachedResponse, cacheResponse } from './cache'
import { collection, type Row, Store } from './store'

interface Meal extends Row {
  client_id: string
  kcal: number
}
const meals = collection<Meal>('test_meals', { client: 'client_id' })

/** Gives the cached answer, or works it out and caches it. */
function answerTo(store: Store, question: string, now: Date, work: () => string) {
  const known = cachedResponse(store, question, now)
  if (known) return String(Buffer.concat(known))
  // `watchReads` notes what `work` reads. The `isUnchanged` it returns is kept with the answer and
  // decides later whether that may be given again.
  const { result, isUnchanged } = store.changes.watchReads(work)
  cacheResponse(store, question, now, [new TextEncoder().encode(result)], isUnchanged)
  return result
}

test('what is kept for a client is true after every kind of change, and read again only for that client', () => {
  const store = new Store()
  const read: string[] = []
  // Logs which clients are really read. A client without meals gets 0, not a missing entry.
  const eaten = cachedByOwner((store, clients) => {
    read.push(...clients)
    return new Map(
      clients.map((id) => [id, store.list(meals, { client_id: id }).reduce((sum, meal) => sum + meal.kcal, 0)]),
    )
  })
  const sizes = cachedOfAll(meals, (meal) => meal.kcal)
  // Asks both caches after each change. They drop entries in different ways, by client and by
  // meal, so their sums must agree: 350 + 500 = 850 after the first update.
  const now = () => {
    const of = eaten(store, ['anna', 'boris'])
    const all = [...sizes(store).values()].reduce((sum, kcal) => sum + kcal, 0)
    expect(all).toBe(of('anna')! + of('boris')!)
    return { anna: of('anna'), boris: of('boris') }
  }
  const soup = store.insert(meals, { client_id: 'anna', kcal: 300 })
  store.insert(meals, { client_id: 'boris', kcal: 500 })
  expect(now()).toEqual({ anna: 300, boris: 500 })

  store.update(meals, soup.id, { kcal: 350 })
  expect(now()).toEqual({ anna: 350, boris: 500 })
  // The last "anna" is the reading after her soup changed; the entry of boris was kept.
  expect(read).toEqual(['anna', 'boris', 'anna'])

  const changeAndFail = () =>
    store.transaction(() => {
      store.update(meals, soup.id, { kcal: 900 })
      // Asking inside the transaction puts 900 into the caches. Without that, the check after the
      // rollback would prove nothing.
      expect(now().anna).toBe(900)
      throw new Error('broken off')
    })
  expect(changeAndFail).toThrow('broken off')
  expect(now().anna).toBe(350)

  // The meal changes hands, so the entries of both the old and the new client must go: anna falls
  // to 0, boris rises to 500 + 350 = 850.
  store.update(meals, soup.id, { client_id: 'boris' })
  expect(now()).toEqual({ anna: 0, boris: 850 })
  store.removeWhere(meals, { client_id: 'boris' })
  expect(now()).toEqual({ anna: 0, boris: 0 })
})

test('what depends on the day is worked out anew on the next one', () => {
  const store = new Store()
  const weekdays = cachedByOwner((_, clients, now) => new Map(clients.map((id) => [id, now.getUTCDay()])), {
    isOfDay: true,
  })
  const on = (moment: string) => weekdays(store, ['anna'], new Date(moment))('anna')
  // Two hours apart, but on either side of midnight in UTC: Sunday is 0, Monday 1. No record is
  // read or written here, so only the new date can empty the cache.
  expect([on('2026-03-01T23:00:00Z'), on('2026-03-02T01:00:00Z')]).toEqual([0, 1])
})

test('what is cached for a client follows a shared record that it was made from, and no other', () => {
  const store = new Store()
  const recipes = collection<Row & { kcal: number }>('test_recipes', {})
  const [soup, cake] = [store.insert(recipes, { kcal: 300 }), store.insert(recipes, { kcal: 800 })]
  let reads = 0
  // Reads the soup alone, so the soup is the only recipe this entry depends on.
  const lunch = cachedByOwner((store, clients) => {
    reads += 1
    return new Map(clients.map((id) => [id, store.must(recipes, soup.id).kcal]))
  })
  const ofAnna = () => lunch(store, ['anna'])('anna')
  const answer = () => answerTo(store, 'Lunch?', new Date(0), () => String(ofAnna()))
  expect(ofAnna()).toBe(300)
  store.update(recipes, cake.id, { kcal: 900 })
  // The cake was never read, so its change leaves the entry in place and `reads` stays 1. The
  // response is then made from a cache hit, without reading any recipe itself.
  expect([answer(), reads]).toEqual(['300', 1])
  store.update(recipes, soup.id, { kcal: 350 })
  // Works only because a hit also notes the kinds it was made from. Otherwise the response would
  // not know of recipes and would still say 300.
  expect(answer()).toBe('350')
})

test('an answer is given again until what it was made from changes, and never for long', () => {
  const store = new Store()
  const notes = collection<Row>('test_notes', {})
  let worked = 0
  const ask = (at = 0) =>
    answerTo(store, 'How many?', new Date(1e12 + at), () => {
      worked += 1
      return String(store.count(meals))
    })
  expect([ask(), ask()]).toEqual(['0', '0'])
  store.insert(notes, {})
  // A note is of a kind the answer never read, so the count is not made again.
  expect([ask(), worked]).toEqual(['0', 1])
  store.insert(meals, { client_id: 'anna', kcal: 300 })
  expect([ask(), ask(), worked]).toEqual(['1', '1', 2])
  // Nothing has changed, but a minute is past the 30 seconds that a response may live.
  ask(60_000)
  expect(worked).toBe(3)
})
