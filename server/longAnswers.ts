import { ReadableStream, type ReadableStreamDefaultController } from 'node:stream/web'
import { getHeapStatistics } from 'node:v8'
import type { Call } from './app'
import { tooMuchNow } from './errors'
import { inTurn, turnOf } from './inTurn'
import { LongLists, ReadFirst } from './store/longLists'

/** One at a time: the records of a long list fill the memory. */
const oneByOne = inTurn(1)

/**
 * Does what a request asks for. Where a list in it is long, whoever asks waits and nobody else: it is read part by part,
 * with a `turn` for the others in between, and then `work` begins anew. `answer` may go on in parts.
 */
export async function withTurns<Found, Answer = Found>(
  { store, remoteAddress }: Call,
  work: () => Found,
  answer: (found: Found, turn?: () => Promise<void>) => Answer | Promise<Answer> = (found) => found as never,
): Promise<Answer> {
  const lists = new LongLists(store)
  const begin = () => attempt(() => store.readingFirst(lists, work))
  let done = begin()
  if ('found' in done) return answer(done.found)
  return oneByOne(remoteAddress, async () => {
    const turn = () => turnOf(remoteAddress)
    while (!('found' in done)) {
      for (const _ of done.parts) await turn()
      done = begin()
    }
    return answer(done.found, turn)
  })
}

function attempt<Found>(work: () => Found): { found: Found } | ReadFirst {
  try {
    return { found: work() }
  } catch (error) {
    if (error instanceof ReadFirst) return error
    throw error
  }
}

const PART_LENGTH = 1_000_000

/** What `JSON.stringify` gives for a reply, made part by part where it holds a list. */
export async function jsonInParts({ data, ...head }: { data: unknown }, turn: () => Promise<void>) {
  const encoder = new TextEncoder()
  if (!Array.isArray(data)) return [encoder.encode(JSON.stringify({ ...head, data }))]
  const parts: Uint8Array<ArrayBuffer>[] = []
  let text = `${JSON.stringify(head).slice(0, -1)},"data":[`
  for (const [index, item] of data.entries()) {
    text += `${index > 0 ? ',' : ''}${JSON.stringify(item)}`
    if (text.length < PART_LENGTH) continue
    parts.push(encoder.encode(text))
    text = ''
    await turn()
  }
  return [...parts, encoder.encode(`${text}]}`)]
}

/** Of answers that are made and still to be fetched: a gigabyte, usually. */
const MOST_UNREAD = getHeapStatistics().heap_size_limit / 4
/** Over the slowest line a part arrives within this time. */
const PATIENCE_MS = 5 * 60_000
let unread = 0

/** Sends the parts one by one as they are fetched, and copies them nowhere. Whoever fetches nothing fills no memory. */
export function sentInParts(parts: Uint8Array[]): ReadableStream<Uint8Array> {
  const left = [...parts]
  const bytes = left.reduce((sum, part) => sum + part.length, 0)
  if (unread + bytes > MOST_UNREAD) throw tooMuchNow()
  unread += bytes
  let timer: NodeJS.Timeout | undefined
  const leave = () => {
    clearTimeout(timer)
    for (const { length } of left.splice(0)) unread -= length
  }
  const wait = (controller: ReadableStreamDefaultController) => {
    const giveUp = () => {
      leave()
      controller.error(new Error('Nobody fetches the rest of this answer'))
    }
    clearTimeout(timer)
    timer = setTimeout(giveUp, PATIENCE_MS).unref()
  }
  return new ReadableStream(
    {
      start: wait,
      pull(controller) {
        wait(controller)
        const part = left.shift()
        if (part) {
          unread -= part.length
          controller.enqueue(part)
        } else {
          leave()
          controller.close()
        }
      },
      cancel: leave,
    },
    { highWaterMark: 0 },
  )
}
