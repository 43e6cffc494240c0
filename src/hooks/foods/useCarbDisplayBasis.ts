import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/** Whether the organisation shows and types carbohydrate with its fibre ("us") or without. See `carbsForDisplay`. */
export const useCarbDisplayBasis = (): CarbDisplayBasis => useCurrentOrgSettings().carbDisplayBasis
