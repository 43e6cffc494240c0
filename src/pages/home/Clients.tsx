/*
 * Connects the client list with its filters, sort order, selection and dialogs. Filters and sort
 * go into `useClientList`, which returns all `clients` as well as the `shown` ones; the table or
 * cards draw `shown`, while the selection is kept over `clients`. Row tools and the bulk bar share
 * one set of actions built on that selection. The dialogs load as separate chunks, fetched ahead
 * once the list is known and opened inside transitions.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Search, UserPlus } from 'lucide-react'
import { Suspense, startTransition, useEffect, useMemo } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { ClientCards } from '@/components/home/clients/ClientCards'
import { ClientConfirmations } from '@/components/home/clients/ClientConfirmations'
import { ClientsBulkBar } from '@/components/home/clients/ClientsBulkBar'
import { ClientsFilterBar } from '@/components/home/clients/ClientsFilterBar'
import { ClientsPhoneToolbar } from '@/components/home/clients/ClientsPhoneToolbar'
import { ClientsTable } from '@/components/home/clients/ClientsTable'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { preloadable } from '@/components/ui/preloadable'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useOrgId } from '@/hooks/core/useOrgId'
import { exportClientsCsv } from '@/hooks/home/clients/exportClients'
import { useClientActions } from '@/hooks/home/clients/useClientActions'
import { useClientFilters } from '@/hooks/home/clients/useClientFilters'
import { useClientList } from '@/hooks/home/clients/useClientList'
import { isPhoneLayout, usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { useEntryState } from '@/hooks/useEntryState'
import { useListSelection } from '@/hooks/useListSelection'
import { usePersistedState } from '@/hooks/usePersistedState'
import { type Sort, toggledSort } from '@/hooks/useTableSort'
import { pluralize } from '@/lib/base/text'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { CLIENT_SORT_OPTIONS } from '@/lib/home/clients/list'
import { tagsQuery } from '@/lib/tags/cache'

/**
 * The dynamic imports keep the dialogs out of the page's own chunk. Each one picks a named export
 * from its module, and `preload` can fetch it before it is first rendered.
 */
const AddClientsDialog = preloadable(async () => (await import('@/components/home/AddClientsDialog')).AddClientsDialog)
const BulkMessageDialog = preloadable(
  async () => (await import('@/components/home/clients/message/BulkMessageDialog')).BulkMessageDialog,
)
const InboxDialog = preloadable(async () => (await import('@/components/chat/InboxDialog')).InboxDialog)

/** Once the list has stood for a moment: on a slow connection a click would seem to do nothing for a second or two. */
function fetchDialogsSoon() {
  const dialogs = [AddClientsDialog, BulkMessageDialog, InboxDialog]
  // `allSettled` lets one failed download neither stop the others nor surface as an unhandled
  // rejection. The returned function cancels the timer, so leaving within 1.5 seconds fetches
  // nothing.
  const timer = setTimeout(() => Promise.allSettled(dialogs.map((dialog) => dialog.preload())), 1500)
  return () => clearTimeout(timer)
}

/** How the parts of the page enter, one after another. */
const RISING = 'transition duration-200 ease-out starting:translate-y-2.5 starting:opacity-0'

const INITIAL_SORT: Sort = { key: 'health', dir: 'desc' }

/** Every client of the practice: who they are, how they are doing, and what can be done with one or many. */
export default function Clients() {
  const isPhone = usePhoneLayout()
  const ownOrgId = useOrgId()
  // Queries and actions work with the fallback when there is no own id, whereas `AddClientsDialog`
  // receives `ownOrgId` as it is.
  const orgId = ownOrgId || FALLBACK_ORG_ID
  const filtering = useClientFilters()
  const { filters, isFiltered } = filtering
  const [sort, setSort] = useEntryState('sort', () => INITIAL_SORT)
  // The layout is read here only to pick the starting view: cards on a phone, the table elsewhere.
  const [view, setView] = usePersistedState<'table' | 'cards'>('clients-view', isPhoneLayout() ? 'cards' : 'table')
  const { clients, shown, archivedCount, isPending, isError, error, refetch, isFetching } = useClientList(
    orgId,
    filters,
    sort,
  )
  const { data: tags = [] } = useQuery(tagsQuery(orgId, 'client'))
  // A failed refetch still counts as known when clients are there from before: with 12 loaded
  // clients and an error this is true, after a failed first load it is false. The subtitle and the
  // preloading depend on it.
  const isKnown = !isPending && (!isError || clients.length > 0)
  // What is done to the selection also reaches those whom a filter hides.
  const selection = useListSelection(useMemo(() => clients.map((client) => client.id), [clients]))
  const selected = clients.filter((client) => selection.isSelected(client.id))

  // The effect passes on the cleanup of `fetchDialogsSoon`, so the timer is cancelled when the
  // page unmounts or the list stops being known.
  useEffect(() => (isKnown ? fetchDialogsSoon() : undefined), [isKnown])
  const adding = useAddingClients()
  const chat = useDialog<string>()
  const composer = useDialog()
  // As transitions they show as soon as they have loaded; React holds back what replaces a placeholder.
  const openChat = (clientId: string) => startTransition(() => chat.show(clientId))
  const openComposer = () => startTransition(() => composer.show())
  const addClient = () => startTransition(() => adding.show())
  const actions = useClientActions(orgId, selection, selected, openChat)
  /** Selects exactly the shown clients, or nobody when they are the selection already. */
  const handleSelectAll = () => {
    // Suppose a and b are shown while a, b and a hidden c are selected: the lengths 3 and 2
    // differ, so everything is cleared and a and b are selected, which drops c. A second call
    // finds the same set and only clears. Comparing lengths alone would not do, since two sets of
    // equal size can hold different clients.
    const shownIds = shown.map((item) => item.client.id)
    const isSame = selected.length === shownIds.length && shownIds.every(selection.isSelected)
    selection.clear()
    if (!isSame) selection.select(shownIds, true)
  }
  const handleMessageSelected = () => {
    // Exactly one selected client opens the conversation with that client; any other number opens
    // the bulk composer.
    const [only, ...others] = selected
    if (only && others.length === 0) openChat(only.id)
    else openComposer()
  }

  // The toolbar and filter bar call the view `list` where this page stores `table`, so the name is
  // translated in both directions here.
  const filterProps = {
    state: filtering,
    tags,
    viewMode: view === 'table' ? ('list' as const) : view,
    onViewModeChange: (mode: 'list' | 'cards') => setView(mode === 'list' ? 'table' : mode),
  }
  // Table and cards take the same props, including what stands in for an empty list. A load error
  // takes precedence there over the hints for having no clients. The type is passed on only if the
  // practice has some client, so that a new practice gets the general wording.
  const listProps = {
    items: shown,
    selectedIds: selection.selectedIds,
    openIds: actions.openIds,
    tools: actions.tools,
    loading: isPending,
    empty: isError ? (
      <LoadFailed what="Clients" error={error} onRetry={refetch} busy={isFetching} />
    ) : (
      <NoClients
        isFiltered={isFiltered}
        archivedCount={archivedCount}
        type={clients.length > 0 ? filters.type : undefined}
        onClear={filtering.clear}
        onAdd={addClient}
      />
    ),
  }

  // `hiddenCount` is the selected clients minus those of them that are shown: 5 selected with 3 in
  // view gives 2. The dialogs are not mounted until they are first opened, and `Suspense` has no
  // fallback, so nothing takes their place while a chunk loads. Sending a bulk message clears the
  // selection.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Clients"
        subtitle={isKnown ? countText(shown.length, clients.length) : '\u00a0'}
        className={RISING}
        actions={
          !isPhone && (
            <Button onClick={addClient}>
              <Plus /> Add Client
            </Button>
          )
        }
      />
      <Tabs value={filters.type} onValueChange={filtering.setType} className={`${RISING} delay-30`}>
        <TabsList>
          <TabsTrigger value="coaching">Coaching</TabsTrigger>
          <TabsTrigger value="program">Program</TabsTrigger>
        </TabsList>
      </Tabs>
      <div className={`${RISING} delay-60`}>
        {isPhone ? (
          <ClientsPhoneToolbar
            {...filterProps}
            sort={{
              options: CLIENT_SORT_OPTIONS,
              value: sort.key,
              dir: sort.dir,
              // The phone toolbar hands over key and direction together, whereas a click on a
              // table column works out the next sort from the current one through `toggledSort`.
              onChange: (key, dir) => setSort({ key, dir }),
            }}
            onAdd={addClient}
          />
        ) : (
          <ClientsFilterBar {...filterProps} />
        )}
      </div>
      <div className={`${RISING} delay-90`}>
        {view === 'cards' ? (
          <ClientCards {...listProps} />
        ) : (
          <ClientsTable
            {...listProps}
            sortKey={sort.key}
            sortDir={sort.dir}
            onSort={(column) => setSort(toggledSort(sort, column))}
            onSelectAll={handleSelectAll}
          />
        )}
      </div>

      <ClientsBulkBar
        orgId={orgId}
        selected={selected}
        hiddenCount={selected.length - shown.filter(({ client }) => selection.isSelected(client.id)).length}
        onTag={actions.tools.onTag}
        onMessage={handleMessageSelected}
        onPause={actions.pauseSelected}
        onResume={actions.resumeSelected}
        onArchive={actions.archiveSelected}
        onExport={() => exportClientsCsv(selected)}
        onClear={selection.clear}
      />
      <ClientConfirmations question={actions.question} />
      <Suspense>
        {adding.wasOpened && <AddClientsDialog {...adding.props} orgId={ownOrgId} />}
        {composer.wasOpened && (
          <BulkMessageDialog {...composer.props} orgId={orgId} clients={selected} onSent={selection.clear} />
        )}
        {chat.subject && <InboxDialog {...chat.props} clientId={chat.subject} />}
      </Suspense>
    </div>
  )
}

/**
 * With 12 clients of which 12 are shown this reads “12 total clients”, with 5 shown “Showing 5 of
 * 12 clients”.
 */
const countText = (shown: number, all: number) =>
  shown === all ? `${all} total clients` : `Showing ${shown} of ${all} clients`

/** The dialog for new clients. `?new=1` in the URL opens it once. */
function useAddingClients() {
  const adding = useDialog()
  const { show } = adding
  const { pathname } = useLocation()
  const [params, setParams] = useSearchParams()
  // The path is checked as well, so `new=1` on another route does not open this dialog.
  const isAsked = pathname === '/clients' && params.get('new') === '1'

  // Removing the parameter turns `isAsked` false, so the next run returns early and the dialog is
  // not reopened after it is closed. Only `new` is deleted, which leaves search and other
  // parameters in place. `replace` keeps the address with `new=1` out of the history, where going
  // back would open the dialog again.
  useEffect(() => {
    if (!isAsked) return
    startTransition(() => show())
    setParams(
      (before) => {
        before.delete('new')
        return before
      },
      { replace: true },
    )
  }, [isAsked, show, setParams])

  return adding
}

interface NoClientsProps {
  isFiltered: boolean
  /** Archived clients who match. */
  archivedCount: number
  /** None while the practice has no client at all. */
  type?: string
  onClear: () => void
  onAdd: () => void
}

function NoClients({ isFiltered, archivedCount, type, onClear, onAdd }: NoClientsProps) {
  // Filters are checked first, so even a practice without clients gets the filter message while
  // one is active. A count of 1 takes the verb “matches”, a count of 3 “match”, and 0 gives the
  // general advice instead.
  if (isFiltered) {
    return (
      <EmptyState
        icon={<Search />}
        title="No clients match these filters"
        description={
          archivedCount > 0
            ? `${pluralize(archivedCount, 'archived client')} ${archivedCount === 1 ? 'matches' : 'match'}. Choose the status “Archived” to see them.`
            : 'Try another search or clear the filters.'
        }
        action={{ label: 'Clear all filters', onClick: onClear }}
      />
    )
  }
  // Without filters, a given `type` means that clients exist but none of the chosen tab's type.
  return (
    <EmptyState
      icon={<UserPlus />}
      title={type ? `No ${type} clients yet` : 'No clients yet'}
      description={type ? 'Clients of this type show here once you add one.' : 'Add your first client to get started.'}
      action={{ label: 'Add Client', onClick: onAdd }}
    />
  )
}
