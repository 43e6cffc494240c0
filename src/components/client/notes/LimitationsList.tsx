/*
 * Loads a client's limitations and draws them for a desk or a phone, with one editor dialog shared
 * by the rows and the add buttons. Loading and a failed first load are dealt with before either
 * layout is drawn, so the layouts deal with nothing but a list. They call openEditor with a
 * limitation to change it, or with null for a new one. A desk row can also pin without the dialog,
 * through a mutation of its own.
 */
import { Pin, TriangleAlert } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { MobileList, MobileListAddRow, MobileListEmpty } from '@/components/ui/phone/MobileList'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useAddTrigger } from '@/hooks/client/useAddTrigger'
import { useClientLimitations, usePinClientLimitation } from '@/hooks/client/useClientLimitations'
import { useExpanded } from '@/hooks/client/useExpanded'
import { useRevealed } from '@/hooks/client/useRevealed'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { ClientLimitation } from '@/lib/client/limitations'
import { firstTextLine } from '@/lib/client/pinnedFirst'
import { LoadMoreDivider } from './LoadMoreDivider'
import { NoteRow } from './NoteRow'
import { PhoneNoteRow } from './PhoneNoteRow'

/**
 * The import resolves to a whole module, so the component is picked out of it before preloadable
 * gets it.
 */
const LimitationDialog = preloadable(async () => (await import('./LimitationDialog')).LimitationDialog)

interface LimitationsListProps {
  clientId: string
  orgId: string
  /** Raised by a button outside the list that adds a limitation. */
  addTrigger?: number
}

/** A client's health restrictions and injuries. */
export function LimitationsList({ clientId, orgId, addTrigger = 0 }: LimitationsListProps) {
  const isPhone = usePhoneLayout()
  const limitations = useClientLimitations(clientId)
  const editor = useDialog<ClientLimitation | null>()
  // Runs as a transition, so the list can stay on screen while the dialog's code arrives, instead
  // of giving way to an empty fallback.
  const openEditor = (limitation: ClientLimitation | null) => startTransition(() => editor.show(limitation))
  // Has to stand above the early returns: React needs the same hooks in the same order on each
  // render, loaded or not.
  useAddTrigger(addTrigger, () => openEditor(null))

  // Neither this return nor the next draws the editor, so the dialog can be on screen only once
  // there is a list beneath it.
  if (limitations.isLoading) return <Spinner label="Loading" className="mx-auto my-4 block text-muted-foreground" />
  if (limitations.isLoadingError) return <LoadFailed inline what="Limitations" onRetry={limitations.refetch} />
  // The two layouts are different component types, so a switch between phone and desk mounts the
  // other one afresh. The editor belongs to this component and lives through the switch.
  const List = isPhone ? PhoneLimitations : DeskLimitations
  return (
    <>
      <List clientId={clientId} limitations={limitations.data ?? []} openEditor={openEditor} />
      <Suspense>
        {editor.wasOpened && (
          <LimitationDialog {...editor.props} clientId={clientId} orgId={orgId} editingLimitation={editor.subject} />
        )}
      </Suspense>
    </>
  )
}

/**
 * The limitations are the full list, empty but never undefined; each layout cuts it down to the
 * shown part itself.
 */
interface ListProps {
  clientId: string
  limitations: ClientLimitation[]
  openEditor: (limitation: ClientLimitation | null) => void
}

function DeskLimitations({ clientId, limitations, openEditor }: ListProps) {
  const { shown, divider } = useRevealed(limitations)
  const { isExpanded, toggle } = useExpanded()
  // Bound to the client once for the whole list; a row then hands its entire limitation to the
  // mutation, not just an id.
  const pin = usePinClientLimitation(clientId)

  // Comes after the hooks, for the same reason as in the parent. Limitations have no filter, so an
  // empty list can only mean that none are recorded, and the link to add one needs no further
  // test.
  if (limitations.length === 0) {
    return (
      <div className="flex flex-col items-center gap-1 py-4 text-center text-muted-foreground text-sm">
        <TriangleAlert className="size-5" aria-hidden="true" />
        No limitations recorded
        <Button variant="link" size="sm" onClick={() => openEditor(null)}>
          Add first limitation
        </Button>
      </div>
    )
  }
  return (
    <div className="flex flex-col gap-3">
      <ul className="flex flex-col gap-1.5">
        {shown.map((limitation) => (
          <NoteRow
            key={limitation.id}
            note={limitation}
            pinClassName="text-destructive"
            expanded={isExpanded(limitation.id)}
            onToggleExpand={() => toggle(limitation.id)}
            onEdit={() => openEditor(limitation)}
            onQuickPin={() => pin.mutate(limitation)}
          />
        ))}
      </ul>
      <LoadMoreDivider {...divider} />
    </div>
  )
}

/**
 * Takes no clientId, because nothing is pinned in place here: a row that may be changed opens the
 * form, and the switch there does it. A row's second line is the first line of its details;
 * without one, a pinned row says 'Active limitation' and an unpinned row has no second line.
 */
function PhoneLimitations({ limitations, openEditor }: ListProps) {
  const { shown, divider } = useRevealed(limitations)
  return (
    <MobileList>
      {shown.length === 0 && <MobileListEmpty>No limitations recorded</MobileListEmpty>}
      {shown.map((limitation) => (
        <PhoneNoteRow
          key={limitation.id}
          note={limitation}
          icon={
            <ToneIcon tone="cardio" shape="circle">
              {limitation.pinned ? <Pin /> : <TriangleAlert />}
            </ToneIcon>
          }
          sublabel={firstTextLine(limitation.content) || (limitation.pinned ? 'Active limitation' : undefined)}
          onOpen={() => openEditor(limitation)}
        />
      ))}
      <LoadMoreDivider {...divider} tall />
      <MobileListAddRow label="Add limitation" onClick={() => openEditor(null)} />
    </MobileList>
  )
}
