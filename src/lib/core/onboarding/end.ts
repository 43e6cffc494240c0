import type { ApiError } from '../apiError'

/** Why a link doesn't work, when that is what a failure says. After a suspension it does again. */
export function onboardingEndOf(error: unknown): 'expired' | 'completed' | 'suspended' | null {
  const { status, response } = (error ?? {}) as Partial<ApiError>
  if (status !== 410) return null
  const { reason } = Object(response) as { reason?: string }
  return reason === 'completed' || reason === 'suspended' ? reason : 'expired'
}
