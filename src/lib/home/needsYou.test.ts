/*
 * Pins down how clients who need the coach are ranked, hidden, counted and worded. The entry
 * helper builds clients from a name, a score and categories, and the cases pass them through the
 * list and text functions. Expected values sit on the boundaries where the rules change.
 */
import { expect, it } from 'vitest'
import {
  allReasonsText,
  categoryReasonText,
  formatSinceDays,
  isWinsOnly,
  type NeedsYouData,
  type NeedsYouEntry,
  sinceDaysOf,
  splitBoldMarkup,
  startHereEntries,
  withHidden,
} from './needsYou'

/**
 * The first reason gets 3 days, the second 4, while the entry itself says 40, so a test can tell
 * which of them was read.
 */
const entry = (name: string, score: number, ...categories: NeedsYouEntry['categories']): NeedsYouEntry => ({
  client_id: name,
  client_name: name,
  avatar_url: null,
  categories,
  reasons: categories.map((category, index) => ({ category, text: `${category} since then`, since_days: index + 3 })),
  since_days: 40,
  score,
  signals: [],
})

it('begins with the three most urgent clients; good news can wait', () => {
  const items = [
    entry('a', 10, 'quiet'),
    entry('b', 90, 'wins'),
    entry('c', 30, 'body', 'wins'),
    { ...entry('d', 99, 'quiet'), hidden: true },
    entry('e', 30, 'drop'),
    entry('f', 50, 'body'),
  ]
  // d is hidden and b has nothing but wins, so both drop out despite the top scores. c and e tie
  // at 30 and keep their order; a, with 10, would be fourth.
  expect(startHereEntries(items).map((item) => item.client_id)).toEqual(['f', 'c', 'e'])
  expect(items.filter(isWinsOnly).map((item) => item.client_id)).toEqual(['b'])
})

it('hides a client for today and keeps the counts in step', () => {
  const data: NeedsYouData = {
    items: [entry('a', 10, 'quiet', 'body'), entry('b', 20, 'quiet')],
    counts: { quiet: 2, drop: 0, body: 1, wins: 0 },
    hidden_count: 0,
    total_clients: 9,
    for_date: 'today',
  }
  const hidden = withHidden(data, 'a', true)
  expect(hidden).toMatchObject({ counts: { quiet: 1, body: 0 }, hidden_count: 1 })
  expect(withHidden(hidden, 'a', false)).toMatchObject({ counts: data.counts, hidden_count: 0 })
})

it('says why and since when, for one category or for all', () => {
  const item = entry('a', 1, 'quiet', 'body')
  expect(allReasonsText(item)).toBe('Quiet since then · Body since then')
  expect(categoryReasonText(item, 'body')).toBe('Body since then')
  // No reason has the category drop, so the text falls back to that of all reasons.
  expect(categoryReasonText(item, 'drop')).toBe(allReasonsText(item))
  expect([sinceDaysOf(item), sinceDaysOf(item, 'body'), sinceDaysOf(item, 'drop')]).toEqual([40, 4, 40])

  const labels = [null, 0, 13, 14, 59, 60].map(formatSinceDays)
  expect(labels).toEqual(['', 'today', '13d', '2w', '8w', '2mo'])
})

it('shows bold only between pairs of markers', () => {
  const shown = (text: string) => splitBoldMarkup(text).map((piece) => (piece.bold ? `<${piece.text}>` : piece.text))
  expect(shown('**Quiet for** 3 days')).toEqual(['<Quiet for>', ' 3 days'])
  // A single marker gives two pieces, an even number, which means it has no partner.
  expect(shown('2 ** 3')).toEqual(['2 ** 3'])
  expect(shown('a **b** c **d**')).toEqual(['a ', '<b>', ' c ', '<d>'])
})
