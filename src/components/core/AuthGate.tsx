import { Navigate, Outlet } from 'react-router'
import { useAuth } from '@/hooks/core/useAuth'
import { PageLoadingSpinner } from './PageLoadingSpinner'

/** Lets only signed-in people through to the pages below it. */
export function AuthGate() {
  const { user, loading } = useAuth()
  if (loading) return <PageLoadingSpinner />
  return user ? <Outlet /> : <Navigate to="/login" replace />
}
