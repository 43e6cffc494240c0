import { z } from 'zod'
import { organizations, PLATFORM_ORG_ID } from '../../accounts'
import type { Call } from '../../app'
import { notFound } from '../../errors'
import { collection, type Row } from '../../store'
import { type AccountFile, accountFiles } from '../../workspaces'

/** What operators write down about an account. Its members never see it. */
interface AccountNote extends Row {
  org_id: string
  body: string
  pinned: boolean
  author_id: string
}
export const accountNotes = collection<AccountNote>('account_notes', {
  key: 'org_id',
  day: 'created_at',
  label: 'Note',
})

/** The organisation and its file; the platform's own organisation is no account. */
export function accountAsked({ store }: Call, id: string | undefined) {
  const organization = id ? store.get(organizations, id) : undefined
  const file = organization && store.get(accountFiles, organization.id)
  if (!organization || !file || organization.id === PLATFORM_ORG_ID) throw notFound('Account')
  return { organization, file }
}

/** What the audit log says about a change to an account. */
export const eventAbout = (id: string, action: string) => ({
  action: `admin.account.${action}`,
  entity_type: 'account',
  entity_id: id,
  org_id: id,
})

export const statusOf = (file: Pick<AccountFile, 'suspended_at'>) => (file.suspended_at ? 'suspended' : 'active')

export const countryCode = z
  .string()
  .regex(/^[A-Za-z]{2}$/, 'Please give the country as two letters.')
  .transform((text) => text.toUpperCase())
