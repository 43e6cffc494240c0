// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { legacyClientSettingsToOrgSettings } from './legacyClientSettings'
import { DEFAULT_CLIENT_SETTINGS, withDefaultSettings } from './orgSettings'
import { loadOrgSettings } from './shell/api'

/**
 * Makes a new Response at each call, because a body can be read only once.
 */
const json = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), { status, headers: { 'content-type': 'application/json' } })

const request = vi.fn<(url: string, options: RequestInit) => Promise<Response>>()
/**
 * Reads back the bodies of the PUT requests, whether or not their reply was a success.
 */
const saved = () =>
  request.mock.calls
    .filter(([, options]) => options.method === 'PUT')
    .map(([, options]) => JSON.parse(`${options.body}`))

// Browser storage and the mock are shared by the tests here. The failed save below leaves its old
// record behind on purpose, and without clearing, the next test would start with it.
beforeEach(() => {
  localStorage.clear()
  request.mockReset()
  vi.stubGlobal('fetch', request)
})

it('lays stored settings over the defaults one level deep', () => {
  expect(withDefaultSettings({ unitSystem: 'imperial' })).toEqual({
    ...DEFAULT_CLIENT_SETTINGS,
    unitSystem: 'imperial',
  })
  // A nested object replaces its default as a whole; the lists of enabled vitals are not merged.
  expect(withDefaultSettings({ coreVitals: { enabled: ['sys-steps'] } }).coreVitals).toEqual({ enabled: ['sys-steps'] })
  expect(withDefaultSettings(null)).toEqual(DEFAULT_CLIENT_SETTINGS)
})

// One old field can set two new ones, as weekDisplay does for both views. False, null and an empty
// list are taken over where they are valid choices, while 0 hours, an empty frequency and the
// unknown theme are dropped.
it.each([
  [
    { weekDisplay: 'checkin_to_checkin' },
    { weekDisplayCoachView: 'checkin_to_checkin', weekDisplayClientView: 'checkin_to_checkin' },
  ],
  [{ checkInDeadlineTime: '10:30' }, { checkInDeadlineMode: 'fixed_time', checkInDeadlineFixedTime: '10:30' }],
  [
    { pushReminderEnabled: false, quietHoursEnabled: null },
    { pushReminderEnabled: false, quietHoursEnabled: null },
  ],
  [{ pushReminderHoursBefore: 0, checkInFrequency: '', theme: 'dark' }, {}],
  [{ quietHoursDays: [] }, { quietHoursDays: [] }],
])('takes over %j from the old browser record', (legacy, expected) => {
  expect(legacyClientSettingsToOrgSettings(legacy)).toEqual(expected)
})

describe('the first load of an organisation', () => {
  it('saves the defaults with what the browser still held, and then forgets that', async () => {
    localStorage.setItem('global_client_settings', '{"weekDisplay":"checkin_to_checkin"}')
    // A success with data null means that no record exists yet, the one reply that leads to saving
    // the defaults.
    request.mockImplementation(async () => json({ success: true, data: null }))
    const settings = await loadOrgSettings('org-1')
    expect(settings.weekDisplayCoachView).toBe('checkin_to_checkin')
    // The lengths must match too, so this also proves that there was just one PUT.
    expect(saved()).toMatchObject([{ org_id: 'org-1', settings_json: settings }])
    expect(localStorage.getItem('global_client_settings')).toBeNull()
  })

  it('keeps the old record for the next attempt when saving fails', async () => {
    localStorage.setItem('global_client_settings', '{"weekDisplay":"checkin_to_checkin"}')
    // A 500 is not among the errors that loadOrgSettings() gets over by reading again, so it is
    // thrown before the old record is cleared.
    request.mockImplementation(async (_url, { method }) =>
      method === 'PUT' ? json({ success: false }, 500) : json({ success: true, data: null }),
    )
    await expect(loadOrgSettings('org-1')).rejects.toThrow()
    expect(localStorage.getItem('global_client_settings')).not.toBeNull()
  })

  it.each([
    ['a page of a login portal', () => new Response('<html>', { headers: { 'content-type': 'text/html' } })],
    ['a refusal in a success status', () => json({ success: false, data: null })],
    ['a reply that does not parse', () => new Response('{', { headers: { 'content-type': 'application/json' } })],
  ])('never writes the defaults after %s', async (_what, reply) => {
    request.mockImplementation(async () => reply())
    await expect(loadOrgSettings('org-1')).rejects.toThrow()
    // The rejection alone would not do, as a failed PUT rejects too. The empty list shows that
    // loading stopped at the read.
    expect(saved()).toEqual([])
  })
})
