import { toTenth } from '@/lib/base/numbers'
import type { AssistantMessage, AssistantThread } from '../records'

export type NewTurn = Pick<AssistantMessage, 'role' | 'content'> & Partial<Pick<AssistantMessage, 'lookups'>>

/** The thread with one more turn at its end, until the server's copy replaces it; nothing without a thread. */
export function withLocalTurn(
  thread: AssistantThread | undefined,
  turn: NewTurn,
  now = new Date(),
): AssistantThread | undefined {
  if (!thread) return undefined
  const messages = thread.messages ?? []
  const added = { lookups: [], ...turn, id: freeId(messages, now.getTime()), created_at: now.toISOString() }
  return { ...thread, messages: [...messages, added] }
}

/** Two turns of the same millisecond still need two ids: a list is rendered by them. */
function freeId(messages: AssistantMessage[], moment: number): string {
  const id = `tmp-${moment}`
  return messages.some((message) => message.id === id) ? freeId(messages, moment + 1) : id
}

export interface TextSpan {
  text: string
  bold: boolean
}

/** The assistant marks bold words with double asterisks. Whatever else it writes stays text. */
export const boldSpans = (text: string): TextSpan[] =>
  text
    .split(/(\*\*[^*]+\*\*)/)
    .filter(Boolean)
    .map((piece) =>
      /^\*\*[^*]+\*\*$/.test(piece) ? { text: piece.slice(2, -2), bold: true } : { text: piece, bold: false },
    )

/** 1234.54 gives "1,234.5"; what is no number gives a dash. */
export const formatMacroValue = (value: unknown): string =>
  typeof value === 'number' && Number.isFinite(value) ? toTenth(value).toLocaleString('en-US') : '–'
