/*
 * Shows a client's setup in a side sheet as folding sections, each with an icon, a one-line
 * summary and the panel that edits it, followed by a payment part that does not fold. The key of
 * the open section is the main state; toggle changes it only after the leave question has been
 * answered. The panels share one set of guards through a provider, and toggle searches the same
 * set for unsaved input. The summaries come from the status hook and the count of assigned forms,
 * so they can be shown without opening a section.
 */
import { CalendarCheck, ClipboardList, CreditCard, IdCard, ListChecks, Settings2, Users } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { FoldSection } from '@/components/ui/FoldSection'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { TONE_TEXT_CLASSES, type Tone } from '@/components/ui/tones'
import { type ClientSetupStatus, useClientSetupStatus } from '@/hooks/client/setup/useClientSetup'
import { type DirtyGuard, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { useClientFormAssignments } from '@/hooks/forms/useFormAssignments'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { Client } from '@/lib/client/records'
import { SETUP_DRAWER_SECTIONS, type SetupSectionKey } from '@/lib/client/setupSections'
import { CheckInAssignmentPanel } from '../checkIn/CheckInAssignmentPanel'
import { DailyLogConfigPanel } from '../checkIn/DailyLogConfigPanel'
import { ClientGroupsPanel } from '../record/ClientGroupsPanel'
import { ClientInfoFields } from '../record/ClientInfoFields'
import { ClientSettingsPanel } from '../record/ClientSettingsPanel'
import { PanelHeading } from '../record/PanelHeading'
import { ClientOtherFormsPanel } from './ClientOtherFormsPanel'
import { ClientPaymentPanel } from './ClientPaymentPanel'

/**
 * Being a Record over the section keys, this does not compile when a key is added without an icon
 * and a tone. The bodies below are held to the same rule.
 */
const ICONS: Record<SetupSectionKey, { icon: typeof Users; tone: Tone }> = {
  checkin: { icon: CalendarCheck, tone: 'checkin' },
  'daily-log': { icon: ListChecks, tone: 'steps' },
  'other-forms': { icon: ClipboardList, tone: 'photos' },
  groups: { icon: Users, tone: 'wellness' },
  'client-info': { icon: IdCard, tone: 'weight' },
  settings: { icon: Settings2, tone: 'sleep' },
}

interface ClientSetupDrawerProps extends DialogProps {
  /**
   * Read only when the state is first made: a new value while the sheet stays mounted does not
   * move the open section. Without it all sections start folded.
   */
  initialSection?: SetupSectionKey
  client: Client
  orgId: string
}

/** The side sheet with everything that a client was set up with. One section is open at a time. */
export const ClientSetupDrawer = resetOnClose(function SetupDrawer({
  initialSection,
  client,
  orgId,
  ...sheet
}: ClientSetupDrawerProps) {
  const status = useClientSetupStatus(client.id, orgId)
  const { data: assignments = [] } = useClientFormAssignments(client.id)
  // Counts the assignments whose form is present and is not a check-in. Until the assignments
  // arrive the list is empty, so the count is 0 and the summary reads 'none'.
  const otherForms = assignments.filter(({ form }) => form && form.category !== 'check_in').length
  const [section, setSection] = useState<SetupSectionKey | null>(initialSection ?? null)
  // The initialiser makes the Set once. The provider and toggle must work on this same object in
  // every render, or guards entered earlier would not be found.
  const [guards] = useState(() => new Set<DirtyGuard>())
  const leaving = useLeaveConfirm()

  // Pressing the open section folds it, and pressing another replaces it. With 'client-info' open,
  // a press on 'checkin' gives 'checkin', and a second press gives null. If the coach decides to
  // stay, the section is left as it is.
  async function toggle(key: SetupSectionKey) {
    if (await leaving.confirmLeave(findDirtyGuard(guards))) setSection(key === section ? null : key)
  }

  const person = { clientId: client.id, orgId }
  // Plain functions that are called, not rendered as components. As component types they would be
  // new on each render, and React would mount the panels afresh and drop what was typed.
  const bodies: Record<SetupSectionKey, () => ReactNode> = {
    checkin: () => <CheckInAssignmentPanel client={client} orgId={orgId} />,
    'daily-log': () => <DailyLogConfigPanel {...person} />,
    'other-forms': () => <ClientOtherFormsPanel client={client} orgId={orgId} />,
    groups: () => <ClientGroupsPanel {...person} />,
    'client-info': () => <ClientInfoFields client={client} />,
    settings: () => <ClientSettingsPanel {...person} />,
  }

  return (
    <Sheet {...sheet}>
      <SheetContent
        aria-describedby={undefined}
        className="w-full gap-0 p-0 sm:max-w-lg max-md:p-0 phone:pb-(--safe-bottom)"
      >
        <SheetTitle className="border-border border-b px-5 pt-6 pb-4 max-md:pt-5">Setup & Settings</SheetTitle>
        <ViewOnlyNote right="can_manage_clients" className="mx-5 my-3" />
        <DirtyGuardsProvider guards={guards}>
          {SETUP_DRAWER_SECTIONS.map(({ key, label }) => {
            // The icon is renamed with a capital letter because JSX reads a lower-case tag as an
            // HTML element.
            const { icon: Icon, tone } = ICONS[key]
            return (
              <FoldSection
                key={key}
                open={key === section}
                onToggle={() => toggle(key)}
                testId={`setup-section-${key}`}
                label={
                  <span className="flex items-center gap-2">
                    <Icon className={cn('size-4 shrink-0', TONE_TEXT_CLASSES[tone])} aria-hidden="true" />
                    {label}
                  </span>
                }
                summary={summaryOf(key, status, otherForms)}
                className="px-2"
              >
                <div className="pt-1 pb-2">{bodies[key]()}</div>
              </FoldSection>
            )
          })}
        </DirtyGuardsProvider>
        <section className="border-border border-t px-5 py-3">
          <PanelHeading icon={<CreditCard />} title="Payment" />
          <ClientPaymentPanel clientId={client.id} />
        </section>
        {leaving.dialog}
      </SheetContent>
    </Sheet>
  )
})

/** What a folded section holds. */
function summaryOf(key: SetupSectionKey, status: ClientSetupStatus, otherForms: number): string {
  // Each key returns, so no default is needed; with strict null checks a new key without a case is
  // a compile error.
  switch (key) {
    case 'checkin':
      // Comes before the look at the state, so the mode 'none' wins whatever the check-in status
      // holds.
      if (status.checkInMode === 'none') return 'none for this client'
      if (status.checkin.state !== 'done') return status.checkin.value
      // Empty parts are dropped before joining, so the dot only stands between two texts: 'Weekly'
      // with the form 'Habits' gives 'Weekly · Habits', and without a form name just 'Weekly'.
      return [status.checkin.value, status.checkinFormName].filter(Boolean).join(' · ')
    case 'daily-log':
      return status.dailyLog.value
    case 'other-forms':
      return otherForms > 0 ? `${otherForms} sent` : 'none'
    case 'groups':
      // Tells a missing list from an empty one: without a list the summary is blank, while an
      // empty list joins to an empty text and becomes 'none'.
      return status.groupNames ? status.groupNames.join(', ') || 'none' : ''
    case 'client-info':
      return status.clientInfo.state === 'done' ? 'complete' : status.clientInfo.value
    case 'settings':
      return status.settings.value
  }
}
