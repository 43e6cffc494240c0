import type { KeptForm } from '@/hooks/editing/keptForm'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { clientsQuery } from '@/lib/client/cache'
import { type ClientDraft, clientChangedBy, doublesOf, newClientDraft, triedDraft } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { newBulkTable } from '@/lib/home/clients/bulkTable'

const blankInput = () => ({ isBulk: false, draft: newClientDraft(), sendInvite: true, table: newBulkTable() })

type Input = ReturnType<typeof blankInput>

/** JSON has no sets: in the browser's storage they are lists. Earlier versions have left `{}` there. */
const asList = (ids: Iterable<string>) => [...ids]
const asSet = (ids: unknown) => new Set<string>(Array.isArray(ids) ? ids : [])

function withGroupIds<Ids>({ draft, table, ...input }: Input, convert: (ids: ReadonlySet<string>) => Ids) {
  // Nobody knows what a lost page has still sent.
  const converted = (one: ClientDraft) => ({
    ...one,
    selectedGroupIds: convert(one.selectedGroupIds),
    tries: one.tries ?? [],
  })
  const common = { ...table.common, groupIds: convert(table.common.groupIds) }
  return { ...input, draft: converted(draft), table: { common, rows: table.rows.map(converted) } }
}

/** What stands in the Add Clients dialog. It outlasts the page. `opening` is another one each time the dialog opens. */
export function useClientDrafts(opening: string) {
  const { values, change, reset } = useKeptInput('add-clients', blankInput)
  const form: KeptForm = {
    subject: 'add-clients',
    read: () => withGroupIds(values, asList),
    restore: (typed) => change(withGroupIds(typed as Input, asSet)),
  }

  /**
   * The drafts as they are sent now. Null where the button would change or double somebody whom the dialog, with the clients
   * it has `shown`, hasn't named: after a failure the list may not have been read again. By now it is.
   */
  async function tried(drafts: ClientDraft[], orgId: string, shown: Client[]): Promise<ClientDraft[] | null> {
    const mayBeStored = drafts.some(({ tries }) => tries)
    const clients = mayBeStored ? await queryClient.fetchQuery({ ...clientsQuery(orgId), staleTime: 0 }) : shown
    const namedBy = (one: ClientDraft, known: Client[]) => {
      // The table takes doubles without a word.
      const { sameName, sameEmail } = values.isBulk ? {} : doublesOf(one, opening, known)
      return [clientChangedBy(one, opening, known), sameName, sameEmail]
    }
    const isUnnamed = (one: ClientDraft) => {
      const named = namedBy(one, shown)
      return namedBy(one, clients).some((client, line) => client && !named[line])
    }
    if (drafts.some(isUnnamed)) return null
    const sent = new Map(drafts.map((draft) => [draft.id, triedDraft(draft, opening, clients)]))
    const asSent = (one: ClientDraft) => sent.get(one.id) ?? one
    // Kept before they are sent: the page may be lost before the answer.
    change(({ draft, table }) => ({ draft: asSent(draft), table: { ...table, rows: table.rows.map(asSent) } }))
    return [...sent.values()]
  }

  return { values, change, reset, form, tried }
}
