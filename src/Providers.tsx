/*
 * Nests the app-wide contexts around whatever it is given. The order matters: a provider can read
 * only the contexts of those outside it, so the organisation provider can use the session,
 * language, branding and query client, but not the reverse.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { I18nProvider } from '@/hooks/core/I18nProvider'
import { AuthProvider } from '@/hooks/core/useAuth'
import { BrandingProvider } from '@/hooks/core/useBranding'
import { OrgProvider } from '@/hooks/core/useOrg'
import { queryClient } from '@/lib/core/cache'

/** Everything above the router, in the browser and in tests. */
export function Providers({ children }: { children: ReactNode }) {
  return (
    <QueryClientProvider client={queryClient}>
      <BrandingProvider>
        <I18nProvider>
          <AuthProvider>
            <OrgProvider>{children}</OrgProvider>
          </AuthProvider>
        </I18nProvider>
      </BrandingProvider>
    </QueryClientProvider>
  )
}
