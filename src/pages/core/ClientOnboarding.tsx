import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useParams } from 'react-router'
import { OnboardingBrandHeader, OnboardingFrame, OnboardingMessage } from '@/components/core/onboarding/OnboardingFrame'
import { OnboardingWizard } from '@/components/core/onboarding/OnboardingWizard'
import { PageLoadingSpinner } from '@/components/core/PageLoadingSpinner'
import { useBranding } from '@/hooks/core/useBranding'
import { hexToHslString, textColorOn } from '@/lib/core/colors'
import { fetchOnboarding } from '@/lib/core/onboarding/api'
import { onboardingEndOf } from '@/lib/core/onboarding/end'

/** Where a client fills in their own profile. The link's token is all that lets them in. */
export default function ClientOnboarding() {
  const { token = '' } = useParams()
  const { data: info, error } = useQuery({
    queryKey: ['onboarding', token],
    queryFn: () => fetchOnboarding(token),
    enabled: token !== '',
    // Read once: a later answer must not replace the form that the client is filling in.
    staleTime: Number.POSITIVE_INFINITY,
    retry: (failures, failure) => !('status' in failure) && failures < 2,
  })
  const [end, setEnd] = useState<'thankYou' | 'expired' | 'completed' | null>(null)
  useBrandColor(info?.brand.primary_color)

  if (!token || error) {
    const reason = onboardingEndOf(error) ?? 'invalid'
    return (
      <OnboardingFrame>
        <OnboardingMessage state={reason === 'suspended' ? 'expired' : reason} />
      </OnboardingFrame>
    )
  }
  if (!info) return <PageLoadingSpinner />
  return (
    <OnboardingFrame>
      {(!end || end === 'thankYou') && <OnboardingBrandHeader brand={info.brand} />}
      {end ? (
        <OnboardingMessage state={end} />
      ) : (
        <OnboardingWizard token={token} info={info} onDone={() => setEnd('thankYou')} onEnded={setEnd} />
      )}
    </OnboardingFrame>
  )
}

/** The coach's colour comes after that of the URL, whichever response arrives first. */
function useBrandColor(color: string | null | undefined) {
  const { loading } = useBranding()
  useEffect(() => {
    if (loading || !color) return
    const accent = hexToHslString(color)
    if (!accent) return
    for (const variable of ['--primary', '--ring']) document.documentElement.style.setProperty(variable, accent)
    document.documentElement.style.setProperty('--primary-foreground', textColorOn(color))
    document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color)
  }, [color, loading])
}
