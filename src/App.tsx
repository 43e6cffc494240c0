import { QueryClientProvider } from '@tanstack/react-query'
import { RouterProvider } from 'react-router/dom'
import { I18nProvider } from '@/hooks/core/I18nProvider'
import { AuthProvider } from '@/hooks/core/useAuth'
import { BrandingProvider } from '@/hooks/core/useBranding'
import { OrgProvider } from '@/hooks/core/useOrg'
import { queryClient } from '@/lib/core/cache'
import { appRouter } from '@/routes'

export function App() {
  return (
    <QueryClientProvider client={queryClient}>
      <BrandingProvider>
        <I18nProvider>
          <AuthProvider>
            <OrgProvider>
              <RouterProvider router={appRouter} />
            </OrgProvider>
          </AuthProvider>
        </I18nProvider>
      </BrandingProvider>
    </QueryClientProvider>
  )
}
