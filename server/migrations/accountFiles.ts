import { organizations, PLATFORM_ORG_ID } from '../accounts'
import type { Store } from '../store'
import { accountFiles, openAccountFile } from '../workspaces'

/** Accounts from before the operator's console get their file too. */
export function addAccountFiles(store: Store) {
  for (const organization of store.list(organizations)) {
    const hasFile = organization.id === PLATFORM_ORG_ID || store.get(accountFiles, organization.id)
    if (!hasFile) openAccountFile(store, organization)
  }
}
