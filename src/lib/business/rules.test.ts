/*
 * Pins down the rules that the business pages share: which day a date belongs to, how figures add
 * up, and what lists, labels and files show. The record builders at the end fill in every required
 * field, so a test names only the fields its result depends on; some tests do rely on the
 * builders' defaults. Tests about days run in several time zones by setting `TZ` for the whole
 * process, which is put back after each test. Months are counted from 0 here, so `month: 2` is
 * March.
 */
import { afterEach, describe, expect, test } from 'vitest'
import { dayOf, formatDay, momentOf, storedDay } from './dates'
import { expensesCsv, expensesFileName } from './expenses'
import {
  annualStats,
  type Books,
  formatAmount,
  formatTotal,
  inPeriod,
  largest,
  monthlyStats,
  sumsBy,
  yearsToChoose,
} from './figures'
import { filterLeads, groupReminders, NO_LEAD_FILTERS, withQuickNote } from './leads'
import { blankDaysBefore, moveAnchor, periodLabel } from './planner'
import type { DemoClientSubscription, DemoExpense, DemoLead, DemoReminder, DemoTransaction } from './records'
import { scheduleLines, subscriptionChanges, subscriptionForm, undatedPlan } from './subscriptions'
import { beginningOf, composeCaption, sourceLink } from './texts'

/**
 * Read while the module loads, before a test has set another zone.
 */
const HOME = process.env.TZ
afterEach(() => {
  process.env.TZ = HOME
})

// One zone behind UTC, one ahead of it and UTC itself, because mistakes with days go in opposite
// directions. Midnight UTC on 1 March is still 28 February in Los Angeles, and midnight in Athens
// is still the day before in UTC.
describe.each(['America/Los_Angeles', 'Europe/Athens', 'UTC'])('in %s', (zone) => {
  test('a chosen day stays that day in every list, figure and file', () => {
    // Set inside the test, since the body of `describe` runs for all zones before the first test
    // starts.
    process.env.TZ = zone
    // A day may be held in the form that `storedDay` makes or as a bare "2026-03-01"; both have to
    // give the same results.
    for (const date of [storedDay('2026-03-01'), '2026-03-01']) {
      expect(formatDay(date)).toBe('Mar 1, 2026')
      expect(dayOf(date)).toBe('2026-03-01')
      expect(inPeriod([{ date }], { year: 2026, month: 2 })).toHaveLength(1)
      expect(expensesCsv([expense({ date })])).toContain('\n2026-03-01,')
    }
    // A moment is no chosen day, and belongs to the day it was here.
    const lateHere = new Date(2026, 2, 31, 23, 30).toISOString()
    // In Los Angeles this moment is already 1 April in UTC, so a month taken from the ISO text
    // would be wrong.
    expect(inPeriod([{ date: lateHere }], { year: 2026, month: 2 })).toHaveLength(1)
  })

  test('reminders are grouped by the day here', () => {
    process.env.TZ = zone
    // The middle of the afternoon, so that today has reminders both before and after `now`.
    const now = new Date(2026, 2, 10, 15)
    const at = (...time: [number, number, number]) => new Date(2026, 2, ...time).toISOString()
    // The edges of the day matter most: 23:59 on the 9th is overdue, while 00:00 on the 10th is
    // still today's although it has passed by 15:00. The date in April shows that `thisWeek` has
    // no upper end.
    const due = {
      overdue: [at(9, 23, 59), '2026-03-09'],
      todayReminders: [at(10, 0, 0), at(10, 23, 59), '2026-03-10', storedDay('2026-03-10')],
      thisWeek: ['2026-03-11', '2026-04-20'],
    }
    const reminders = Object.values(due)
      .flat()
      .map((dueDate) => reminder({ dueDate }))
    // The added reminder has an overdue date but is completed. The exact comparison of the overdue
    // group below fails if it lands there as well.
    const groups = groupReminders([...reminders, reminder({ dueDate: '2026-03-09', completed: true })], now)
    for (const [group, dates] of Object.entries(due)) {
      // Compares the order too: a group keeps its reminders in the order they came in.
      expect(groups[group as keyof typeof due].map(({ dueDate }) => dueDate)).toEqual(dates)
    }
    expect(groups.completed).toHaveLength(1)
  })
})

test('the pipeline narrows by status, text and what is due by now', () => {
  const leads = [
    lead({ id: 'a', name: 'Ελένη Παπαδάκη', phone: '+1 555-1000', status: 'Won' }),
    lead({ id: 'b', name: 'Bo Finch', email: 'BO@example.com' }),
  ]
  // Lead a has one reminder still to come and one that is done, so neither makes it overdue. Lead
  // b's bare day counts from its midnight, which has passed by 09:00.
  const reminders = [
    reminder({ leadId: 'a', dueDate: '2026-03-11' }),
    reminder({ leadId: 'a', dueDate: '2026-03-01', completed: true }),
    reminder({ leadId: 'b', dueDate: '2026-03-10' }),
  ]
  const shown = (filters: object) =>
    filterLeads(leads, reminders, { ...NO_LEAD_FILTERS, ...filters }, new Date(2026, 2, 10, 9)).map(({ id }) => id)
  expect(shown({})).toEqual(['a', 'b'])
  expect(shown({ status: 'Won' })).toEqual(['a'])
  // The search ignores case and, in the next line, Greek accents; it also looks in the e-mail and
  // the phone number.
  expect(shown({ search: 'bo@' })).toEqual(['b'])
  expect(shown({ search: 'παπαδακη' })).toEqual(['a'])
  expect(shown({ search: '555' })).toEqual(['a'])
  expect(shown({ overdueOnly: true })).toEqual(['b'])
})

test('quick notes follow each other with an empty line between them', () => {
  // Starting from empty notes shows that the first entry gets no empty lines before it.
  const first = withQuickNote('', 'Called', new Date(2026, 2, 5, 9, 7))
  expect(withQuickNote(first, 'Wrote', new Date(2026, 2, 6, 14, 30))).toBe(
    '[Mar 5, 09:07] Called\n\n[Mar 6, 14:30] Wrote',
  )
})

describe('figures', () => {
  // The payments lie on the first and last day of March and on the first of April, to catch a
  // month that is cut a day too early or late. The pending 999 must not count as revenue, and the
  // product 'gone' doesn't exist.
  const books: Books = {
    transactions: [
      payment({ date: '2026-03-31', amount: 600 }),
      payment({ date: '2026-03-01', amount: 400 }),
      payment({ date: '2026-04-01', amount: 50 }),
      payment({ date: '2026-03-05', amount: 999, status: 'Pending' }),
    ],
    expenses: [expense({ date: '2026-03-31', amount: 1100 }), expense({ date: '2025-12-31', amount: 5 })],
    subscriptions: [
      subscription({ status: 'Active', createdAt: '2026-03-02' }),
      subscription({ status: 'Active', createdAt: '2026-01-02' }),
      subscription({ status: 'Active', createdAt: '2025-01-02' }),
      subscription({ status: 'Cancelled', createdAt: '2025-01-02' }),
      subscription({ status: 'Past due', createdAt: '2025-01-02', productId: 'vip' }),
      subscription({ status: 'Past due', createdAt: '2025-01-02', productId: 'gone' }),
    ],
    products: [
      { id: 'vip', name: 'VIP', type: 'subscription', price: 499, description: '', active: true, createdAt: '' },
    ],
  }

  test('a month has its payments and expenses, and the clients as they are now', () => {
    // Revenue is 600 + 400, and `arpu` is 1000 / 3 rounded to 333. The client figures follow the
    // present status: the cancelled client of 2025 counts as churned in this month too. Of the two
    // past due, only 'vip' has a price to add.
    expect(monthlyStats(books, { year: 2026, month: 2 })).toEqual({
      revenue: 1000,
      expenses: 1100,
      net: -100,
      activeClients: 3,
      newClients: 1,
      churnedClients: 1,
      arpu: 333,
      pastDueAmount: 499,
    })
  })

  test('a year is the sum of its months, with its own new clients', () => {
    const year = annualStats(books, 2026)
    // Payments add up to 1000 + 50, and the expense of December 2025 stays out. New clients are
    // those of January and March. Churned clients and the past due amount describe the present, so
    // they aren't added up twelve times.
    expect(year).toMatchObject({ revenue: 1050, expenses: 1100, newClients: 2, churnedClients: 1, pastDueAmount: 499 })
    expect(year.monthlyData.map(({ net }) => net)).toEqual([0, 0, -100, 50, 0, 0, 0, 0, 0, 0, 0, 0])
  })

  test('equal sums keep the order in which their names first occur', () => {
    // Names that look like whole numbers are the hard case: as keys of a plain object, '3' would
    // come before '12' whatever the order of the payments.
    const sums = sumsBy(
      [payment({ clientName: '12', amount: 5 }), payment({ clientName: '3', amount: 5 })],
      (one) => one.clientName,
    )
    expect(largest(sums, 5).map(({ name }) => name)).toEqual(['12', '3'])
  })

  test('cents add up exactly', () => {
    // In floating point 0.1 + 0.2 is 0.30000000000000004, which would show up both in the sum and
    // in the net.
    const cents = [payment({ amount: 0.1 }), payment({ amount: 0.2 })]
    expect(sumsBy(cents, () => 'Bo')).toEqual([{ name: 'Bo', sum: 0.3 }])
    // The payments pass through `expense`, which takes over their date and amount, so 0.3 comes in
    // and 0.1 + 0.2 goes out.
    const even = { ...books, transactions: [payment({ amount: 0.3 })], expenses: cents.map(expense) }
    expect(monthlyStats(even, { year: 2026, month: 2 }).net).toBe(0)
  })

  test('a refund has its minus before the dollars, alone and in a total', () => {
    // Only the total separates its thousands; both leave the single decimal as it is.
    expect([formatAmount(-1234.5), formatTotal(-1234.5)]).toEqual(['-$1234.5', '-$1,234.5'])
  })

  test('every year since the first can be chosen, and those with records', () => {
    // 2024 to 2026 are offered without any records, 2022 because of its record, and 2023 is left
    // out for want of one. In the next line the last argument, 2030, is offered although nothing
    // is dated then.
    expect(yearsToChoose([{ date: '2022-05-01' }], 2026, 2026)).toEqual([2022, 2024, 2025, 2026])
    expect(yearsToChoose([], 2026, 2030)).toEqual([2024, 2025, 2026, 2030])
  })
})

describe('a subscription in its sheet', () => {
  // Has a pause between dates, a cancellation at the end of the period and a billing time down to
  // the millisecond, so that whatever the form fails to carry through shows up.
  const planned = subscription({
    nextBillingDate: '2026-03-05T14:07:09.123Z',
    pauseStartDate: storedDay('2026-04-01'),
    pauseEndDate: storedDay('2026-04-10'),
    cancelAtPeriodEnd: true,
  })

  test('a changed note leaves its plan and the time of its next billing alone', () => {
    // The form holds the next billing as a day only. As long as that day isn't changed, the stored
    // moment has to survive with its 14:07:09.123.
    const changed = {
      ...planned,
      ...subscriptionChanges({ ...subscriptionForm(planned), notes: 'Prefers cash' }, planned),
    }
    expect(changed).toEqual({ ...planned, notes: 'Prefers cash' })
    expect(scheduleLines(changed).map(({ text }) => text)).toEqual(['Pause: Apr 1 - Apr 10', 'Cancel at period end'])
  })

  // Each row has the fields changed in the form and the part of the changes they must lead to. The
  // undefined values count: changes are spread over the subscription, so an old date disappears
  // only if its key is there. A pause without its end drops both dates, cancelling now wins over
  // pausing now, and an emptied billing day keeps the old moment.
  test.each([
    [
      { pause: 'between-dates', pauseEnd: '' },
      { pauseStartDate: undefined, pauseEndDate: undefined },
    ],
    [
      { pause: 'on-date', pauseDate: '2026-05-02' },
      { scheduledPauseDate: storedDay('2026-05-02'), pauseStartDate: undefined },
    ],
    [
      { pause: 'now', cancel: 'now' },
      { status: 'Cancelled', cancelAtPeriodEnd: false },
    ],
    [{ nextBilling: '' }, { nextBillingDate: planned.nextBillingDate }],
    [{ nextBilling: '2026-06-01' }, { nextBillingDate: storedDay('2026-06-01') }],
  ] as const)('%o', (fields, expected) => {
    expect(subscriptionChanges({ ...subscriptionForm(planned), ...fields }, planned)).toMatchObject(expected)
  })

  test('a plan without its dates is noticed', () => {
    // The plan as it stands has its dates. Switching to 'on-date' asks for a date of its own,
    // which the dates of the former pause don't replace.
    const undated = (fields: object) => undatedPlan({ ...subscriptionForm(planned), ...fields })
    expect(undated({})).toBeUndefined()
    expect(undated({ pauseEnd: '' })).toBe('pause')
    expect(undated({ pause: 'on-date' })).toBe('pause')
    expect(undated({ cancel: 'on-date' })).toBe('cancellation')
    expect(undated({ cancel: 'on-date', cancelDate: '2026-05-02' })).toBeUndefined()
  })
})

test('expenses for a spreadsheet: notes in quotes, formulas harmless, amounts as numbers', () => {
  // Covers a comma, quotes inside a note, and texts beginning with =, + or @, which a spreadsheet
  // would take for formulas.
  const csv = expensesCsv([
    expense({ date: '2026-03-02', category: 'Rent, etc', amount: -12.5, note: 'A "big" one, paid' }),
    expense({
      date: '2026-03-01',
      category: '=1+1',
      note: '+cmd',
      isRecurring: true,
      recurringFrequency: 'weekly',
      invoiceFileName: '@a.pdf',
    }),
    expense({ date: '2026-03-01', note: '' }),
  ])
  // Inner quotes are doubled, and a leading apostrophe turns a formula into text. The amount -12.5
  // gets none, although it begins with a minus, so that it can still be added up. Notes stand in
  // quotes even when empty.
  expect(csv.split('\n')).toEqual([
    'Date,Category,Amount,Note,Recurring,Invoice',
    '2026-03-02,"Rent, etc",-12.5,"A ""big"" one, paid",No,',
    `2026-03-01,'=1+1,10,"'+cmd",weekly,'@a.pdf`,
    '2026-03-01,Ads,10,"",No,',
  ])
  expect(expensesFileName({ year: 2026, month: 2 })).toBe('expenses-2026-03.csv')
  expect(expensesFileName({ year: 2026 })).toBe('expenses-2026.csv')
})

test('the planner names and moves its periods', () => {
  // A Thursday, whose week begins on Monday 29 December 2025; the label shows only the year of its
  // last day.
  const newYear = new Date(2026, 0, 1)
  expect(periodLabel('week', newYear, false)).toBe('Dec 29 - Jan 4, 2026')
  expect(periodLabel('week', newYear, true)).toBe('Dec 29 - Jan 4')
  // 9 March 2025 is a Sunday, and so the end of the week that began on the 3rd, not the start of
  // the next.
  expect(periodLabel('week', new Date(2025, 2, 9), true)).toBe('Mar 3 - 9')
  expect(periodLabel('month', newYear, true)).toBe('Jan 2026')
  // 31 January moves to 28 February, and from there to 28 March: the step starts from the date it
  // is given, and the 31st is not remembered.
  const february = moveAnchor('month', new Date(2026, 0, 31), 1)
  expect([february, moveAnchor('month', february, 1)].map((date) => date.getDate())).toEqual([28, 28])
  // 1 June 2026 is a Monday, 1 November a Sunday.
  expect([blankDaysBefore(new Date(2026, 5, 9)), blankDaysBefore(new Date(2026, 10, 9))]).toEqual([0, 6])
})

test('a caption has an empty line between its parts, also after a missing hook', () => {
  // A missing body leaves no gap in the middle, but a missing hook still leaves its empty line at
  // the start, provided that another part follows.
  expect(composeCaption({ hook: 'Hook', body: '', callToAction: 'Save this' })).toBe('Hook\n\nSave this')
  expect(composeCaption({ hook: '', body: 'Body', callToAction: '' })).toBe('\n\nBody')
  expect(composeCaption({ hook: '', body: '', callToAction: '' })).toBe('')
})

test('a title made of a long hook does not end in half an emoji', () => {
  // "Lift " takes five units of the string and the emoji two. A limit of 6 would cut the emoji in
  // half, so it is dropped; a limit of 7 holds it whole.
  expect(beginningOf('Lift 💪 more', 6)).toBe('Lift ')
  expect(beginningOf('Lift 💪 more', 7)).toBe('Lift 💪')
})

test.each([
  ['https://example.com/a', 'https://example.com/a'],
  ['javascript:alert(1)', null],
  [' JAVASCRIPT:alert(1)//https://example.com', null],
  ['/clients', null],
  ['example.com', null],
])('the source "%s" leads to %s', (source, link) => expect(sourceLink(source)).toBe(link))

test('a stored moment is read as it is', () => {
  expect(momentOf('2026-03-05T14:07:09.123Z').toISOString()).toBe('2026-03-05T14:07:09.123Z')
})

/**
 * In this and the following builders `fields` is spread last, so that a test's values win over the
 * defaults.
 */
function lead(fields: Partial<DemoLead>): DemoLead {
  return {
    id: '',
    name: '',
    email: '',
    phone: '',
    source: '',
    status: 'New',
    notes: '',
    nextStep: '',
    createdAt: '',
    updatedAt: '',
    ...fields,
  }
}

/**
 * Open unless a test says otherwise, which the overdue and grouping tests rely on.
 */
function reminder(fields: Partial<DemoReminder>): DemoReminder {
  return {
    id: '',
    leadId: '',
    dueDate: '',
    channel: 'Call',
    template: 'Checking in',
    completed: false,
    createdAt: '',
    ...fields,
  }
}

/**
 * The category 'Ads' and the amount 10 appear in the expected lines of the spreadsheet test, so
 * changing them here changes that test as well.
 */
function expense(fields: Partial<DemoExpense>): DemoExpense {
  return { id: '', date: '2026-03-01', category: 'Ads', amount: 10, note: 'Note', createdAt: '', ...fields }
}

/**
 * Successful and dated in March 2026, so a payment given only an amount counts in that month's
 * figures.
 */
function payment(fields: Partial<DemoTransaction>): DemoTransaction {
  return {
    id: '',
    date: '2026-03-01',
    clientName: '',
    amount: 1,
    method: 'Card',
    type: 'One-off',
    status: 'Success',
    note: '',
    createdAt: '',
    ...fields,
  }
}

function subscription(fields: Partial<DemoClientSubscription>): DemoClientSubscription {
  return {
    id: '',
    clientName: '',
    clientEmail: '',
    productId: '',
    billingType: 'Manual',
    status: 'Active',
    nextBillingDate: '2026-03-05',
    lastPaymentStatus: 'Success',
    notes: '',
    createdAt: '2026-01-01',
    ...fields,
  }
}
