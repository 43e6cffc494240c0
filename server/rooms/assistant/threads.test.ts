/*
 * Talks to the assistant through its routes and looks at replies, at the cards it prepares and at
 * what applying them stores. Each test builds its own practice with `office`, opens a thread and
 * sends messages with `ask`, which reads the cards back from the stored thread. Asking must change
 * neither plan nor goal; `apply` does that. Except in the test that calls `withAi`, the answers
 * come without a provider. Rows go straight into the store where a past date or a client as the
 * writer is needed.
 */
import { expect, test } from 'vitest'
import type { AssistantAction, AssistantMessage } from '@/lib/assistant/records'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { type Person, practice } from '../../testing'
import { withAi } from '../../testing/ai'
import { directConversation } from '../chat/deliver'
import { chatMessages } from '../chat/records'
import { clientNutritionPlans } from '../client-nutrition'
import { formSubmissions } from '../forms/records'
import { type FoodLogRow, foodLogs } from '../nutrition-center'

/**
 * The four figures are for the whole quantity and not for one gram: oats of 60 g with 228 kcal
 * have 3.8 kcal a gram.
 */
const food = (id: string, foodName: string, quantity: number, [calories, protein, carbs, fats]: number[]) => ({
  id,
  foodId: id,
  foodName,
  quantity,
  unitId: 'g',
  unitLabel: 'g',
  calories,
  protein,
  carbs,
  fats,
  fiber: 0,
  alternatives: [],
})
/**
 * The id of a meal is its name, and it has a single option, so tests can reach an ingredient
 * through `options[0]`.
 */
const meal = (name: string, ...ingredients: object[]) => ({
  id: name,
  name,
  options: [{ id: 'a', label: 'A', ingredients }],
})

/**
 * Anna's plan has a normal day and a refeed day. The normal one adds up to 228 + 100 + 195 + 114 =
 * 637 kcal, with 23 g of protein, 106 g of carbs and 11 g of fat; the tests below count from these
 * figures. Rolled Oats stand in two of its meals, so that a message has to say which one it means.
 */
async function office() {
  const people = practice()
  const { owner, orgId, anna } = people
  const alternatives = [food('muesli', 'Muesli', 50, [190, 5, 33, 4])]
  const oats = { ...food('oats', 'Rolled Oats', 60, [228, 8, 36, 4]), alternatives }
  const day = {
    id: 'd1',
    name: 'Day 1',
    meals: [
      meal('Breakfast', oats, food('milk', 'Milk', 200, [100, 7, 10, 4])),
      meal('Dinner', food('rice', 'Rice', 150, [195, 4, 42, 1]), food('oats2', 'Rolled Oats', 30, [114, 4, 18, 2])),
    ],
  }
  // The strategy sets this day apart: its oats have the same name and quantity as those of the
  // normal breakfast, and must stay untouched when those change.
  const refeed = {
    ...day,
    id: 'd2',
    strategyId: 's1',
    meals: [meal('Breakfast', food('oats3', 'Rolled Oats', 60, [228, 8, 36, 4]))],
  }
  const plan = (
    await owner.post(`/clients/${anna.id}/nutrition-plans`, {
      org_id: orgId,
      name: 'Lean week',
      plan_type: 'structured',
      content_json: { days: [day, refeed] },
    })
  ).data

  // Without a client the thread is about the whole roster.
  const startThread = async (who: Person = owner, client_id?: string) =>
    (await who.post('/ai/assistant/threads', client_id ? { client_id } : {})).data.id as string
  // Takes the cards from the last message of the stored thread, so they are what a coach would
  // find on opening it again. Every message is expected to get an answer with status 200, a
  // refusal included.
  const ask = async (threadId: string, message: string, who: Person = owner) => {
    const { data, status } = await who.post(`/ai/assistant/threads/${threadId}/send`, { message })
    expect(status).toBe(200)
    const { messages } = (await who.get(`/ai/assistant/threads/${threadId}`)).data
    return { ...data, actions: (messages as AssistantMessage[]).at(-1)!.actions! }
  }
  // Hands back the whole response unchecked, because some tests expect the card to fail.
  const apply = ({ id }: AssistantAction, who: Person = owner) => who.post(`/ai/assistant/actions/${id}/apply`)
  return { ...people, plan, startThread, ask, apply }
}

test('a task becomes cards, each from where the last one leaves off; a card that has gone stale changes nothing', async () => {
  const { owner, anna, plan, store, startThread, ask, apply } = await office()
  // Far from the plan's own figures, so that a goal worked out from the plan cannot be mistaken
  // for the old one. The tolerance of 7 has to survive the change.
  const set = { level: 'full_macros', mode: 'grams', protein: 20, carbs: 100, fats: 10, fiber: null, tolerance_pct: 7 }
  await owner.post(`/clients/${anna.id}/nutrition-goal`, set)
  const thread = await startThread(owner, anna.id)

  const { actions } = await ask(thread, 'raise the breakfast oats by 30 g and update the nutrition goal')
  // 30 g more of 60 g adds half of 228, so 114 kcal, and 637 becomes 751. The alternative grows by
  // the same half, from 50 to 75 g. The second card already counts with the first: protein goes
  // from 23 to 27, carbs from 106 to 124 and fat from 11 to 13.
  expect(actions).toMatchObject([
    {
      kind: 'plan_quantities',
      preview: {
        client: 'Anna Berg',
        lines: [
          {
            where: 'Breakfast',
            food: 'Rolled Oats',
            from: 60,
            to: 90,
            kcal_change: 114,
            instead: [{ food: 'Muesli', from: 50, to: 75, unit: 'g' }],
          },
        ],
        before: { calories: 637 },
        after: { calories: 751 },
      },
    },
    { kind: 'nutrition_goal', preview: { before: { protein: 20 }, after: { protein: 27, carbs: 124, fats: 13 } } },
  ])
  const [planCard, goalCard] = actions
  // Prepared while the plan still holds 60 g, and kept until the other card has changed that.
  const other = (await ask(thread, 'set the breakfast oats to 50 g')).actions[0]
  // A function, as each look has to read the row anew.
  const stored = () => store.must(clientNutritionPlans, plan.id)
  // Three cards are waiting by now, and the plan is still as it was.
  expect(stored().content_json.days![0]!.meals[0]!.options[0]!.ingredients[0]!.quantity).toBe(60)

  expect((await apply(planCard)).body).toMatchObject({ success: true })
  expect((await apply(goalCard)).body).toMatchObject({ success: true })
  expect(stored()).toMatchObject({ calories: 751 })
  const [normal, refeed] = stored().content_json.days!
  expect(normal!.meals[0]!.options[0]!.ingredients[0]).toMatchObject({
    quantity: 90,
    calories: 342,
    alternatives: [{ quantity: 75, calories: 285 }],
  })
  // The refeed day keeps its 60 g.
  expect(refeed!.meals[0]!.options[0]!.ingredients[0]!.quantity).toBe(60)
  // One change to the plan has been applied, so there is one snapshot; the goal adds none.
  expect((await owner.get(`/client-nutrition-plans/${plan.id}/snapshots`)).data).toHaveLength(1)
  const { current } = (await owner.get(`/clients/${anna.id}/nutrition-goal`)).data
  // The calories of the goal follow from its macros, 27 × 4 + 124 × 4 + 13 × 9 = 721, and not from
  // the 751 that the plan counts.
  expect(current).toMatchObject({ level: 'full_macros', values: { protein: 27, calories: 721 }, tolerance_pct: 7 })

  // It was worked out from 60 g.
  const before = JSON.stringify(stored())
  // The failure is told in the body, with the card marked as failed.
  expect((await apply(other)).body).toMatchObject({ success: false, data: { status: 'failed' } })
  expect(JSON.stringify(stored())).toBe(before)
  // A card that has been applied cannot be applied again, or the oats would be raised twice.
  expect((await apply(planCard)).status).toBe(409)
})

test('a goal with a digit too many is asked about, not prepared', async () => {
  const { owner, anna, startThread, ask } = await office()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', mode: 'grams', calories: 2000 })
  const answer = await ask(await startThread(owner, anna.id), 'set calories to 22000')
  // Searches the whole answer as text, wherever in it the question stands.
  expect([answer.actions, JSON.stringify(answer)]).toEqual([[], expect.stringContaining('22,000 kcal a day is more')])
})

test('the card of a goal names the day on which a scheduled one takes its place, and the refeeds that go on', async () => {
  const { owner, anna, startThread, ask } = await office()
  const goal = { level: 'calories', mode: 'grams' }
  // Counted from today where Anna lives, since the goal changes on her date and not on the
  // server's.
  const until = shiftIsoDate(clientLocalDate(anna.timezone), 5)
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { ...goal, calories: 2000 })
  // Scheduled for later, so today's goal, and with it `before`, is still 2,000.
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { ...goal, calories: 2200, effective_date: until })
  const { actions } = await ask(await startThread(owner, anna.id), 'set calories to 1,800')
  expect(actions).toMatchObject([{ preview: { before: { calories: 2000 }, after: { calories: 1800 }, until } }])

  // A refeed has calories of its own for its day, which a new goal does not replace; the card has
  // to say so.
  const refeed = { client_id: anna.id, strategy_type: 'refeed', name: 'Refeed', calories: 2600 }
  const { id } = (await owner.post('/diet-strategies', refeed)).data
  const rows = [{ scheduled_date: until, is_recurring: false }]
  await owner.put(`/diet-strategies/${id}/schedule`, { rows })
  const again = await ask(await startThread(owner, anna.id), 'set calories to 1,900')
  expect(again.actions).toMatchObject([
    { preview: { going_on: [expect.stringContaining('2,600 kcal in place of the goal')] } },
  ])
})

test('a change for some days only is not prepared for all', async () => {
  const { owner, anna, startThread, ask } = await office()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', mode: 'grams', calories: 2000 })
  const thread = await startThread(owner, anna.id)
  // Spans, single days, repetitions and exceptions, in English and Greek: 11 in all, each tried on
  // the goal and on the plan.
  const times = ['from Monday', 'on rest days', 'tomorrow', 'for two weeks', 'every week', 'on day 2', 'for a day']
  for (const when of [...times, 'except on Sundays', 'until Easter', 'when she is back', 'τα Σάββατα']) {
    for (const change of ['set calories to 1,800', 'set the oats to 50 g']) {
      const { actions, reply } = await ask(thread, `${change} ${when}`)
      expect([actions, reply], `${change} ${when}`).toEqual([[], expect.stringContaining('nothing is prepared')])
    }
  }
  // The same thread and the same kind of change without a time get their card, so it was the time
  // that held the others back.
  expect((await ask(thread, 'set calories to 2050')).actions).toHaveLength(1)
  // A note is text to keep, and may speak of days.
  expect((await ask(thread, 'Note: on holiday from Monday')).actions).toHaveLength(1)
})

test('a change is prepared when all of it is understood, and is then what was asked for', async () => {
  const { owner, anna, startThread, ask } = await office()
  // Comes to 100 × 4 + 200 × 4 + 50 × 9 = 1,650 kcal, from which "by 200" is counted below.
  const goal = { level: 'full_macros', mode: 'grams', protein: 100, carbs: 200, fats: 50 }
  await owner.post(`/clients/${anna.id}/nutrition-goal`, goal)
  const thread = await startThread(owner, anna.id)
  const unclear = 'so nothing is prepared'
  // The inner list shares one reply: rates, ranges, other people, foreign units and second
  // requests that are left over. "Raise … to" and "set … by" are refused as well, since verb and
  // preposition do not agree. The last three are understood but cannot be done, and each gets its
  // own reason: 150 g less of 150 g of rice leaves 0.
  for (const [change, reply] of [
    ...[
      'set protein goal to 2 g per kg',
      'set calories to 500 a meal',
      'set calories to 1800 for Boris',
      "set Boris's calories to 1800",
      'set protein to 30%',
      'set calories to 1800 or 1900',
      'set calories to 1800-1900',
      'set calories to -200',
      'set protein to 1.8',
      'set calories to 2,2',
      'set protein to 150 ml',
      'raise calories to 2,200',
      'set calories by 200',
      'lower the rice and calories by 10 g',
      'set calories to 2,200 and tell her why',
      'set calories to 2,200 and update the nutrition goal',
      'set the rice, milk to 250 g',
      'set the rice cakes to 100 g',
      'set the lunch oats to 40 g',
      "Boris's knee hurts, set calories to 1800",
    ].map((change) => [change, unclear] as const),
    ['raise the oats by 30 g', 'in Breakfast and Dinner. Please name the meal'],
    ['set the dinner oats to 2', 'The plan counts Rolled Oats in “g”'],
    ['lower the rice by 150 g', 'must be more than 0'],
  ] as const) {
    // No cards and the right reason are checked together, as a reply alone could still come with a
    // card.
    const answer = await ask(thread, change)
    expect([answer.actions, answer.reply], change).toEqual([[], expect.stringContaining(reply)])
  }
  // The counterparts that do work. The point in 2.200 separates thousands, while the one in 12.5
  // is a decimal. A bare 40 is taken for grams of oats, although a bare 2 above was asked about.
  for (const [change, preview] of [
    ['Set her calories to 2.200 kcal.', { after: { calories: 2200 } }],
    ['lower calories by 200', { after: { calories: 1450 } }],
    ['raise protein by 20 g', { after: { protein: 120, carbs: 200, fats: 50 } }],
    ['lower the rice by 100 g', { lines: [{ from: 150, to: 50 }] }],
    ['raise the rice by 12.5 g', { lines: [{ from: 150, to: 162.5 }] }],
    ['set the dinner oats to 40', { lines: [{ where: 'Dinner', from: 30, to: 40 }] }],
  ] as const) {
    expect((await ask(thread, change)).actions, change).toMatchObject([{ preview }])
  }
})

test('a food is found by its own name among others that hold it, and counted in its own unit', async () => {
  const { owner, orgId, anna, plan, startThread, ask } = await office()
  // The unit's readable name stands in the food library alone; the plan below knows it as
  // "unit-2", and replies have to say "large egg".
  const serving_units_json = [{ unitId: 'unit-2', displayName: 'large egg', gramsPerUnit: 60 }]
  const egg = { org_id: orgId, name: 'Eggs', category: 'protein', nutrients_per_gram_json: { caloriesPerG: 1.5 } }
  const { id } = (await owner.post('/food-library', { ...egg, serving_units_json })).data
  // Carries the id of the library's food, which ties the two together. Two eggs of 60 g at 1.5
  // kcal a gram make the 180 kcal.
  const eggs = { ...food(id, 'Eggs', 2, [180, 14, 1, 12]), unitId: 'unit-2', unitLabel: 'unit-2' }
  const salad = food('salad', 'Salad with eggs', 200, [180, 14, 1, 12])
  // Chosen to share words: three names hold "rice", one of them also "milk", and one has a comma
  // that must not be read as a list.
  const others = [
    'Skyr with honey',
    'Rye bread',
    'Peanut butter',
    'Rice milk',
    'Brown rice',
    'White rice',
    'Chicken breast, grilled',
  ].map((name) => food(name, name, 150, [200, 10, 10, 10]))
  const content_json = { days: [{ id: 'd', name: 'Day 1', meals: [meal('Breakfast', eggs, salad, ...others)] }] }
  await owner.patch(`/client-nutrition-plans/${plan.id}`, { content_json })

  const thread = await startThread(owner, anna.id)
  // The only one that has the word is meant, and the card names it.
  for (const [said, foodName] of [
    ['salad', 'Salad with eggs'],
    ['bread', 'Rye bread'],
    ['chicken', 'Chicken breast, grilled'],
  ]) {
    expect((await ask(thread, `set the ${said} to 90 g`)).actions, said).toMatchObject([
      { preview: { lines: [{ food: foodName, from: expect.any(Number), to: 90 }] } },
    ])
  }
  // Several foods have the word, so the reply asks for the name instead of picking one.
  expect((await ask(thread, 'set the rice to 90 g')).reply).toMatch(/^The plan has .*Please ask again with the name/)
  const grilled = (await ask(thread, 'set the chicken breast, grilled to 200 g')).actions
  expect(grilled).toMatchObject([{ preview: { lines: [{ from: 150, to: 200 }] } }])
  // None of these names one food of the plan: two foods at once, a word that the plan's chicken
  // does not have, and honey that is there only as part of a skyr.
  for (const message of [
    'set the rice and milk to 90 g',
    'set the raw chicken breast to 90 g',
    'raise the honey by 5 g',
  ])
    expect((await ask(thread, message)).actions, message).toEqual([])
  // "Salad with eggs" has the word too, but Eggs is the food's whole name and wins, in the
  // singular as well. Without a unit, 3 means three eggs.
  for (const message of ['set the eggs to 3', 'set the egg to 3']) {
    expect((await ask(thread, message)).actions[0].preview.lines).toMatchObject([{ to: 3, unit: 'large egg' }])
  }
  // Grams are not converted, though the library knows the weight of an egg: the coach is asked for
  // a number of eggs.
  expect((await ask(thread, 'set the eggs to 150 g')).reply).toBe(
    'The plan counts Eggs in “large egg”. How many do you mean?',
  )
})

test('a goal of calories alone tracks no protein, and the goal follows the plan as it will be', async () => {
  const { owner, anna, startThread, ask } = await office()
  const thread = await startThread(owner, anna.id)
  // Set apart from the plan's 637, so that the two ways of counting differ: following the plan
  // gives 572, while taking 65 off the goal would give 535.
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', mode: 'grams', calories: 600 })
  expect((await ask(thread, 'set protein to 150 g')).reply).toContain('does not track protein')
  // 637 kcal, and 65 less.
  expect((await ask(thread, 'lower the rice by 50 g and update the nutrition goal')).actions).toMatchObject([
    { kind: 'plan_quantities', preview: { lines: [{ to: 100 }], after: { calories: 572 } } },
    { kind: 'nutrition_goal', preview: { before: { calories: 600 }, after: { calories: 572 } } },
  ])
})

test('without a provider nothing is guessed, and names are asked back', async () => {
  const { owner, restricted, orgId, anna, boris, startThread, ask } = await office()
  // One thread about everybody and one about Anna: names are looked up in the first, while the
  // second already has its client.
  const [roster, annas] = [await startThread(), await startThread(owner, anna.id)]
  const reply = async (message: string, thread = roster) => (await ask(thread, message)).reply
  // The reply names what works without a provider. The `s` flag lets the pattern run across its
  // line breaks.
  for (const message of ['Tell me a joke', "Anna's knee hurts", 'Is Anna in pain?'])
    expect(await reply(message), message).toMatch(/Without an AI provider .*“Brief of …”.*“note: …”/s)
  // A change, a note and a search need a client, and naming one in a roster thread is not enough.
  for (const message of ['raise the oats by 10 g', 'Note: trains with Anna', 'What did we say about Anna?'])
    expect(await reply(message), message).toContain('one client at a time')
  expect(await reply('Brief of Zelda')).toContain('called “Zelda”')
  // Added after the first checks, when there was only one Anna. The names come in two scripts,
  // some with a near double such as Μαρία and Μάριος.
  const names = ['Anna Lind', 'Eleni Markou', 'Νίκος Παππάς', 'Μαρία Παππά', 'Μάριος Δήμου', 'Will Young', 'Leon Fox']
  for (const full_name of names) await owner.post('/clients', { org_id: orgId, full_name })
  // A first name that two clients share is answered with both full names.
  expect(await reply('Brief of Anna')).toContain('Do you mean Anna Berg or Anna Lind?')
  expect(await reply('Brief of Anna and Boris')).toContain('None of your clients')
  // Leon Fox begins with "Leo", but half a name is not completed to somebody else's.
  expect(await reply('Brief of Leo')).toContain('None of your clients')
  // Greek names change their ending after "της" and "του", and either script may be used for a
  // client written in the other. A full name settles which Anna is meant, and Will is a name here
  // although it is an English word.
  for (const [message, name] of [
    ['Brief της Anna Lind', 'Anna'],
    ['Brief της Ελένης', 'Eleni'],
    ['Brief του Νίκου', 'Νίκος'],
    ['Brief of Niko', 'Νίκος'],
    ['Brief της Μαρίας', 'Μαρία'],
    ['Brief του Μάριου', 'Μάριος'],
    ['Brief of Will', 'Will'],
  ])
    expect(await reply(message!), message).toMatch(new RegExp(`^${name}:`))
  // "Anna" is the Anna of the conversation, and a note may speak of anybody.
  expect(await reply('Brief of Anna', annas)).toMatch(/^Anna:/)
  expect(await reply('Brief of Boris', annas)).toMatch(/^Boris:/)
  // The card belongs to the client of the thread, not to the person the note mentions.
  expect((await ask(annas, 'Note: trains with Boris')).actions).toMatchObject([{ client_id: anna.id }])
  // Of other clients a restricted member learns not even the name.
  const theirs = await startThread(restricted)
  // The same words as for a name that does not exist, so the reply does not give away that there
  // is such a client.
  expect((await ask(theirs, `Brief of ${boris.full_name}`, restricted)).reply).toContain('None of your clients')
})

test('a deleted client takes along what was told of them, also in conversations about others', async () => {
  const { owner, anna, boris, startThread, ask } = await office()
  // A thread about everybody and one about Anna, and both get to hear of Boris.
  for (const about of [undefined, anna.id]) {
    const thread = await startThread(owner, about)
    // Boris comes first, so what opens each thread is about him and has to go with him.
    for (const message of ['Brief of Boris', 'Brief of Anna']) await ask(thread, message)
  }
  await owner.delete(`/clients/${boris.id}`)
  // Threads about a client are listed apart from the others, so it takes two requests to have
  // both.
  const left = (await owner.get('/ai/assistant/threads')).data.concat(
    (await owner.get(`/ai/assistant/threads?client_id=${anna.id}`)).data,
  )
  expect(left).toMatchObject([{ title: null }, { title: null }])
  for (const { id } of left) {
    const { messages } = (await owner.get(`/ai/assistant/threads/${id}`)).data
    // Question and answer about Boris are both gone, and the pair about Anna remains in its order.
    expect(messages).toMatchObject([{ content: 'Brief of Anna' }, { content: expect.stringMatching(/^Anna:/) }])
  }
})

test('whoever may not see check-ins hears that, and not that there are none', async () => {
  const { server, orgId, anna, startThread, ask } = await office()
  // A coach in all else, so that the missing permission alone makes the difference.
  const blind = server.member('Bo', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  const thread = await startThread(blind, anna.id)
  // Summary, brief, history, search and roster question: check-ins play a part in all five.
  const questions = [
    'Summary of the last month',
    'Brief of Anna Berg',
    'History of injuries and pain',
    'What did we say about her knee?',
    'Who is late with a check-in?',
  ]
  for (const question of questions) {
    const { reply } = await ask(thread, question, blind)
    expect(reply, question).toContain('You may not see check-ins.')
    // A count of 0 would be untrue, because this coach simply cannot see them.
    expect(reply, question).not.toMatch(/Check-ins: 0|no check-in/)
  }
})

test('what was said is quoted from both sides and from check-ins, whole time back', async () => {
  const { owner, orgId, anna, store, startThread, ask } = await office()
  const { id: conversation_id } = directConversation(store, anna)
  await owner.post('/chat-messages', { conversation_id, body: 'Try creatine, 5 g a day' })
  // The message just sent is the only one in this store, so the first is the right one.
  const [sent] = store.list(chatMessages)
  // Moved far back, so that a search limited to recent weeks would miss it.
  store.update(chatMessages, sent!.id, { created_at: '2024-02-03T10:00:00.000Z' })
  const thread = await startThread(owner, anna.id)
  // A Greek question, closed by the Greek question mark, finds an English message, whatever the
  // capital letter.
  expect((await ask(thread, 'Τι είχαμε πει για Creatine;')).reply).toContain(
    '3 Feb 2024, Coach: “Try creatine, 5 g a day”',
  )
  await owner.post('/chat-messages', { conversation_id, body: 'Rest the knee' })
  // Put into the store directly to give it a date in the past. The answer is quoted from a text
  // field, not from a note or chat.
  store.insert(formSubmissions, {
    org_id: orgId,
    form_id: 'weekly',
    client_id: anna.id,
    form_name: 'Weekly',
    form_category: 'check_in',
    submitted_at: '2024-02-04T10:00:00.000Z',
    reviewed_at: null,
    responses_json: { words: 'My knee is sore' },
    form_fields_json: [{ id: 'words', type: 'textarea', label: 'How was it' }],
  })
  // Asks for γόνατο where both texts say "knee", so the search has to go by the region of the body
  // and not by the letters.
  const { reply } = await ask(thread, 'Τι είχαμε πει για το γόνατο;')
  // The message sent today stands before the check-in of 2024: newest first.
  expect(reply).toMatch(/“Rest the knee”\n• 4 Feb 2024, Anna Berg in a check-in: “My knee is sore”/)
  const note = (await ask(thread, 'Note: Likes creatine')).actions[0]
  expect(note).toMatchObject({ kind: 'client_note', preview: { content: 'Likes creatine', client: 'Anna Berg' } })
})

test('a complaint that was named once is quoted; of whom none is found, none is denied', async () => {
  const { anna, boris, store, startThread, owner, ask } = await office()
  const { id: conversation_id, org_id } = directConversation(store, anna)
  // Written in the client's name, which the chat route used by the coach above would not do.
  const message = {
    conversation_id,
    org_id,
    sender_type: 'client' as const,
    sender_id: anna.id,
    from_client_id: anna.id,
  }
  const body = 'My knee is still sore after the run.'
  store.insert(chatMessages, { ...message, body, attachment_url: null, attachment_type: null })
  const reply = async (id: string, question: string) => (await ask(await startThread(owner, id), question)).reply
  // None of these words is in the message, which says "sore": any word for a complaint has to find
  // the others. "In spring" must not get in the way.
  for (const about of ['pain', 'her aches in spring', 'any discomfort'])
    expect(await reply(anna.id, `What did we say about ${about}?`), about).toContain(`“${body}”`)
  expect(await reply(anna.id, 'History of injuries and pain')).toContain(`“${body}”`)
  // Tells what was searched and where, and does not claim that Boris has no injuries.
  expect(await reply(boris.id, 'History of injuries and pain')).toBe(
    'I searched for “injuries and pain” and found nothing. It may stand in other words in the notes, chat, check-ins and forms of **Boris Dahl**.',
  )
})

test('a word is found from its beginning, a short one whole', async () => {
  const { owner, anna, store, startThread, ask } = await office()
  const { id: conversation_id } = directConversation(store, anna)
  // Without its accent μέση is also the beginning of μεσημέρι, so a search by beginnings alone
  // would bring up lunch as well.
  for (const body of ['Πονάει η μέση μου', 'Το μεσημέρι τρώω έξω'])
    await owner.post('/chat-messages', { conversation_id, body })
  const { reply } = await ask(await startThread(owner, anna.id), 'Τι είχαμε πει για τη μέση')
  expect(reply).toContain('Πονάει η μέση')
  expect(reply).not.toContain('μεσημέρι')
})

test('what a provider proposes becomes a card only for own clients and lines that exist', async () => {
  const { owner, restricted, anna, boris, startThread, ask, apply } = await office()
  // Takes the ids as arguments, so that one good proposal and its two bad variants differ in
  // nothing else.
  const change = (client_id: string, ingredient_id: string) => ({
    kind: 'plan_quantities',
    client_id,
    changes: [{ ingredient_id, to: 100 }],
    calories: 1,
    reason: 'Hungry',
  })
  const note = (client_id: string) => ({ kind: 'client_note', client_id, content: 'Away in July' })
  // Two of the six may pass for a member who sees Anna but not Boris. The others fail on an
  // ingredient the plan does not have, on Boris twice, and on a kind of action that does not
  // exist.
  const actions = [
    change(anna.id, 'oats'),
    change(anna.id, 'gold'),
    change(boris.id, 'oats'),
    { kind: 'delete' },
    note(boris.id),
    note(anna.id),
  ]
  const provider = await withAi()
  // The same answer to whatever is asked, so the cards depend on the checks alone.
  provider.says = () => ({ json: { reply: 'Here you go.', actions } })

  const roster = await startThread(restricted)
  const cards = (await ask(roster, 'Do something', restricted)).actions
  expect(cards.map(({ kind, preview }: AssistantAction) => [kind, preview.client])).toEqual([
    ['plan_quantities', 'Anna Berg'],
    ['client_note', 'Anna Berg'],
  ])
  // Filtering the answer is not enough: the name must not reach the provider in the first place.
  expect(provider.prompts[0]).not.toContain(boris.full_name)
  // A thread belongs to whoever started it, and so do its cards: even the owner of the practice
  // gets a 404 for either.
  expect((await owner.get(`/ai/assistant/threads/${roster}`)).status).toBe(404)
  expect((await apply(cards[1], owner)).status).toBe(404)
  // The refused attempt has not used up the card.
  expect((await apply(cards[1], restricted)).body).toMatchObject({ success: true })
})

test('today counts against the calorie goal once it is reached, as on the client’s page', async () => {
  const { owner, anna, orgId, store, startThread } = await office()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories: 2000, fiber: null })
  // Logged on today's date where Anna lives, as another date could make it a finished day.
  const eat = (kcal: number) =>
    store.insert(foodLogs, {
      client_id: anna.id,
      org_id: orgId,
      food_name: 'Stew',
      nutrients_snapshot_json: { kcal, protein: kcal / 20 },
      logged_date: clientLocalDate(anna.timezone),
    } as FoodLogRow)
  const thread = await startThread(owner, anna.id)
  // Sends without `ask`, since the reply is all that is needed here.
  const answerTo = async (message: string) =>
    (await owner.post(`/ai/assistant/threads/${thread}/send`, { message })).data.reply
  const eating = () => answerTo('How is the nutrition against the goal?')
  eat(600)
  const atNoon = await eating()
  // 600 of 2,000 at noon is no miss yet, so the day is shown as running and left out of the count.
  expect(atNoon).toContain('600 of 2,000 kcal, so far')
  expect(atNoon).not.toContain('were on target')
  // Makes exactly 600 + 1,400 = 2,000 kcal, and from then on today counts as a day on target.
  eat(1400)
  expect(await eating()).toContain('**1 of 1** days were on target.')
})
