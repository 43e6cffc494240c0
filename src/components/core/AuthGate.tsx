import { Navigate, Outlet } from 'react-router'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useAuth } from '@/hooks/core/useAuth'
import { getAuthToken } from '@/lib/core/request'
import { PageLoadingSpinner } from './PageLoadingSpinner'

/** Lets only signed-in people through to the pages below it. */
export function AuthGate() {
  const { user, loading } = useAuth()
  if (loading) return <PageLoadingSpinner />
  if (user) return <Outlet />
  if (!getAuthToken()) return <Navigate to="/login" replace />
  return (
    <LoadFailed onRetry={() => window.location.reload()} className="min-h-dvh">
      The server could not be reached
    </LoadFailed>
  )
}
