// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { NEW_SETUP } from '@/lib/settings/wizard/records'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useCompleteSetup } from './useCompleteSetup'

test('a coach who may not make forms completes the setup: clients are asked their own metrics daily', async () => {
  const { server, owner, orgId } = practice()
  // This permission alone decides whether the hook may make a check-in form.
  const coach = server.member('Cora', orgId, 'coach', { permissions: { can_respond_check_ins: false } })
  const { result } = await renderHookWithServer(coach, () => useCompleteSetup(orgId))
  const answers = structuredClone(NEW_SETUP)
  // One stands under Settings already, as those that the wizard made once.
  await owner.post('/org-metrics', { org_id: orgId, key: 'metric-1', name: 'Dreams' })
  // 'dreams' differs from the stored 'Dreams' only in its capital, so it has to be matched to that
  // metric instead of becoming a second one.
  answers.metrics.customMetrics = { sleep: ['Naps', 'dreams'] }
  Object.assign(answers.checkIns, { dailyDataSetup: 'template', checkInFormSetup: 'template' })
  await act(() => result.current.mutateAsync(answers))

  const [log] = (await owner.get(`/daily-log-templates?org_id=${orgId}`)).data
  // The new metric gets a key made from its name, while the matched one keeps its own key and
  // spelling.
  expect(log.fields_json.slice(-2)).toMatchObject([
    { key: 'custom-naps', label: 'Naps' },
    { key: 'metric-1', label: 'Dreams' },
  ])
  // A template was asked for here too, but the missing permission skips that step without failing
  // the setup.
  expect((await owner.get(`/forms?org_id=${orgId}&category=check_in`)).data).toEqual([])
  expect((await owner.get(`/org-settings?org_id=${orgId}`)).data.settings_json).toMatchObject({
    defaultDailyLogTemplateId: log.id,
  })
})
