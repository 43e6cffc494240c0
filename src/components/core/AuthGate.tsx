import { Navigate, Outlet, useLocation } from 'react-router'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useAuth } from '@/hooks/core/useAuth'
import { getAuthToken } from '@/lib/core/session'
import { OwnPassword } from './OwnPassword'
import { PageLoadingSpinner } from './PageLoadingSpinner'

/** Lets only signed-in people through to the pages below it. */
export function AuthGate() {
  const { user, loading } = useAuth()
  const { key } = useLocation()
  if (loading) return <PageLoadingSpinner />
  if (user?.has_one_time_password) return <OwnPassword />
  if (user) return <Outlet />
  // One redirect does its work once: whoever goes back before the sign-in page has come needs another.
  if (!getAuthToken()) return <Navigate key={key} to="/login" replace />
  return (
    <LoadFailed onRetry={() => window.location.reload()} className="min-h-dvh">
      The server could not be reached
    </LoadFailed>
  )
}
