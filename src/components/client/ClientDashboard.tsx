/*
 * Puts together a client's start page from cards that load their own data, given the client's and
 * the organisation's id. The page itself keeps what spans several parts: which overlay is open,
 * and the counters by which the add buttons in the card headers reach the lists below them. The
 * setup area on top depends on progress, a large card until setup is completed and a bar after
 * that. The three overlays are loaded by dynamic import and share one Suspense boundary at the
 * end.
 */
import { FolderOpen, NotebookPen, Plus, Target, TriangleAlert } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { useNavigate } from 'react-router'
import { PhaseTargetsCard } from '@/components/goals/PhaseTargetsCard'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useClientSetupProgress } from '@/hooks/client/setup/useClientSetup'
import { useClientLimitations } from '@/hooks/client/useClientLimitations'
import { useClientNotes } from '@/hooks/client/useClientNotes'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { clientPath } from '@/lib/client/links'
import type { Client } from '@/lib/client/records'
import type { SetupSectionKey } from '@/lib/client/setupSections'
import { CollapsibleCard } from './CollapsibleCard'
import { ClientDocuments } from './documents/ClientDocuments'
import { CoachNotesList } from './notes/CoachNotesList'
import { LimitationsList } from './notes/LimitationsList'
import { ClientSetupBar } from './setup/ClientSetupBar'
import { InitialSetupCard } from './setup/InitialSetupCard'

/**
 * The modules export by name, so each loader picks its component out of the module. They stay out
 * of the page's own bundle until they are asked for.
 */
const ClientSetupDrawer = preloadable(async () => (await import('./setup/ClientSetupDrawer')).ClientSetupDrawer)
const CoachingPhaseDialog = preloadable(async () => (await import('./CoachingPhaseDialog')).CoachingPhaseDialog)
const NewPhaseEditor = preloadable(async () => (await import('@/components/goals/NewPhaseEditor')).NewPhaseEditor)

interface ClientDashboardProps {
  client: Client
  orgId: string
}

/** A client at a glance: setup, phase and targets, and what coaches wrote down and stored. */
export function ClientDashboard({ client, orgId }: ClientDashboardProps) {
  // Matters just for the two add buttons in the card headers, which a phone doesn't get; the
  // counters below then stay at 0.
  const isPhone = usePhoneLayout()
  const navigate = useNavigate()
  const person = { clientId: client.id, orgId }
  // The large card needs both loaded and not completed. While progress is still loading the bar is
  // shown, so a client whose setup is done doesn't see the card flash up first.
  const { loaded, completed } = useClientSetupProgress(client.id, orgId)
  // Read here for the count in the card's header and, with the limitations, to keep the lower
  // cards invisible while either is loading. Invisible elements still take up their space, unlike
  // ones that aren't rendered.
  const notes = useClientNotes(client.id)
  const limitations = useClientLimitations(client.id)
  // A counter and not a flag: each click raises it, from 0 to 1 to 2, so the list sees a new value
  // every time. A boolean set to true would look unchanged on the second click.
  const [addedNotes, setAddedNotes] = useState(0)
  const [addedLimitations, setAddedLimitations] = useState(0)

  // The subject is the section to open first. The setup card passes none, while the setup bar gets
  // openDrawer itself and can name a section.
  const drawer = useDialog<SetupSectionKey | undefined>()
  // The first opening may have to wait for the drawer's code. Within a transition React keeps what
  // is already on screen in the meantime, where an urgent update would switch the shared boundary
  // to its empty fallback and hide another overlay in it.
  const openDrawer = (section?: SetupSectionKey) => startTransition(() => drawer.show(section))
  // This dialog and the drawer are rendered from wasOpened, so their code isn't needed before the
  // first opening; whether they are open comes in through the handle's props.
  const phases = useDialog()
  // Unlike the other two, the editor is mounted only while this is true. Closing it unmounts it,
  // so local state is gone and the next phase starts from a fresh editor.
  const [isStartingPhase, setIsStartingPhase] = useState(false)
  // Shared by the targets card and the coaching phase dialog, so both lead to the same editor. It
  // is a transition for the same reason as the drawer's.
  const startPhase = () => startTransition(() => setIsStartingPhase(true))

  return (
    <div className="@container flex flex-col gap-3">
      {loaded && !completed ? (
        <InitialSetupCard client={client} orgId={orgId} onOpenDrawer={() => openDrawer()} />
      ) : (
        <ClientSetupBar {...person} onOpen={openDrawer} />
      )}
      <div className="grid grid-cols-1 @4xl:grid-cols-[2fr_3fr] items-start gap-3">
        <CollapsibleCard title="Phase & Targets" icon={<Target />} tone="training">
          <PhaseTargetsCard
            {...person}
            onChangePhase={() => startTransition(() => phases.show())}
            onStartPhase={startPhase}
            // Another time makes another link, so the tab opens again after the coach has left it.
            onTimeline={() => navigate(`${clientPath(client.id, 'roadmap')}&t=${Date.now()}`)}
          />
        </CollapsibleCard>
        <div className="flex min-w-0 flex-col gap-3">
          <CollapsibleCard
            title="Coach Notes"
            icon={<NotebookPen />}
            tone="checkin"
            count={notes.data?.length}
            headerAction={!isPhone && <AddButton label="Add Note" onClick={() => setAddedNotes(addedNotes + 1)} />}
          >
            <CoachNotesList {...person} addTrigger={addedNotes} />
          </CollapsibleCard>
          {/* Both keep their places: they show once the lists above and in them have their height. */}
          <div className={cn('flex flex-col gap-3', (notes.isLoading || limitations.isLoading) && 'invisible')}>
            <CollapsibleCard
              title="Limitations / Injuries"
              icon={<TriangleAlert />}
              tone="cardio"
              count={limitations.data?.length}
              headerAction={
                !isPhone && <AddButton label="Add" onClick={() => setAddedLimitations(addedLimitations + 1)} />
              }
            >
              <LimitationsList {...person} addTrigger={addedLimitations} />
            </CollapsibleCard>
            <CollapsibleCard title="Client Documents" icon={<FolderOpen />} tone="weight">
              <ClientDocuments {...person} />
            </CollapsibleCard>
          </div>
        </div>
      </div>
      <Suspense>
        {drawer.wasOpened && (
          <ClientSetupDrawer {...drawer.props} initialSection={drawer.subject} client={client} orgId={orgId} />
        )}
        {phases.wasOpened && <CoachingPhaseDialog {...phases.props} {...person} onNewPhase={startPhase} />}
        {isStartingPhase && <NewPhaseEditor {...person} onClose={() => setIsStartingPhase(false)} />}
      </Suspense>
    </div>
  )
}

/**
 * Knows nothing of notes or limitations: the caller's onClick raises the counter that belongs to
 * its list.
 */
const AddButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="outline" size="sm" onClick={onClick}>
    <Plus />
    {label}
  </Button>
)
