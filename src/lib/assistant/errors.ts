import type { ApiError } from '@/lib/core/apiError'

/** Codes by which the AI's refusals are told apart. */
export type AiRefusalCode = 'not_configured' | 'rate_limited' | 'upstream' | 'silenced' | 'nothing_to_summarize'

type Reply = { code?: AiRefusalCode; message?: string }

const replyOf = (error: unknown): Reply => ((error as Partial<ApiError> | null)?.response as Reply | undefined) ?? {}

/** The coach's rejections have muted this feature: a piece of information, not a failure. */
export const isAiSilencedError = (error: unknown): boolean => replyOf(error).code === 'silenced'

/** A period without messages: no failure either. */
export const isNothingToSummarize = (error: unknown): boolean => replyOf(error).code === 'nothing_to_summarize'

/** The server's own words, else the fallback. */
export const errorMessageOr = (error: unknown, fallback: string): string => replyOf(error).message || fallback

/** One wording for outages of the AI; nothing for failures that have another reason. */
export function aiErrorText(error: unknown): string | null {
  const { code } = replyOf(error)
  const status = (error as Partial<ApiError> | null)?.status ?? 0
  if (code === 'not_configured') return 'The AI is not set up on this server.'
  if (code === 'rate_limited' || status === 429) return 'Too many AI requests just now.'
  if (code === 'upstream' || status >= 500) return 'The AI provider returned an error.'
  // The browser's own failure when no server answered.
  if (!status && error instanceof TypeError) return 'The server could not be reached.'
  return null
}
