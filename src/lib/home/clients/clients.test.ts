/*
 * Pins down what a coach sees of the client list: the health label, the text for the last
 * activity, filters, sorting and the CSV export. The tests build small client objects and compare
 * the words, names or lines that come out. For filters and sorting they go through listedClients
 * first, because these work on its prepared entries and not on plain clients.
 */
import { format } from 'date-fns'
import { expect, test } from 'vitest'
import type { Client } from '@/lib/client/records'
import { clientsCsv } from './csv'
import { clientHealth, momentOfActivity } from './health'
import { CLIENT_COMPARISONS, type ClientFilters, type ClientSortKey, filterClients, listedClients } from './list'

/**
 * The name serves as id too, so names within one list have to differ. The cast lets a test leave
 * out fields that it doesn't care about.
 */
const client = (full_name: string, more: Partial<Client> = {}) =>
  ({ id: full_name, full_name, email: null, phone: null, status: 'active', ...more }) as Client

/**
 * Spread into a client, these give the two activity states; a client with neither has no activity
 * at all.
 */
const quiet = { days_since_activity: 9, is_quiet: true }
const lately = { days_since_activity: 0, is_quiet: false }

// Both sources of health compete here. An archived client who is quiet has at-risk twice, and the
// tie goes to the activity, hence "Gone quiet". The status "constructor" is a name that plain
// objects inherit, so it shows that only a table's own keys count as statuses.
test.each([
  ['an active client who is quiet', { ...quiet, status: 'active' }, 'at-risk', 'Gone quiet'],
  ['a lead without activity', { status: 'lead' }, 'needs-attention', 'Lead'],
  ['a paused client who is quiet', { ...quiet, status: 'paused' }, 'at-risk', 'Gone quiet'],
  ['an archived client who is quiet', { ...quiet, status: 'archived' }, 'at-risk', 'Gone quiet'],
  ['an archived client active lately', { ...lately, status: 'archived' }, 'at-risk', 'Archived'],
  ['an active client without activity', { status: 'active' }, 'none', 'No activity yet'],
  ['an unknown status', { ...lately, status: 'constructor' }, 'on-track', 'On Track'],
] as const)('health of %s', (_name, fields, level, label) => {
  expect(clientHealth(fields as Client)).toMatchObject({ level, label })
})

test('the health text names the usual gap only when it is known', () => {
  // The second part of the breakdown is the activity; the first is the coaching status.
  const text = (usual?: number) =>
    clientHealth({ ...quiet, status: 'active', quiet_days_typical: usual }).breakdown[1].text
  expect([text(), text(1), text(3)]).toEqual([
    'No activity for 9 days',
    'No activity for 9 days, against their own usual gap of 1 day',
    'No activity for 9 days, against their own usual gap of 3 days',
  ])
})

test('a workout that is known by its day alone gets no time of day', () => {
  // The expected time is formatted here as well, because it depends on the time zone of the
  // machine that runs the test.
  expect(['2026-12-25', '2026-12-25T09:05:00.000Z'].map(momentOfActivity)).toEqual([
    '25 Dec 2026',
    format(new Date('2026-12-25T09:05:00.000Z'), 'd MMM yyyy, HH:mm'),
  ])
})

/**
 * Lets everybody of type coaching through except archived clients; each case below overrides only
 * the filters it is about.
 */
const everything: ClientFilters = { search: '', status: 'all', day: 'all', health: 'all', tag: 'all', type: 'coaching' }

test.each<[string, Partial<ClientFilters>, string[]]>([
  ['leaves archived clients out', {}, ['Ελένη Μάρκου', 'Bo Dahl', 'Lead']],
  ['shows archived ones when asked', { status: 'archived', type: 'program' }, ['Old']],
  ['finds words in any order over name, email and phone', { search: ' dahl  BO 0171' }, ['Bo Dahl']],
  ['ignores accents and the final sigma', { search: 'ελενη' }, ['Ελένη Μάρκου']],
  ['wants every word', { search: 'bo keller' }, []],
  ['by check-in day', { day: 'Monday' }, ['Bo Dahl']],
  ['a lead without activity is no "No activity yet"', { health: 'none' }, ['Ελένη Μάρκου', 'Bo Dahl']],
  ['by tag', { tag: 't1' }, ['Bo Dahl']],
])('the list %s', (_name, filters, names) => {
  // Expected names follow this order, since filtering doesn't sort. "Old" differs in both status
  // and type, so its case has to set both filters.
  const clients = [
    client('Ελένη Μάρκου'),
    client('Bo Dahl', { phone: '0171 55', check_in_day: 'Monday', tags: [{ id: 't1', name: 'VIP', color: null }] }),
    client('Lead', { status: 'lead' }),
    client('Old', { status: 'archived', client_type: 'program' }),
  ]
  const found = filterClients(listedClients(clients), { ...everything, ...filters })
  expect(found.map((one) => one.client.full_name)).toEqual(names)
})

test('without activity a client was silent for longest, and no day comes after Sunday', () => {
  const clients = listedClients([
    client('never'),
    client('today', { days_since_activity: 0, check_in_day: 'Sunday' }),
    client('never either', { check_in_day: 'Monday' }),
  ])
  // Sorting is stable: "never" and "never either" both lack a day count, compare as equal and stay
  // in the order given.
  const sorted = (key: ClientSortKey) => clients.toSorted(CLIENT_COMPARISONS[key]).map((one) => one.client.full_name)
  expect(sorted('last_contact')).toEqual(['today', 'never', 'never either'])
  expect(sorted('check_in_day')).toEqual(['never either', 'today', 'never'])
})

test('a client who is asked no check-ins has no day for them in the list', () => {
  // The same check-in day is stored both times; only the flag decides whether the list keeps it.
  const days = [true, false].map((has_check_in) => client('Bo', { check_in_day: 'Monday', has_check_in }))
  expect(listedClients(days).map((one) => one.client.check_in_day)).toEqual(['Monday', null])
})

test('an export keeps four columns and runs no formula', () => {
  const rows = [
    client('Keller, Anna', { email: 'a@b.example', check_in_day: 'Monday' }),
    client('=HYPERLINK("http://x")'),
    client('@SUM(A1)'),
    client('-Bo'),
  ]
  // A spreadsheet could run a cell that begins with =, @ or - as a formula, so such a cell gets an
  // apostrophe in front. A cell with a comma or a quote is put in quotes, its own quotes doubled.
  // Missing emails and days become empty cells, which keeps each row at four columns.
  expect(clientsCsv(rows)).toBe(
    [
      'Name,Email,Status,Check-in Day',
      '"Keller, Anna",a@b.example,active,Monday',
      `"'=HYPERLINK(""http://x"")",,active,`,
      "'@SUM(A1),,active,",
      "'-Bo,,active,",
    ].join('\n'),
  )
})
