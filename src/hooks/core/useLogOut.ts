import { useNavigate } from 'react-router'
import { leavePage } from '@/hooks/editing/leavePage'
import { useAuth } from './useAuth'

/** Ends the session and leads to the sign-in page. */
export function useLogOut() {
  const { signOut } = useAuth()
  const navigate = useNavigate()
  return () =>
    leavePage(async () => {
      await signOut()
      navigate('/login')
    })
}
