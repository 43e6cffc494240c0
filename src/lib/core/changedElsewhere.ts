import { isSameValue } from '@/lib/base/sameValue'
import { ApiError } from './apiError'

/** Whether a change was refused because somebody else has changed the same since the person read it. */
export const isChangedElsewhere = (error: unknown): error is ApiError =>
  error instanceof ApiError &&
  error.status === 409 &&
  (error.response as { code?: string } | undefined)?.code === 'changed_elsewhere'

/** Addresses at which the person has decided to replace what somebody else has saved. */
const replacing = new Set<string>()

/** After `isChangedElsewhere`: the next change sent there replaces that version. */
export const replaceTheirs = ({ url }: ApiError) => void (url && replacing.add(url))

/** Whether that was decided. It holds for the one request that asks here. */
export const isDecided = (url: string) => replacing.delete(url)

/**
 * The words that this page has sent to an address. They may be what stands there by now, also when the answer got lost or
 * the screen still shows what was there before, and are nobody else's.
 */
const ownWords = new Map<string, object[]>()

/** For the end of the session. */
export const forgetOwnWords = () => ownWords.clear()

interface ChangeToSend {
  body?: object
  /** For when it has arrived. */
  noteStored?: () => void
}

/** Adds to what the editor saw there the words that this page has sent since, or says that whatever stands there goes. */
export function changeToSend(url: string, change?: object): ChangeToSend {
  const { was, ...changes } = Object(change) as { was?: object | null }
  const isReplacing = isDecided(url)
  if (!was) return { body: change }
  const before = ownWords.get(url) ?? []
  const own = Object.fromEntries(Object.entries(changes).filter(([field]) => field in was))
  // Without a connection it may be tried for hours.
  if (!before.some((one) => isSameValue(one, own))) ownWords.set(url, [...before, own])
  return {
    body: { ...changes, was: isReplacing ? null : [was, ...before] },
    noteStored: () => ownWords.set(url, [Object.assign({}, ...before, own)]),
  }
}
