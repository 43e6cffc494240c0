/*
 * Pins how stored boards of any shape are turned into showable ones, and how new widgets get their
 * ids. Boards are compared as short strings, which keeps order, id, size and metric visible in one
 * line per case.
 */
import { expect, it } from 'vitest'
import { createWidget, DEFAULT_PROGRESS_LAYOUT, normalizeProgressLayout } from './layout'

const shown = (stored: unknown) =>
  normalizeProgressLayout(stored)
    .map(({ id, size, settings }) => `${id}:${size}${settings.metric ? `:${settings.metric}` : ''}`)
    .join(' ')

it('shows any stored board: what is known, complete, and each widget by an id of its own', () => {
  const metric = { id: 'm', type: 'metric', size: 'L', settings: { metric: 'sys-steps', color: 'red' } }
  // The second `photos` at place 2 wants the id photos-2, finds it taken and adds its place again,
  // giving photos-2-2.
  const cases: [unknown, string][] = [
    [null, ''],
    [{ type: 'daily' }, ''],
    [[null, 'daily', { type: 'inbox' }, { type: 'constructor' }, { type: ['daily'] }], ''],
    // The first of a kind that may stand there once; charts as often as wanted.
    [
      [{ id: 'a', type: 'photos' }, { id: 'b', type: 'photos' }, metric, { ...metric, id: 'n' }],
      'a:S m:L:sys-steps n:L:sys-steps',
    ],
    // Ids that are missing or taken follow from the place, which counts what was left out.
    [[0, 0, 0, metric, 0, metric], 'm:L:sys-steps m-5:L:sys-steps'],
    [[{ id: 'photos-2', type: 'metric' }, 0, { type: 'photos' }], 'photos-2:L:sys-weight photos-2-2:S'],
    [
      [
        { id: 'd', type: 'daily', size: 'S' },
        { id: 't', type: 'training', size: 'XL' },
      ],
      'd:M t:M',
    ],
    [
      [
        { id: 'm', type: 'metric', settings: { metric: '' } },
        { id: 'c', type: 'checkin', settings: { metric: 'x' } },
      ],
      'm:L:sys-weight c:S',
    ],
  ]
  for (const [stored, expected] of cases) expect(shown(stored)).toBe(expected)
  // The default board must pass through unchanged, or a coach's untouched board would differ once
  // it is normalized.
  expect(normalizeProgressLayout(DEFAULT_PROGRESS_LAYOUT)).toEqual(DEFAULT_PROGRESS_LAYOUT)
})

it('gives a new widget an id that no other has', () => {
  // The time is passed in to make the id predictable: 1000 is 'rs' in base 36, as 27 × 36 + 28.
  const first = createWidget('metric', [], 1000)
  expect(first).toEqual({ id: 'metric-rs', type: 'metric', size: 'L', settings: { metric: 'sys-weight' } })
  // The same moment gives the same id, so an 'x' is added until it is free.
  expect(createWidget('metric', [first], 1000).id).toBe('metric-rsx')
})
