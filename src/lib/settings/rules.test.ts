/*
 * Checks the rules behind the settings page as plain calls with literal input: which tab opens,
 * how names and rights change, how workout recipes are kept, and what is sent or shown for
 * metrics, AI and branding. Expected values are written out, so a changed wording or default shows
 * up here. Nothing is mocked and no test hands a value to the next, so each can run alone.
 */
import { describe, expect, it, test } from 'vitest'
import { resolveModalityRecipe } from '@/lib/workout/modalityRecipes'
import { aiKeyText, aiSettingsChanges, photoUsageText } from './aiSettings'
import { formatMinutesSaved, judgedText } from './assistantTexts'
import { brandFormOf, isBrandChanged, withAnswer } from './branding/records'
import { newCustomIntensifier } from './intensifiers'
import { NEW_METRIC, newMetricBody, newMetricFault } from './metrics'
import { DEFAULT_CLIENT_SETTINGS, withDefaultSettings } from './orgSettings'
import { splitName } from './profile'
import { settingsPlaceOf, shownSettings } from './sections'
import { nextOverride } from './team/permissions'
import { recipeChanges, sampleRow, withRecipeChanges, withRecipeReset } from './workoutDefaults'

test('the page shows the stored tab, or the first one that the member may see', () => {
  // Without the third argument the case runs as a plain member, for whom tabs marked isForAdmins
  // are filtered out.
  const shown = (section: string, tab: string, isAdmin = false) => {
    const { section: key, tab: open } = shownSettings({ section, tab }, isAdmin)
    return `${key}/${open.value}`
  }
  expect(shown('config', 'branding', true)).toBe('config/branding')
  // Branding is gone from the member's list, so the search misses and the first visible tab of the
  // same section opens.
  expect(shown('config', 'branding')).toBe('config/client-settings')
  // The stored section wins over the stored tab: tags stands in config and is not looked for
  // there.
  expect(shown('system', 'tags')).toBe('system/integrations')
  // An unknown section falls back to account, which has no tags either, so its first tab opens.
  expect(shown('gone', 'tags')).toBe('account/profile')
  expect(settingsPlaceOf('branding')).toEqual({ section: 'config', tab: 'branding' })
  // Tab names are compared as values, so a name that objects inherit finds nothing. A lookup by
  // property on a plain object would have found one.
  expect(settingsPlaceOf('constructor')).toBeUndefined()
})

test('names are split at their first blank', () => {
  // The name is cut at each blank and the rest joined again, so "de" and "Souza" both end up in
  // the last name.
  expect(splitName('Ana de Souza')).toEqual({ firstName: 'Ana', lastName: 'de Souza' })
  expect(splitName('Ana')).toEqual({ firstName: 'Ana', lastName: '' })
  expect(splitName(null)).toEqual({ firstName: '', lastName: '' })
})

test('a right goes from the role to its opposite, to the same but fixed, and back', () => {
  // The cast widens the element type, as a list that starts with null alone would not accept the
  // booleans pushed below.
  const states = [null as boolean | null]
  // With a role default of true, null gives its opposite false, false differs from the default and
  // gives true, and true equals it and gives null.
  for (let tap = 0; tap < 3; tap++) states.push(nextOverride(states.at(-1)!, true))
  expect(states).toEqual([null, false, true, null])
})

describe('how new exercise rows start', () => {
  it('keeps a whole recipe from the first edit of a modality on', () => {
    const edited = withDefaultSettings({
      modalityDefaults: withRecipeChanges(DEFAULT_CLIENT_SETTINGS, 'Core', { rest: '60 sec' }),
    })
    const later = withDefaultSettings({
      modalityDefaults: withRecipeChanges(edited, 'Strength', { rest: '3 min', sets: 5 }),
    })
    // Strength gets 5 sets only after Core was edited. Core still has null sets, which shows that
    // its edit stored the whole recipe and not just the rest time.
    expect(resolveModalityRecipe('Core', later)).toMatchObject({ rest: '60 sec', sets: null })
    const reset = withDefaultSettings({ modalityDefaults: withRecipeReset(later, 'Core') })
    // Without a recipe of its own, Core follows Strength again and takes over its 3 min and 5
    // sets.
    expect(resolveModalityRecipe('Core', reset)).toMatchObject({ rest: '3 min', sets: 5 })
  })

  it('resets Strength past older settings of the organisation', () => {
    const older = withDefaultSettings({ workoutDefaultMetric2: 'load', workoutDefaultRestTime: '90 sec' })
    const reset = { ...older, modalityDefaults: withRecipeReset(older, 'Strength') }
    // Both expected values differ from the older ones, load and 90 sec, so this fails if a reset
    // lets those show through again.
    expect(resolveModalityRecipe('Strength', reset)).toMatchObject({ metric2Type: 'rir', rest: '' })
  })

  // Row fields on the left, recipe fields on the right. A hidden second metric only turns
  // showMetric2 off, while a hidden third one is stored as no metric, with type null. Tempo has no
  // counterpart here, so that edit gives null instead of an empty object.
  it.each([
    [{ setsCount: 4 }, { sets: 4 }],
    [{ hiddenMetric2: true }, { showMetric2: false }],
    [{ hiddenMetric3: true }, { metric3Type: null, metric3Value: '' }],
    [
      { hiddenMetric3: false, metric3Type: 'rpe', metric3Value: '' },
      { metric3Type: 'rpe', metric3Value: '' },
    ],
    [
      { metric1Type: 'time', metric1Value: '' },
      { metric1Type: 'time', metric1Value: '' },
    ],
    [{ tempo: '3010' }, null],
  ])('reads the edit %j as %j', (edit, changes) => {
    expect(recipeChanges(edit)).toEqual(changes)
  })

  it('shows a cardio row with its own exercise', () => {
    const row = sampleRow('Cardio', resolveModalityRecipe('Cardio', {}))
    expect([row.rowKind, row.exercise?.name, row.metric1Type]).toEqual(['cardio', 'Treadmill Run', 'time'])
  })
})

test('a custom intensifier is named once, in any alphabet', () => {
  // The fixed 'id' makes the fallback value predictable, and a refused name reads as undefined.
  const make = (name: string, custom: { value: string; label: string }[] = []) =>
    newCustomIntensifier(name, custom, 'id')?.value
  expect(make(' Tempo Wave ')).toBe('tempo-wave')
  // Drop Set is refused although the custom list is empty, so names outside that list count as
  // taken too. Blanks alone are no name.
  expect([make('Drop Set'), make('  ')]).toEqual([undefined, undefined])
  expect(make('Σκάλα')).toBe('custom-id')
  // The label differs only in the case of its first letter, which is enough to count as the same
  // name.
  expect(make('σκάλα', [{ value: 'custom-1', label: 'Σκάλα' }])).toBeUndefined()
  // A value made of Latin letters and digits would keep only "21" of this name, so the id is used
  // instead.
  expect(make('Σετ 21')).toBe('custom-id')
  expect(make('None')).toBe('custom-id')
})

test('a new metric sends only what its type has', () => {
  const values = { ...NEW_METRIC, name: ' Waist ', unit: 'cm ' }
  // "Waist" with blanks around it clashes with "waist": the comparison ignores outer blanks and
  // case.
  expect(newMetricFault(values, [{ name: 'waist' }])).toBe('A metric with this name already exists')
  expect(newMetricFault({ ...values, unit: ' ' }, [])).toBe('Please enter a unit')
  const body = (more: object) => newMetricBody('o', { ...values, ...more }, 7)
  expect(body({})).toMatchObject({ key: 'metric-7', name: 'Waist', decimal_places: 1, chart_kind: 'daily_trend' })
  // The key itself must be absent, which is stricter than a value of undefined.
  expect(body({ is_bilateral: true })).not.toHaveProperty('chart_kind')
  expect(body({ input_type: 'scale' })).toEqual(expect.objectContaining({ min_value: 1, max_value: 10 }))
  expect(body({ input_type: 'scale' })).not.toHaveProperty('decimal_places')
})

test('only real changes of the AI settings are sent', () => {
  const saved = {
    tier: 'balanced',
    client_tier: 'same',
    client_lanes: { voice: false },
    food_photo_limit: 6,
    food_photo_period: 'day' as const,
    text_log_limit_per_day: null,
  }
  // The saved lanes don't mention food_text, and switching it on is no change: a lane that is left
  // out counts as on.
  expect(aiSettingsChanges(saved, { tier: 'balanced', client_lanes: { voice: false, food_text: true } })).toEqual({})
  // A limit of null is a value to send, not an edit left out.
  expect(aiSettingsChanges(saved, { food_photo_limit: null, client_lanes: { voice: true } })).toEqual({
    food_photo_limit: null,
    client_lanes: { voice: true },
  })
  expect(photoUsageText(1234, 'week')).toBe('1,234 photos from all clients so far this week')
  // A period that isn't known reads as today, and a count of 1 takes the singular.
  expect(photoUsageText(1, 'year')).toBe('1 photo from all clients so far today')
  expect(aiKeyText({ status: 'active', key_last4: null })).toBe('Your own OpenAI key ••••')
})

// Rounding comes before the choice of unit: 59.6 becomes 60 and reads "1 h", not "60 min". A small
// negative such as -0.3 must not leave a minus sign before the zero.
test.each([
  [45, '45 min'],
  [59.6, '1 h'],
  [90, '1.5 h'],
  [-0.3, '0 min'],
  [-30, '-30 min'],
])('%d saved minutes read "%s"', (minutes, text) => {
  expect(formatMinutesSaved(minutes)).toBe(text)
})

test('judged suggestions are counted with the share that was binned', () => {
  const feature = { feature: 'x', name: 'X', state: 'active' as const, coach_muted: false }
  const text = (sample_size: number, reject_rate: number | null) => judgedText({ ...feature, sample_size, reject_rate })
  // With nothing judged the text is empty, even if a rate is given; a rate of null leaves out only
  // the share.
  expect([text(0, 0.5), text(12, 0.25), text(12, null)]).toEqual(['', '12 judged, 25% binned', '12 judged'])
})

test('a brand’s answer leaves alone what was changed since it was sent', () => {
  const record = {
    brand_name: 'North',
    primary_color: '#0ea5e9',
    welcome_message: null,
    logo_url: null,
    favicon_url: null,
    defaults: { brand_name: 'Kalvoro', primary_color: '#d12e15' },
    subdomain: null,
    subdomain_url: null,
    subdomain_base: 'x',
    custom_domain: null,
    custom_domain_status: null,
    dns: null,
  }
  const sent = { ...brandFormOf(record), name: ' South ' }
  // The colour differs from the record only in the case of its letters, which is no change.
  expect(isBrandChanged({ ...brandFormOf(record), color: '#0EA5E9' }, record)).toBe(false)
  // The logo changes after sending, so it differs from `sent` and survives the answer, whose logo
  // is still null. The name is as it was sent and takes the stored spelling without blanks.
  const uploadedMeanwhile = { ...sent, logo: '/new.png' }
  expect(withAnswer(uploadedMeanwhile, sent, { ...record, brand_name: 'South' })).toMatchObject({
    name: 'South',
    logo: '/new.png',
  })
})
