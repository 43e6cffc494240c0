/*
 * Holds the state of a form that writes one template's questions into the logs of several clients.
 * The choice of template and clients is kept input, and queries supply the lists to choose from
 * and mark the clients who already have a log. Pressing assign doesn't rely on those cached
 * answers: it reads template, library and logs again, asks once more if logs would be replaced,
 * and only then writes one log per client.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import { toggled } from '@/lib/base/lists'
import { clientsQuery } from '@/lib/client/cache'
import { queryClient } from '@/lib/core/cache'
import { saveClientDailyLogConfig } from '@/lib/daily-data/api'
import {
  clientDailyLogChanged,
  clientDailyLogConfigQuery,
  coachLibraryQuery,
  dailyLogTemplatesQuery,
} from '@/lib/daily-data/cache'
import { type CoachLibrary, collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { type DailyLogConfig, type DailyLogTemplate, questionsFromTemplate } from '@/lib/daily-data/dailyLog'

/**
 * All that one run writes from, read together just before, so that the mutation doesn't depend on
 * what the screen shows meanwhile.
 */
interface Assignment {
  template: DailyLogTemplate
  library: CoachLibrary
  clients: { id: string; log: DailyLogConfig | null }[]
}

/** What these clients are asked now, read anew: their columns are kept, and replacing a log is asked about. */
const readLogs = (clientIds: string[]) =>
  Promise.all(
    clientIds.map(async (id) => ({
      id,
      log: await queryClient.fetchQuery({ ...clientDailyLogConfigQuery(id), staleTime: 0 }),
    })),
  )

const blank = () => ({ templateId: '', clientIds: [] as string[] })

/** Gives the questions of one template to any number of clients. */
export function useAssignDailyLog(orgId: string, fixedTemplateId: string | undefined, open: boolean) {
  const kept = useKeptInput('assign-daily-log', blank)
  const { clientIds } = kept.values
  const templateId = fixedTemplateId ?? kept.values.templateId
  /** How many logs would be replaced; 0 until the coach has been asked about it. */
  const [replaced, setReplaced] = useState(0)

  const clients = useQuery({ ...clientsQuery(orgId), enabled: open && Boolean(orgId) })
  const templates = useQuery({ ...dailyLogTemplatesQuery(orgId), enabled: open && Boolean(orgId) })
  const library = useQuery({ ...coachLibraryQuery(orgId), enabled: open && Boolean(orgId) })
  const libraryKeys = useMemo(() => collectLibraryKeys(library.data), [library.data])
  // `filter` makes a new array, so sorting it leaves the cached list of clients in its own order.
  const active = useMemo(
    () =>
      (clients.data ?? [])
        .filter((client) => client.status === 'active')
        .sort((a, b) => (a.full_name ?? '').localeCompare(b.full_name ?? '')),
    [clients.data],
  )
  // Kept input can name clients who are no longer active; they drop out here. While the clients
  // load, nobody counts as selected.
  const selected = clientIds.filter((id) => active.some((client) => client.id === id))
  const existing = useQuery({
    queryKey: ['existing-daily-log-configs', selected],
    queryFn: () => readLogs(selected),
    enabled: open && selected.length > 0,
    // Each tick changes the query key. Showing the previous answer meanwhile keeps the marks of
    // the other clients from vanishing until the new one arrives.
    placeholderData: (previous) => previous,
  })
  const withLog = new Set(existing.data?.filter(({ log }) => log).map(({ id }) => id))

  const writing = useMutation({
    mutationFn: async ({ template, library, clients }: Assignment) => {
      // Computed from the library in the argument, which was read anew, and not from the keys
      // above, which may be older.
      const libraryKeys = collectLibraryKeys(library)
      const writes = clients.map(async ({ id, log }) => {
        const config = {
          ...questionsFromTemplate(template, libraryKeys, log),
          org_id: orgId,
          client_id: id,
          sections_json: log?.sections_json ?? [],
          column_groups_json: log?.column_groups_json ?? [],
        }
        await saveClientDailyLogConfig(id, config, log)
        // Runs per client as soon as that log is saved, so those who succeeded are refreshed even
        // when another client's write fails.
        void clientDailyLogChanged(id)
      })
      // Each is given its chance before the first failure is told.
      const failed = (await Promise.allSettled(writes)).find((result) => result.status === 'rejected')
      // Rejecting here also rejects `assign`, which then neither reports success nor resets:
      // template and selection stay for another try.
      if (failed) throw failed.reason
    },
    meta: { failed: 'The daily log could not be assigned to every client', title: 'Error' },
  })

  function toggleClient(id: string) {
    // A confirmation holds only for the selection it was given for.
    setReplaced(0)
    kept.change(({ clientIds }) => ({ clientIds: toggled(clientIds, id) }))
  }

  function reset() {
    kept.reset()
    setReplaced(0)
  }

  /** False to stay open: the coach has to confirm that logs are replaced. */
  async function assign() {
    const [template, freshLibrary, logs] = await Promise.all([
      queryClient
        .fetchQuery({ ...dailyLogTemplatesQuery(orgId), staleTime: 0 })
        .then((all) => all.find((one) => one.id === templateId)),
      queryClient.fetchQuery({ ...coachLibraryQuery(orgId), staleTime: 0 }),
      readLogs(selected),
    ])
    // The template may have been deleted since it was chosen, or no active client may be selected:
    // nothing is written and the form stays open.
    if (!template || logs.length === 0) return false
    const withLogNow = logs.filter(({ log }) => log).length
    // With five clients of whom two have logs, the first press finds 2 > 0, stores 2 and stops.
    // The second finds 2 > 2 false and writes. Had a third client got a log in between, 3 > 2
    // would ask again.
    if (withLogNow > replaced) {
      setReplaced(withLogNow)
      return false
    }
    await writing.mutateAsync({ template, library: freshLibrary, clients: logs })
    toast.success('Daily log assigned', {
      description: `Assigned "${template.name}" to ${logs.length} client(s).`,
    })
    reset()
  }

  return {
    templates,
    libraryKeys,
    template: templates.data?.find((one) => one.id === templateId),
    chooseTemplate: (templateId: string) => kept.change({ templateId }),
    clients: { query: clients, active },
    selected,
    withLog,
    toggleClient,
    replaced,
    assign,
    input: { ...kept, reset },
  }
}
