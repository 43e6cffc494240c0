import { Suspense } from 'react'
import { Outlet } from 'react-router'
import { SidebarProvider } from '@/hooks/core/useSidebar'
import { PageLoadingSpinner } from './PageLoadingSpinner'

/** Above every page: the navigation rail's state, and what shows while a page's code loads. */
export function RootLayout() {
  return (
    <SidebarProvider>
      <Suspense fallback={<PageLoadingSpinner />}>
        <Outlet />
      </Suspense>
    </SidebarProvider>
  )
}
