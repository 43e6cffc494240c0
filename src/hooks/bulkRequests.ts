import { useState } from 'react'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { failureReason } from '@/lib/core/failures'
import { surely } from '@/lib/core/request'
import { toast } from './toast'

interface BulkWords {
  /** "Duplicated", which begins the message. */
  done: string
  /** What one is called: "template". */
  item: string
  /** When none of it worked: "Failed to duplicate templates". */
  failed: string
}

/**
 * One request for each item, all at once, and one message when the last has been answered. Returns how many succeeded.
 * Ask the server for the list anew whatever comes back: perhaps only the answer was lost.
 */
export async function requestForEach<Item extends { name: string }>(
  items: readonly Item[],
  request: (item: Item) => Promise<unknown>,
  words: BulkWords,
): Promise<number> {
  const outcomes = await Promise.allSettled(items.map((item) => surely(() => request(item))))
  const failures = outcomes.flatMap((outcome, at) =>
    outcome.status === 'rejected' ? [{ name: items[at]!.name, reason: failureReason(outcome.reason) }] : [],
  )
  const made = items.length - failures.length
  const description = describeFailures(failures) || undefined
  if (failures.length === 0) toast.success(`${words.done} ${pluralize(made, words.item)}`)
  else if (made === 0) toast.error(words.failed, { description })
  else {
    const counts = `${made} of ${items.length} ${words.item}s, ${failures.length} failed`
    toast.warning(`${words.done} ${counts}`, { description })
  }
  return made
}

const MOST_NAMED = 3

/** "Porridge, Toast: This belongs to the platform." Whoever has the same reason shares a sentence. */
function describeFailures(failures: { name: string; reason?: string }[]): string {
  const byReason = groupBy(failures, ({ reason }) => reason ?? '')
  return [...byReason]
    .map(([reason, group]) => {
      const names = group.slice(0, MOST_NAMED).map(({ name }) => name)
      const others = group.length - names.length
      const who = names.join(', ') + (others > 0 ? ` and ${others} more` : '')
      return reason ? `${who}: ${reason}` : who
    })
    .join(' ')
}

/** The same for the selection of a list, which is given up in the end, however it went. */
export function useBulkRequests({ clear }: { clear: () => void }, changed: () => unknown) {
  const [isBusy, setIsBusy] = useState(false)

  async function run<Item extends { name: string }>(
    items: readonly Item[],
    request: (item: Item) => Promise<unknown>,
    words: BulkWords,
  ) {
    if (isBusy || items.length === 0) return
    setIsBusy(true)
    await requestForEach(items, request, words)
    void changed()
    clear()
    setIsBusy(false)
  }

  return { isBusy, run }
}

/** How assigning copies went for one client. */
export interface CopiesAssigned {
  client_id: string
  success: boolean
  /** How many of the items the client got, also when a later one failed. */
  created: number
  error?: string
}

/**
 * Gives each client a copy of each item as it is stored, one request after another. After a failure only that client's
 * other items are left out. The answer is what `AssignToClientsModal` reports.
 */
export async function assignCopies<Item extends { id: string; name: string }>(
  clientIds: readonly string[],
  items: readonly Pick<Item, 'id' | 'name'>[],
  read: (id: string) => Promise<Item>,
  give: (clientId: string, item: Item) => Promise<unknown>,
): Promise<CopiesAssigned[]> {
  const stored = new Map<string, Item>()
  const results: CopiesAssigned[] = []
  for (const client_id of clientIds) {
    const result: CopiesAssigned = { client_id, success: true, created: 0 }
    for (const item of items) {
      try {
        const copied = stored.get(item.id) ?? (await read(item.id))
        stored.set(item.id, copied)
        await surely(() => give(client_id, copied))
        result.created += 1
      } catch (error) {
        result.success = false
        const reason = failureReason(error) ?? 'Something went wrong.'
        result.error = items.length > 1 ? `${item.name}: ${reason}` : reason
        break
      }
    }
    results.push(result)
  }
  return results
}
