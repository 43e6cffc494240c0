/*
 * Hands the whole logout to leavePage as a callback, so leavePage decides when it runs.
 */
import { useNavigate } from 'react-router'
import { leavePage, SESSION } from '@/hooks/editing/leavePage'
import { discardDialogWork } from '@/hooks/editing/unfinishedWork'
import { useAuth } from './useAuth'

/** Ends the session and leads to the sign-in page. */
export function useLogOut() {
  const { signOut, user } = useAuth()
  const navigate = useNavigate()
  return () =>
    leavePage(async () => {
      await signOut()
      // This user comes from the render, so the id outlasts signOut.
      if (user) discardDialogWork(String(user.id))
      navigate('/login', { replace: true })
    }, SESSION)
}
