import { toast } from '@/hooks/toast'
import { aiErrorText, errorMessageOr } from '@/lib/assistant/errors'

/** For mutations that have the AI write something: an outage of the AI has words of its own. */
export const TOLD_AS_AI_FAILURE = { unreported: 'reportAiFailure tells it' }

export function reportAiFailure(error: unknown, fallback: string) {
  const outage = aiErrorText(error)
  toast.error(outage ? `The AI is not available right now. ${outage}` : errorMessageOr(error, fallback))
}
