import { useNavigate } from 'react-router'
import { leavePage } from '@/hooks/editing/leavePage'
import { useOrg } from './useOrg'
import { useOrgId } from './useOrgId'

/** For whoever works in several practices: which they are, and how to go to another. Nothing to choose for the others. */
export function useOrgSwitch() {
  const { memberships, setCurrentOrg } = useOrg()
  const currentId = useOrgId()
  const navigate = useNavigate()
  const practices = memberships.filter(({ role }) => role !== 'client').map(({ organization }) => organization)
  const open = (orgId: string) => {
    const chosen = practices.find(({ id }) => id === orgId)
    if (!chosen || chosen.id === currentId) return
    leavePage(() => {
      setCurrentOrg(chosen)
      navigate('/')
    })
  }
  return { practices: practices.length > 1 ? practices : [], currentId, open }
}
