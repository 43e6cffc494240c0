/*
 * Checks how a stored dashboard layout is cleaned up and how widgets change places. Layouts are
 * written as strings such as "who:L day:M", which layout parses and textOf turns back for
 * comparison. The parser checks nothing, so a case can contain unknown types and sizes.
 */
import { expect, it } from 'vitest'
import { type DashboardLayout, defaultLayout, moveWidget, moveWidgetNextTo, sanitizeDashboardLayout } from './layout'

const layout = (text: string): DashboardLayout =>
  text.split(' ').map((entry) => {
    const [type, size] = entry.split(':')
    return { type, size } as DashboardLayout[number]
  })
const textOf = (entries: DashboardLayout) => entries.map(({ type, size }) => `${type}:${size}`).join(' ')

it('shows of a stored layout what is known, each widget once', () => {
  // In the last case who:L goes as a repeat, inbox as an unknown type, and size X gives way to
  // day's default, M.
  const cases: [unknown, string][] = [
    [null, textOf(defaultLayout())],
    [{ widgets: [] }, textOf(defaultLayout())],
    [[], ''],
    [[null, 'who', { type: 'constructor', size: 'S' }], ''],
    [[...layout('who:S who:L inbox:M day:X'), { type: 'leads', size: 'L', color: 'red' }], 'who:S day:M leads:L'],
  ]
  for (const [stored, shown] of cases) expect(textOf(sanitizeDashboardLayout(stored))).toBe(shown)
})

it('moves a widget past its neighbour, or next to another one', () => {
  const three = layout('who:L day:M leads:S')
  expect(textOf(moveWidget(three, 'leads', -1))).toBe('who:L leads:S day:M')
  // toBe compares identity: a move that can't happen returns the very array passed in.
  expect(moveWidget(three, 'leads', 1)).toBe(three)
  expect(moveWidget(three, 'who', -1)).toBe(three)
  expect(moveWidget(three, 'tasks', 1)).toBe(three)

  expect(textOf(moveWidgetNextTo(three, 'leads', 'who', 'before'))).toBe('leads:S who:L day:M')
  expect(textOf(moveWidgetNextTo(three, 'who', 'day', 'after'))).toBe('day:M who:L leads:S')
  expect(moveWidgetNextTo(three, 'who', 'day', 'before')).toBe(three)
  expect(moveWidgetNextTo(three, 'who', 'tasks', 'before')).toBe(three)
})
