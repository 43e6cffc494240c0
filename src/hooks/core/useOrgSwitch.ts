import { useEffect } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { leavePage } from '@/hooks/editing/leavePage'
import { readStoredJson, store } from '@/lib/core/browserStorage'
import { useOrg } from './useOrg'
import { useOrgId } from './useOrgId'

/** With this a link says which practice it is about, as notices do. */
export const NAMED = 'working_in'

/** The dashboard of a practice. */
export const homeOf = (orgId: string) => ({ pathname: '/', search: `?${NAMED}=${orgId}` })

const withName = (orgId: string | null) => (query: URLSearchParams) => {
  if (orgId) query.set(NAMED, orgId)
  else query.delete(NAMED)
  return query
}

const usePractices = () =>
  useOrg()
    .memberships.filter(({ role }) => role !== 'client')
    .map(({ organization }) => organization)

/** For whoever works in several practices: which they are, and how to go to another. Nothing to choose for the others. */
export function useOrgSwitch() {
  const practices = usePractices()
  const currentId = useOrgId()
  const navigate = useNavigate()
  const open = (orgId: string) => {
    if (orgId !== currentId) leavePage(() => navigate(homeOf(orgId)))
  }
  return { practices: practices.length > 1 ? practices : [], currentId, open }
}

const SEEN_KEY = 'seenIn'

/** The practice that each page of the history was seen in, by its entry. The newest are known after a reload too. */
const seenIn = new Map(readStoredJson<[key: string, orgId: string][]>(SEEN_KEY, 'sessionStorage'))

function noteSeen(key: string, orgId: string) {
  if (seenIn.get(key) === orgId) return
  seenIn.set(key, orgId)
  // Every page that is opened by its URL has this key.
  const lasting = [...seenIn].filter(([one]) => one !== 'default').slice(-50)
  store(SEEN_KEY, JSON.stringify(lasting), 'sessionStorage')
}

/** Opens the practice of the page: the one that its link names, or that it was seen in before. True once it is open. */
export function useOrgOfPage(): boolean {
  const { setCurrentOrg } = useOrg()
  const practices = usePractices()
  const currentId = useOrgId()
  const { key } = useLocation()
  const [query, setQuery] = useSearchParams()
  const named = query.get(NAMED)
  const wanted = practices.find(({ id }) => id === (named ?? seenIn.get(key)))
  const isElsewhere = wanted !== undefined && wanted.id !== currentId
  const isKnown = practices.length > 0

  useEffect(() => {
    if (!isKnown) return
    if (isElsewhere) return setCurrentOrg(wanted)
    if (named === null) return noteSeen(key, currentId)
    setQuery(withName(null), { replace: true })
  })
  return !isKnown || (!isElsewhere && named === null)
}

/** For a page whose record may belong to another practice of the coach's than the one on the screen: that one opens. */
export function useOrgOfRecord(orgId: string | undefined) {
  const currentId = useOrgId()
  const isElsewhere = usePractices().some(({ id }) => id === orgId && id !== currentId)
  const [, setQuery] = useSearchParams()
  useEffect(() => {
    if (isElsewhere && orgId) setQuery(withName(orgId), { replace: true })
  })
}
