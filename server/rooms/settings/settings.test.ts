import { expect, test } from 'vitest'
import { DEFAULT_CLIENT_SETTINGS } from '@/lib/settings/orgSettings'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'

const body = (org_id: string, settings_json: unknown) => ({ org_id, settings_json })

test('settings start empty, any member may save the defaults first, and only coaches change them', async () => {
  const { owner, assistant, restricted, orgId } = practice()
  const address = `/org-settings?org_id=${orgId}`
  expect((await owner.get(address)).body).toMatchObject({ success: true, data: null })

  for (const other of [{ unitSystem: 'imperial' }, { own: 1 }]) {
    expect((await assistant.put('/org-settings', body(orgId, { ...DEFAULT_CLIENT_SETTINGS, ...other }))).status).toBe(
      403,
    )
  }
  expect((await assistant.put('/org-settings', body(orgId, DEFAULT_CLIENT_SETTINGS))).status).toBe(200)
  expect((await assistant.put('/org-settings', body(orgId, {}))).status).toBe(403)
  expect((await restricted.put('/org-settings', body(orgId, { unitSystem: 'imperial', own: 2 }))).status).toBe(200)
  expect((await assistant.get(address)).data.settings_json).toEqual({ unitSystem: 'imperial', own: 2 })
})

test('settings are refused to strangers and when the server could not work with them', async () => {
  const { owner, stranger, clientRole, nobody, orgId } = practice()
  const address = `/org-settings?org_id=${orgId}`
  for (const [person, status] of [
    [stranger, 403],
    [clientRole, 403],
    [nobody, 401],
  ] as const) {
    expect((await person.get(address)).status).toBe(status)
    expect((await person.put('/org-settings', body(orgId, {}))).status).toBe(status)
  }
  expect((await owner.get(`/org-settings?org_id=${PLATFORM_ORG_ID}`)).status).toBe(403)
  for (const wrong of [null, [], { nutritionDeviationThreshold: 0 }, { coreVitals: { enabled: 'all' } }]) {
    expect((await owner.put('/org-settings', body(orgId, wrong))).status).toBe(422)
  }
  expect((await owner.get(address)).data).toBeNull()
})
