import { clientPath } from '@/lib/client/links'

/** Names the check-in that the chat beside a client's page answers. */
export const REPLY_TO_PARAM = 'replyTo'
export const CHECK_INS_INBOX_PATH = '/check-ins?tab=inbox'
/** Navigation state of a reply that leads back to the check-ins once it is sent. */
export const CHECK_INS_BACK_STATE = { backTo: { type: 'check-ins' } } as const

export const isBackToCheckIns = (state: unknown): boolean =>
  (state as { backTo?: { type?: unknown } } | null)?.backTo?.type === 'check-ins'

export const replyDeepLink = (clientId: string, submissionId: string) =>
  `${clientPath(clientId)}?chat=1&tab=cockpit&${REPLY_TO_PARAM}=${encodeURIComponent(submissionId)}`
