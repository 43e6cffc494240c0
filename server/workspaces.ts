import { inLatinLetters, slugOf } from '@/lib/base/text'
import { memberships, type Organization, organizations } from './accounts'
import { forbidden } from './errors'
import { collection, type Row, type Store } from './store'

/**
 * What only the platform's operator sees and decides about a coach's account, under the organisation's id. The
 * organisation's own record goes whole to every member.
 */
export interface AccountFile extends Row {
  slug: string
  is_internal: boolean
  account_source: 'admin' | 'self'
  billing_email?: string | null
  country?: string | null
  suspended_at?: string | null
  suspended_reason?: string | null
}
export const accountFiles = collection<AccountFile>('account_files', { key: 'slug', label: 'Account' })

/** An organisation with its owner and its file: every way to open one goes through here. */
export function openWorkspace(
  store: Store,
  organization: Omit<Organization, 'id'>,
  about: Partial<AccountFile> = {},
): Organization {
  const made = store.insert(organizations, organization)
  store.insert(memberships, { org_id: made.id, user_id: made.owner_user_id, role: 'owner' })
  openAccountFile(store, made, about)
  return made
}

export function openAccountFile(
  store: Store,
  { id, name, created_at }: Organization,
  about: Partial<AccountFile> = {},
) {
  const slug = freeSlug(store, name)
  return store.insert(accountFiles, { is_internal: false, account_source: 'self', created_at, ...about, id, slug })
}

function freeSlug(store: Store, name: string): string {
  const wished = slugOf(inLatinLetters(name).replace(/['’]/g, '')).slice(0, 40).replace(/-$/, '') || 'workspace'
  for (let number = 1; ; number++) {
    const slug = number === 1 ? wished : `${wished}-${number}`
    if (store.count(accountFiles, { slug }) === 0) return slug
  }
}

export const isSuspended = (store: Store, orgId: string) => Boolean(store.get(accountFiles, orgId)?.suspended_at)

export function refuseIfSuspended(store: Store, orgId: string) {
  if (isSuspended(store, orgId)) {
    throw forbidden(
      'This account is suspended. Everything can be read, but nothing changed. Please ask whoever runs this platform.',
    )
  }
}
