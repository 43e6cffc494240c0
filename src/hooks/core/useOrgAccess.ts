import { useEffect, useState } from 'react'
import { fetchAssignedClientIds, fetchOrgPermissions } from '@/lib/core/api'
import { type OrgPermissions, type OrgRole, ROLE_PERMISSION_DEFAULTS } from '@/lib/core/roles'

interface OrgAccess {
  permissions: OrgPermissions
  /** Only for members who are held to the clients assigned to them. */
  assignedClientIds: string[]
}

/** Full rights until the server has answered: pages render at once, and the server refuses what isn't allowed. */
const UNKNOWN: OrgAccess = { permissions: ROLE_PERMISSION_DEFAULTS.owner, assignedClientIds: [] }

/** What the signed-in user may do in the current organisation. */
export function useOrgAccess(userId: string | null, orgId: string | null, role: OrgRole | null): OrgAccess {
  const subject = userId && orgId && role ? `${userId} ${orgId} ${role}` : null
  const [known, setKnown] = useState<{ subject: string; access: OrgAccess } | null>(null)

  useEffect(() => {
    if (!subject || !orgId || !role) return
    let isCurrent = true
    fetchAccess(orgId)
      .catch((error) => {
        console.error('Failed to fetch permissions:', error)
        const permissions = ROLE_PERMISSION_DEFAULTS[role] ?? ROLE_PERMISSION_DEFAULTS.client
        return { permissions, assignedClientIds: [] }
      })
      .then((access) => isCurrent && setKnown({ subject, access }))
    return () => {
      isCurrent = false
    }
  }, [subject, orgId, role])

  return known && known.subject === subject ? known.access : UNKNOWN
}

async function fetchAccess(orgId: string): Promise<OrgAccess> {
  const { permissions } = await fetchOrgPermissions(orgId)
  if (!permissions) throw new Error('The reply has no permissions')
  const assignedClientIds = permissions.restrict_to_assigned_clients ? await fetchAssignedClientIds(orgId) : []
  return { permissions, assignedClientIds }
}
