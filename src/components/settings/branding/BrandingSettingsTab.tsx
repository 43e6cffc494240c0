/*
 * Loads an organisation's branding settings and hands them to three cards that edit them. The
 * outer component chooses between the cards, a message about missing rights, a retry panel and a
 * spinner. Once the data is there, BrandingCards holds it as one record in state; the cards read
 * that record and report server answers through onAnswer, so what one card saves reaches the
 * others.
 */
import { useState } from 'react'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { ApiError } from '@/lib/core/apiError'
import { fetchBrandingSettings } from '@/lib/settings/branding/api'
import type { BrandingSettings } from '@/lib/settings/branding/records'
import { BrandCard } from './BrandCard'
import { CustomDomainCard } from './CustomDomainCard'
import { WebAddressCard } from './WebAddressCard'

/** How the application looks to clients, and where they find it. */
export function BrandingSettingsTab({ orgId }: { orgId: string }) {
  const { fresh, isError, error, refetch, isFetching } = useFreshQuery({
    queryKey: ['branding-settings', orgId],
    queryFn: () => fetchBrandingSettings(orgId),
  })
  if (fresh) return <BrandingCards orgId={orgId} loaded={fresh} />
  // Has to come before the isError check, which would otherwise offer a retry for a missing
  // permission.
  if (error instanceof ApiError && error.status === 403) {
    return (
      <Card className="p-4 text-muted-foreground text-sm">
        Branding can only be managed by the account owner or an admin.
      </Card>
    )
  }
  if (isError) {
    return (
      <LoadFailed error={error} onRetry={refetch} busy={isFetching}>
        Could not load branding settings.
      </LoadFailed>
    )
  }
  return (
    <div role="status" aria-label="Loading" className="flex justify-center p-10">
      <Spinner />
    </div>
  )
}

export interface BrandingCardProps {
  orgId: string
  /** As the server holds it. */
  record: BrandingSettings
  onAnswer: (changes: Partial<BrandingSettings>) => void
}

function BrandingCards({ orgId, loaded }: { orgId: string; loaded: BrandingSettings }) {
  // The loaded settings are only the starting value: a later fetch doesn't replace the record
  // while this component stays mounted.
  const [record, setRecord] = useState(loaded)
  const card = {
    orgId,
    record,
    // Merges into the latest record, not the one of this render, so answers from two cards that
    // arrive close together both stay. An answer of { custom_domain_status: 'live' } leaves the
    // subdomain as it was.
    onAnswer: (changes: Partial<BrandingSettings>) => setRecord((last) => ({ ...last, ...changes })),
  }
  return (
    <div className="flex flex-col gap-3">
      <BrandCard {...card} />
      <WebAddressCard {...card} />
      <CustomDomainCard {...card} />
    </div>
  )
}
