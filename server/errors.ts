import { ZodError } from 'zod'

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
export const tooLarge = () => new Refusal(413, 'This is too large to be saved.')
export const tooMuchNow = () => new Refusal(429, 'This is too much at once. Please try again in a minute.')
export const tooMuchAtOnce = () =>
  new Refusal(413, 'This would copy too much at once. Please choose fewer, or shorten what is copied.')
export const conflict = (message: string, extra?: Record<string, unknown>) => new Refusal(409, message, { extra })

export const changedElsewhere = () =>
  conflict('It was changed in another tab or by somebody else since you opened it.', { code: 'changed_elsewhere' })

/** Everybody else has waited long enough. No `Refusal`: work on many records leaves out one that is refused, and goes on. */
export class TakesTooLong extends Error {
  constructor() {
    super('This is too much for one go. Please choose fewer, or a shorter time.')
  }
}

/** Bad input, said once as the message and once at the field it belongs to. */
export const invalid = (field: string, message: string) => new Refusal(422, message, { errors: { [field]: [message] } })

/** As the file system and the database name it. */
const DISK_FULL = ['ENOSPC', 'EDQUOT', 'SQLITE_FULL']
const isDiskFull = (error: unknown) => DISK_FULL.includes((error as NodeJS.ErrnoException)?.code ?? '')

/**
 * For what is written down beside the work itself: a full disk must not stop anybody from reading. Returns whether there
 * was room.
 */
export function writeIfRoom(write: () => unknown): boolean {
  try {
    write()
    return true
  } catch (error) {
    if (!isDiskFull(error)) throw error
    return false
  }
}

/** The response to whatever was thrown. What is no refusal is logged, and its details stay on the server. */
export function errorResponse(error: unknown): Response {
  if (error instanceof ZodError) return errorResponse(badInput(error))
  if (error instanceof TakesTooLong) return errorResponse(new Refusal(413, error.message))
  if (error instanceof Refusal) {
    const body = { success: false, message: error.message, errors: error.errors ?? {}, ...error.extra, data: null }
    return Response.json(body, { status: error.status, headers: { 'cache-control': 'no-store' } })
  }
  console.error(error)
  const [status, message] = isDiskFull(error)
    ? [507, "The server's disk is full, so this was not saved. Please try again when there is room."]
    : [500, 'Something went wrong on the server. Please try again.']
  return Response.json({ success: false, message, errors: {}, data: null }, { status })
}

/** Nobody reads more, and a long list may be wrong from end to end. */
const MOST_FAULTS = 100

function badInput(error: ZodError): Refusal {
  const errors: Record<string, string[]> = {}
  for (const issue of error.issues.slice(0, MOST_FAULTS)) {
    const field = issue.path.join('.') || 'body'
    // Our own messages are sentences for people; the library's need to say what they are about.
    const text = issue.message.endsWith('.') ? issue.message : (tooMuch(issue) ?? `${field}: ${issue.message}`)
    errors[field] = [...(errors[field] ?? []), text]
  }
  return new Refusal(422, 'Validation failed', { errors })
}

/** What people meet, as after pasting a long text: "General notes can have at most 10,000 characters." */
function tooMuch(issue: ZodError['issues'][number]): string | undefined {
  const name = issue.path.findLast((part) => typeof part === 'string')
  if (issue.code !== 'too_big' || !name || !issue.inclusive) return
  const words = `${name[0]!.toUpperCase()}${name.slice(1)}`.replaceAll('_', ' ')
  const limit = issue.maximum.toLocaleString('en-US')
  if (issue.origin === 'string') return `${words} can have at most ${limit} characters.`
  if (issue.origin === 'number') return `${words} can be at most ${limit}.`
}
