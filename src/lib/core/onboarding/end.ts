import type { ApiError } from '../request'

/** Why a link works no longer, when that is what a failure says. */
export function onboardingEndOf(error: unknown): 'expired' | 'completed' | null {
  const { status, response } = (error ?? {}) as Partial<ApiError>
  if (status !== 410) return null
  return (response as { reason?: string } | undefined)?.reason === 'completed' ? 'completed' : 'expired'
}
