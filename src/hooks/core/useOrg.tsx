import { createContext, type ReactNode, use, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { createOrganization, fetchOrganizations } from '@/lib/core/api'
import { readForTab, storeForTab } from '@/lib/core/browserStorage'
import { queryClient } from '@/lib/core/cache'
import { LAST_ORG_KEY, membershipOf, organizationOf, preferredMembership } from '@/lib/core/memberships'
import type { Organization, OrgMembership } from '@/lib/core/records'
import { workIn } from '@/lib/core/request'
import { type OrgPermissions, type OrgRole, ROLE_RANK } from '@/lib/core/roles'
import { useAuth } from './useAuth'
import { useOrgAccess } from './useOrgAccess'

interface Known {
  /** Whose organisations these are: with a change of user they are void at once. */
  userId: string | null
  memberships: OrgMembership[]
  currentOrg: Organization | null
  currentRole: OrgRole | null
  loading: boolean
  error: string | null
}

export interface OrgState extends Omit<Known, 'userId'> {
  /** True once the first load for the signed-in user has ended, well or badly. */
  ready: boolean
  setCurrentOrg: (organization: Organization) => void
  refreshOrgs: () => Promise<void>
  createOrg: (name: string) => Promise<{ org: Organization | null; error: Error | string | null }>
  /** True when the current role ranks at least as high as the given one. */
  canAccess: (role: OrgRole) => boolean
  isOwner: boolean
  isAdmin: boolean
  isCoach: boolean
  isAssistant: boolean
  isClient: boolean
  isDemoMode: boolean
  permissions: OrgPermissions
  assignedClientIds: string[]
}

const OrgContext = createContext<OrgState | null>(null)

/** Knows the organisations of the signed-in user, the current one, and what the user may do there. */
export function OrgProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const userId = user ? String(user.id) : null
  const { known, ...actions } = useMemberships(userId)
  const { currentOrg, currentRole, memberships, loading, error } = known
  const { permissions, assignedClientIds } = useOrgAccess(userId, currentOrg?.id ?? null, currentRole)

  const canAccess = (role: OrgRole) => currentRole !== null && ROLE_RANK[currentRole] >= ROLE_RANK[role]
  const state: OrgState = {
    currentOrg,
    currentRole,
    memberships,
    loading,
    error,
    ready: !loading || memberships.length > 0,
    ...actions,
    canAccess,
    isOwner: currentRole === 'owner',
    isAdmin: canAccess('admin'),
    isCoach: canAccess('coach'),
    isAssistant: canAccess('assistant'),
    isClient: currentRole === 'client',
    isDemoMode: false,
    permissions,
    assignedClientIds,
  }
  return <OrgContext value={state}>{children}</OrgContext>
}

export function useOrg(): OrgState {
  const state = use(OrgContext)
  if (!state) throw new Error('useOrg must be used within an OrgProvider')
  return state
}

const LIST = 'organizations'

const nothingFor = (userId: string | null): Known => ({
  userId,
  memberships: [],
  currentOrg: null,
  currentRole: null,
  loading: userId !== null,
  error: null,
})

function useMemberships(userId: string | null) {
  const [loaded, setLoaded] = useState(() => nothingFor(userId))
  const latestLoad = useRef(0)
  const openOrgId = useRef<string | null>(null)

  /** Remembers the organisation that is open. Responses cached for another one must not show up in it. */
  const open = useCallback((orgId: string) => {
    if (openOrgId.current && openOrgId.current !== orgId) {
      // The list of organisations belongs to the person, and may just be on its way.
      queryClient.removeQueries({ predicate: ({ queryKey }) => queryKey[0] !== LIST })
    }
    openOrgId.current = orgId
    storeForTab(LAST_ORG_KEY, orgId)
  }, [])

  // A new tab, as for a link, begins in the practice of the tab that was in use.
  useEffect(() => {
    const remember = () => openOrgId.current && storeForTab(LAST_ORG_KEY, openOrgId.current)
    window.addEventListener('focus', remember)
    return () => window.removeEventListener('focus', remember)
  }, [])

  const load = useCallback(async (): Promise<OrgMembership[]> => {
    // A response counts only while no newer load has begun: it may belong to another user.
    const thisLoad = ++latestLoad.current
    const isCurrent = () => thisLoad === latestLoad.current
    if (!userId) {
      openOrgId.current = null
      workIn(null)
      setLoaded(nothingFor(null))
      return []
    }
    setLoaded((known) => (known.userId === userId ? { ...known, loading: true, error: null } : nothingFor(userId)))
    try {
      // Without this response there is no page at all, so a lost one is asked for again, as all queries are.
      const queryKey = [LIST, userId, thisLoad]
      const rows = await queryClient.fetchQuery({ queryKey, queryFn: fetchOrganizations, gcTime: 0 })
      const memberships = rows.map((row) => membershipOf(row, userId))
      if (!isCurrent()) return []
      const current = preferredMembership(memberships, readForTab(LAST_ORG_KEY))
      if (current) open(current.org_id)
      workIn(current && memberships.length > 1 ? current.org_id : null)
      setLoaded({
        ...nothingFor(userId),
        memberships,
        currentOrg: current?.organization ?? null,
        currentRole: current?.role ?? null,
        loading: false,
      })
      return memberships
    } catch (error) {
      const message = (error instanceof Error && error.message) || 'Failed to fetch organizations'
      if (isCurrent()) setLoaded({ ...nothingFor(userId), loading: false, error: message })
      return []
    }
  }, [userId, open])

  useEffect(() => {
    load()
  }, [load])

  const actions = useMemo(() => {
    const setCurrentOrg = (organization: Organization) => {
      open(organization.id)
      workIn(organization.id)
      setLoaded((known) => {
        const membership = known.memberships.find(({ org_id }) => org_id === organization.id)
        return { ...known, currentOrg: organization, currentRole: membership?.role ?? known.currentRole }
      })
    }
    const refreshOrgs = async () => {
      await load()
    }
    const createOrg = async (name: string) => {
      if (!userId) return { org: null, error: 'Not authenticated' }
      try {
        const org = organizationOf(await createOrganization(name))
        await load()
        setCurrentOrg(org)
        return { org, error: null }
      } catch (error) {
        return { org: null, error: error instanceof Error ? error : 'Failed to create organization' }
      }
    }
    return { setCurrentOrg, refreshOrgs, createOrg }
  }, [userId, load, open])

  return { known: loaded.userId === userId ? loaded : nothingFor(userId), ...actions }
}
