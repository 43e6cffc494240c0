/*
 * Checks what a visitor without an account learns of an organisation's branding from a domain: its
 * subdomain, the bare base domain, an unknown one, and a custom domain before and after it goes
 * live.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { brandings } from './branding'

test('the branding of a URL is public, without anything else of the organisation', async () => {
  const { store, orgId, nobody } = practice()
  const look = { brand_name: 'Northside', primary_color: '#0ea5e9', welcome_message: null, logo_url: '/logo.png' }
  store.insert(brandings, {
    ...look,
    org_id: orgId,
    favicon_url: null,
    subdomain: 'northside',
    custom_domain: 'app.northside.example',
    custom_domain_status: 'activating',
  })
  const at = async (domain: string) => (await nobody.get(`/branding?domain=${encodeURIComponent(domain)}`)).data

  // Neither upper case nor the port matters, and the logo stands in for the missing favicon.
  // `toEqual` would fail on any further field, such as the organisation's id.
  expect(await at('Northside.localhost:4000')).toEqual({ ...look, favicon_url: '/logo.png' })
  expect(await at('localhost:4000')).toBeNull()
  expect(await at('elsewhere.example')).toBeNull()
  expect((await nobody.get('/branding')).data).toBeNull()

  // The domain is still "activating", so it shows nothing yet.
  expect(await at('app.northside.example')).toBeNull()
  const [row] = store.list(brandings)
  store.update(brandings, row!.id, { custom_domain_status: 'live' })
  expect(await at('app.northside.example')).toMatchObject({ brand_name: 'Northside' })
})
