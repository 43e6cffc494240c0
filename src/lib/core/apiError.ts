export interface ApiEnvelope<T = unknown> {
  success: boolean
  message?: string
  errors?: Record<string, string[]>
  data: T
}

/** A reply outside the 200 range. Failures that never reached the server stay the browser's own. */
export class ApiError extends Error {
  readonly status: number
  readonly response?: ApiEnvelope
  /** The request's path, as its caller gave it. */
  readonly url?: string

  constructor(message: string, status: number, response?: ApiEnvelope, url?: string) {
    super(message)
    this.name = 'ApiError'
    this.status = status
    this.response = response
    this.url = url
  }
}

/** Whether a record is gone, or was never there for this person. Any other failure may pass. */
export const isNotFound = (error: unknown) => error instanceof ApiError && error.status === 404

/** Whether the server said no: it has stored nothing, and will say so again. After any other failure it may have. */
export const isRefused = (error: unknown) => error instanceof ApiError && error.status >= 400 && error.status < 500

/** Whether no answer of the server came: it may have done what was asked all the same. */
export const isUnanswered = (error: unknown) =>
  error instanceof TypeError || (error instanceof ApiError && (error.status < 400 || error.status > 500))

/** Whether a record was refused because its id exists: an earlier try had arrived, only its response hadn't. */
export const isTakenId = (error: unknown) => error instanceof ApiError && Boolean(error.response?.errors?.id)

/** For a create with an id of ours that may have been stored by an earlier try: the record being there is success. */
export function acceptStored(error: unknown) {
  if (!isTakenId(error)) throw error
}

/** The line shown to people for a failed request; `fallback` names what failed. */
export function apiErrorMessage(error: unknown, fallback: string): string {
  const response = (error as Partial<ApiError> | null | undefined)?.response
  if (!response) return fallback
  const details = Object.values(response.errors ?? {}).flat() as unknown[]
  const detail = details.find((text) => typeof text === 'string' && text.trim() !== '')
  if (detail) return detail as string
  const message = typeof response.message === 'string' ? response.message.trim() : ''
  const isReadable = message !== '' && message !== 'Validation failed' && !message.startsWith('<')
  return isReadable ? message : fallback
}
