/** A refusal that the caller may read: becomes the reply's status, message and errors. */
export class Refusal extends Error {
  readonly status: number
  readonly errors?: Record<string, string[]>
  /** Further top-level fields of the reply, such as a `code` that screens branch on. */
  readonly extra?: Record<string, unknown>

  constructor(
    status: number,
    message: string,
    more: { errors?: Record<string, string[]>; extra?: Record<string, unknown> } = {},
  ) {
    super(message)
    this.status = status
    this.errors = more.errors
    this.extra = more.extra
  }
}

export const notSignedIn = () => new Refusal(401, 'Please sign in.')
export const forbidden = (message = 'You are not allowed to do this.') => new Refusal(403, message)
export const notFound = (what = 'Record') => new Refusal(404, `${what} not found`)
export const conflict = (message: string, extra?: Record<string, unknown>) => new Refusal(409, message, { extra })

/** Bad input, said once as the message and once at the field it belongs to. */
export const invalid = (field: string, message: string) => new Refusal(422, message, { errors: { [field]: [message] } })
