/*
 * Keeps one shopping list for each client and can send it into the client's conversation. Reading,
 * saving and sending all find the row through listOf, and both writing routes end in keep, which
 * updates that row or inserts the first one. Sending also leaves the list's generated_at in the
 * row, and the next request to send is compared with it before a message is written.
 */
import { z } from 'zod'
import type { ShoppingListItem, StoredShoppingList } from '@/lib/client-nutrition/shoppingList'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { type EveryKeyOf, isoMoment, typedNumber } from '../../fields'
import { collection, type Stored } from '../../store'
import { sendToClient } from '../chat/deliver'

type ShoppingListRow = Stored<StoredShoppingList> & {
  client_id: string
  org_id: string
  /** When the list was made that was sent last. */
  sent_generated_at?: string
}

/** The last list that was copied or sent, one for each client. */
export const shoppingLists = collection<ShoppingListRow>('shopping_lists', {
  org: 'org_id',
  client: 'client_id',
  label: 'Shopping list',
})

/**
 * Shared limit for the short texts of a list; the message has its own, longer one.
 */
const text = z.string().max(500)
/**
 * Keys that are not named here are dropped in parsing, so a request cannot set last_sent_at or
 * sent_generated_at itself.
 */
const listFields = z.object({
  plan_id: text.nullable().default(null),
  plan_name: text.nullable().default(null),
  weeks: z.number().int().min(1).max(52),
  excluded_options: z.array(z.object({ dayId: text, mealId: text, optionLabel: text })).max(5000),
  items: z
    .array(
      z.object({
        id: text,
        foodId: text,
        displayName: text,
        category: text,
        exactQuantityGrams: typedNumber,
        shoppingQuantity: typedNumber,
        shoppingUnit: text,
        exactLabel: text,
        shoppingLabel: text,
      } satisfies EveryKeyOf<ShoppingListItem>),
    )
    .max(5000),
  generated_at: isoMoment,
})

/**
 * Undefined while the client has no list. Writing has to go through keep, or a second row could
 * appear and this would pick just one of them.
 */
const listOf = (call: Call, client: ClientRow) => call.store.list(shoppingLists, { client_id: client.id })[0]

function keep(call: Call, client: ClientRow, list: Partial<ShoppingListRow>) {
  const known = listOf(call, client)
  if (known) return call.store.update(shoppingLists, known.id, list)
  const place = { client_id: client.id, org_id: client.org_id }
  // The order matters: a send's last_sent_at replaces the null, and the client and organisation
  // come last so that the list cannot override them.
  return call.store.insert(shoppingLists, { last_sent_at: null, ...list, ...place } as ShoppingListRow)
}

route('GET', '/clients/:id/shopping-list', (call) => {
  const list = listOf(call, clientOf(call, call.params.id!))
  if (!list) throw notFound('Shopping list')
  return list
})

// Saving passes no sending marks, so those of an earlier send stay in the row.
route('POST', '/clients/:id/shopping-list', 'can_edit_nutrition', (call) =>
  keep(call, clientOf(call, call.params.id!), listFields.parse(call.body)),
)

/**
 * Trimming comes before the length check, so a message of spaces counts as empty.
 */
const sending = listFields.extend({ message_body: z.string().trim().min(1, 'There is nothing to send.').max(20_000) })

/** Keeps the list and writes it into the client's conversation: both or neither. */
route('POST', '/clients/:id/shopping-list/send', 'can_edit_nutrition', (call) => {
  const client = clientOf(call, call.params.id!)
  // The message is split off because it belongs to the conversation and not to the stored list.
  const { message_body, ...list } = sending.parse(call.body)
  const known = listOf(call, client)
  // The response of the first try was lost: the client has the message.
  if (known?.sent_generated_at === list.generated_at) return known
  // This comes before the list is marked as sent: if it throws, no mark is left that would make a
  // second try look done.
  sendToClient(call.store, client, call.user, { body: message_body })
  return keep(call, client, {
    ...list,
    last_sent_at: call.now.toISOString(),
    sent_generated_at: list.generated_at,
  })
})
