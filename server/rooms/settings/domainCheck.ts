/*
 * Asks the DNS whether an organisation's custom domain points to the name it was given, and moves
 * the domain's status accordingly. The lookup runs before the transaction, which then reads the
 * row again and decides. A matching record makes a pending domain "activating", and the job at the
 * end makes it "live". A missing or wrong record sets it back to "pending", while a lookup that
 * fails changes nothing.
 */
import { Resolver } from 'node:dns/promises'
import type { DomainVerification } from '@/lib/settings/branding/records'
import { asyncRoute } from '../../app'
import { conflict } from '../../errors'
import { job } from '../../jobs'
import { brandings } from '../core/branding'
import { brandedOrg, brandingOf, changeBranding, dnsOf, isDomainTaken } from './branding'

/** What the domain points to; null when the DNS says that there is no such record. Rejects when it says nothing. */
async function targetsOf(domain: string): Promise<string[] | null> {
  const resolver = new Resolver({ timeout: 3000, tries: 2 })
  // DNS_SERVER names another server than the machine's own, such as "127.0.0.1:5353".
  if (process.env.DNS_SERVER) resolver.setServers([process.env.DNS_SERVER])
  try {
    // The await is needed: without it a rejection would leave the function past the catch below.
    return await resolver.resolveCname(domain)
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException
    if (['ENOTFOUND', 'ENODATA'].includes(code)) return null
    throw error
  }
}

/**
 * DNS names ignore case and may end in a dot, so "Site-1.Base.Example." has to equal
 * "site-1.base.example".
 */
const withoutDot = (name: string) => name.toLowerCase().replace(/\.$/, '')

asyncRoute('GET', '/organizations/:orgId/domain/verify', 'admin', async (call): Promise<DomainVerification> => {
  const orgId = brandedOrg(call)
  const asked = brandingOf(call, orgId)
  const dns = dnsOf(asked)
  if (!asked || !dns) throw conflict('Please save a domain first.')
  // Keeps two cases apart that are both falsy: undefined when the DNS gave no usable answer, null
  // when it said that there is no record.
  const targets = await targetsOf(dns.host).catch(() => undefined)

  return call.store.transaction((): DomainVerification => {
    const row = brandingOf(call, orgId)
    const status = row?.custom_domain_status ?? 'pending'
    // The row may have changed during the lookup, and the answer only holds for the domain that
    // was asked about.
    if (row?.custom_domain !== dns.host) throw conflict('The domain was changed meanwhile.')
    // Silence proves nothing, also about a domain that is live.
    if (!targets) {
      if (targets === undefined) return { status, reason: 'The DNS did not answer. Please try again in a few minutes.' }
      changeBranding(call, orgId, { custom_domain_status: 'pending' })
      return { status: 'pending', reason: `There is no CNAME record for ${dns.host} yet.` }
    }
    if (!targets.some((target) => withoutDot(target) === dns.value)) {
      changeBranding(call, orgId, { custom_domain_status: 'pending' })
      return { status: 'pending', reason: `${dns.host} points to ${targets[0]}, not to ${dns.value}.` }
    }
    // Several organisations may have the same domain pending. Whoever is confirmed first gets it,
    // and the others are refused here even with a matching record.
    if (isDomainTaken(call, orgId, dns.host)) throw conflict('That domain is already in use.')
    // Returns before the write below, which would put a live domain back to "activating".
    if (status === 'live') return { status, hint: 'The record is in place.' }
    changeBranding(call, orgId, { custom_domain_status: 'activating' })
    return { status: 'activating', hint: 'The record is in place.' }
  })
})

/** The server answers under a confirmed domain from the next round on. */
export const activateDomains = job({
  name: 'Custom domains',
  everySeconds: 30,
  due: ({ store }) => store.idsOf(brandings, { custom_domain_status: 'activating' }),
  each: ({ store }, id) => store.update(brandings, id, { custom_domain_status: 'live' }),
})
