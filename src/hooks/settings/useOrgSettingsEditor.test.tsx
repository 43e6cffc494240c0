// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { savesSettled } from '@/lib/base/saveChain'
import { orgSettingsRecord } from '@/lib/settings/shell/cache'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useOrgSettingsEditor } from './useOrgSettingsEditor'

/** An organisation whose settings somebody else edits too. */
function office() {
  const { owner, restricted, orgId } = practice()
  // Goes straight to the server, past the editor, so an open editor doesn't hear of it.
  const save = (settings_json: object) => restricted.put('/org-settings', { org_id: orgId, settings_json })
  const stored = async () => (await owner.get(`/org-settings?org_id=${orgId}`)).data.settings_json
  const open = () => renderHookWithServer(owner, () => useOrgSettingsEditor(orgId))
  return { orgId, save, stored, open }
}

test('edits are saved together after a pause, and leave what a colleague changed meanwhile', async () => {
  const { save, stored, open } = office()
  await save({ checkInFrequency: 'monthly' })
  const { result } = await open()
  await waitFor(() => expect(result.current.settings.checkInFrequency).toBe('monthly'))
  // Saved after the editor has loaded: its copy still says 'monthly' while the server now holds
  // 'weekly'. Sending the whole copy would undo this.
  await save({ checkInFrequency: 'weekly', calendarLookAheadWeeks: 8 })
  // Both edits fall into one pause of 500 ms, so a single save carries them. That is why waiting
  // for the first is enough to check the second.
  act(() => {
    result.current.updateField('unitSystem', 'imperial')
    result.current.updateField('volumeShowToClient', true)
  })
  await waitFor(async () => expect((await stored()).unitSystem).toBe('imperial'), { timeout: 3000 })
  expect(await stored()).toMatchObject({
    volumeShowToClient: true,
    checkInFrequency: 'weekly',
    calendarLookAheadWeeks: 8,
  })
  // What stands on the page is what its coach saw and changed.
  expect(result.current.settings).toMatchObject({ unitSystem: 'imperial', checkInFrequency: 'monthly' })
})

test('two coaches who change the same kind of setting both keep theirs: rows, switches, intensifiers', async () => {
  const { save, stored, open } = office()
  const [ladder, pyramid, wave] = ['ladder', 'pyramid', 'wave'].map((value) => ({ id: value, value, label: value }))
  const before = {
    modalityDefaults: { Strength: { sets: 3 }, Mobility: { sets: 1 } },
    workoutCustomIntensifiers: [ladder],
  }
  await save(before)
  const { result } = await open()
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  // The editor has loaded by now and knows neither Cardio nor the pyramid, so their absence from
  // its edits must not be taken for a removal.
  await save({
    modalityDefaults: { Strength: { sets: 3 }, Mobility: { sets: 1 }, Cardio: { sets: 2 } },
    workoutCustomIntensifiers: [ladder, pyramid],
  })
  act(() => {
    // Against what the editor loaded, this changes Strength from 3 sets to 5 and removes Mobility.
    // Applied to the colleague's rows, it leaves Strength with 5 and Cardio with 2.
    result.current.updateField('modalityDefaults', { Strength: { sets: 5 } })
    // Against the loaded list, the ladder goes and the wave comes. Applied to ladder and pyramid,
    // that gives pyramid and wave.
    result.current.updateField('workoutCustomIntensifiers', [wave!])
  })
  await waitFor(async () => expect((await stored()).workoutCustomIntensifiers).toEqual([pyramid, wave]), {
    timeout: 3000,
  })
  expect((await stored()).modalityDefaults).toEqual({ Strength: { sets: 5 }, Cardio: { sets: 2 } })
})

test('leaving at once still saves the last edit, and the next tab opens with it', async () => {
  const { save, stored, open } = office()
  await save({})
  const first = await open()
  await waitFor(() => expect(first.result.current.isLoading).toBe(false))
  act(() => first.result.current.updateField('calendarLookAheadWeeks', 2))
  // Comes well before the 500 ms are over, so leaving itself has to set off the save.
  first.unmount()
  const second = await open()
  await waitFor(() => expect(second.result.current.isLoading).toBe(false))
  expect(second.result.current.settings.calendarLookAheadWeeks).toBe(2)
  // Read without a further wait: by the time the second editor has loaded, the save of the first
  // must be through.
  expect((await stored()).calendarLookAheadWeeks).toBe(2)
})

test('what could not be saved before leaving is saved later, but not over what a colleague has set since', async () => {
  const { orgId, save, stored, open } = office()
  const before = {
    checkInFrequency: 'monthly',
    nutritionDeviationThreshold: 5,
    modalityDefaults: { Strength: { sets: 3 } },
  }
  await save(before)
  const first = await open()
  await waitFor(() => expect(first.result.current.isLoading).toBe(false))
  // Saving fails from here until `mend` is called.
  const mend = network.fail('PUT /org-settings')
  act(() => {
    first.result.current.updateField('calendarLookAheadWeeks', 3)
    first.result.current.updateField('nutritionDeviationThreshold', 6)
    first.result.current.updateField('modalityDefaults', { Strength: { sets: 3 }, Mobility: { sets: 1 } })
  })
  first.unmount()
  // The failed save has to be over before the network works again. Otherwise it might still get
  // through, and nothing would be left to send later.
  await savesSettled(orgSettingsRecord(orgId))
  mend()
  // The threshold was 5 when the first editor changed it to 6, but is 9 now, so the kept edit
  // gives way. The look-ahead weeks were left alone by the colleague, so the kept 3 still goes
  // out.
  const theirs = { checkInFrequency: 'weekly', nutritionDeviationThreshold: 9 }
  await save({ ...theirs, modalityDefaults: { Strength: { sets: 5 } } })
  const second = await open()
  await waitFor(() => expect(second.result.current.settings.calendarLookAheadWeeks).toBe(3))
  await waitFor(async () => expect((await stored()).calendarLookAheadWeeks).toBe(3), { timeout: 3000 })
  // Rows are settled one by one. The first editor left Strength at 3, so the colleague's 5 stands,
  // while Mobility was added by the first editor and comes back.
  const both = { ...theirs, modalityDefaults: { Strength: { sets: 5 }, Mobility: { sets: 1 } } }
  expect(await stored()).toMatchObject(both)
  expect(second.result.current.settings).toMatchObject(both)
})

test('an edit that arrived although its answer was lost can be taken back', async () => {
  const { save, stored, open } = office()
  await save({ calendarLookAheadWeeks: 1 })
  const { result } = await open()
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  const isStored = (weeks: number) =>
    waitFor(async () => expect((await stored()).calendarLookAheadWeeks).toBe(weeks), { timeout: 3000 })
  // The server stores what it is sent, but the editor sees a failure and goes on believing that 1
  // is stored.
  const heardAgain = network.loseAnswer('PUT /org-settings')
  act(() => result.current.updateField('calendarLookAheadWeeks', 3))
  await isStored(3)
  heardAgain()
  // This equals what the editor believes to be stored, so a comparison alone would find nothing to
  // send and the server would keep 3. The field goes out again because it is still among the
  // unsent changes.
  act(() => result.current.updateField('calendarLookAheadWeeks', 1))
  await isStored(1)
})

test('nothing can be edited, and nothing is written, before a load has succeeded', async () => {
  const { save, stored, open } = office()
  await save({ unitSystem: 'imperial' })
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const mend = network.fail('GET /org-settings')
  const { result } = await open()
  await waitFor(() => expect(result.current.loadFailure).not.toBeNull())
  // There is no copy to change yet, so this edit is dropped, not queued for after the load.
  act(() => result.current.updateField('calendarLookAheadWeeks', 2))
  mend()
  await act(async () => void (await result.current.loadFailure!.onRetry()))
  await waitFor(() => expect(result.current.settings.unitSystem).toBe('imperial'))
  // Compared exactly: neither the dropped edit nor the defaults shown during the failure may have
  // reached the server.
  expect(await stored()).toEqual({ unitSystem: 'imperial' })
})
