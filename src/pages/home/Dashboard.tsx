/*
 * Lays out the greeting header and the widget grid, and supplies the grid with its ways to open a
 * chat or a client's profile. `editing` switches both the header buttons and the grid into
 * customising, whose code is loaded on demand. The chat dialog is a separate chunk too, and is
 * mounted once `chat` has a client as its subject.
 */
import { Check, SlidersHorizontal } from 'lucide-react'
import { Suspense, startTransition, useCallback, useState } from 'react'
import { useNavigate } from 'react-router'
import { QuickAddMenu } from '@/components/core/QuickAddMenu'
import { DashboardWidgetsMenu, loadCustomiseMode } from '@/components/home/customiseMode'
import { DashboardWidgetGrid } from '@/components/home/DashboardWidgetGrid'
import { Button } from '@/components/ui/Button'
import { PageHeader } from '@/components/ui/PageHeader'
import { preloadable } from '@/components/ui/preloadable'
import { useGreeting } from '@/hooks/home/useGreeting'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { isClientId } from '@/lib/client/ids'
import { clientPath } from '@/lib/client/links'
import type { ClientTabKey } from '@/lib/client/tabs'
import { clientAnswered } from '@/lib/home/cache'

const InboxDialog = preloadable(async () => (await import('@/components/chat/InboxDialog')).InboxDialog)

/** How header and widgets enter. */
const RISING = 'transition duration-300 ease-out starting:translate-y-5 starting:opacity-0'

/** The coach's home: widgets of their own choice. */
export default function Dashboard() {
  const navigate = useNavigate()
  const greeting = useGreeting()
  const isPhone = usePhoneLayout()
  const [editing, setEditing] = useState(false)
  const chat = useDialog<string>()
  const showChat = chat.show

  // Ids that fail `isClientId` belong to demo entries, so they get a notice and never reach the
  // dialog. The callback depends on `showChat` alone rather than on the whole `chat` object, so it
  // changes only when that function does.
  const openChat = useCallback(
    (clientId: string) => {
      // As a transition it shows as soon as it has loaded; React holds back what replaces a placeholder.
      if (isClientId(clientId)) startTransition(() => showChat(clientId))
      else toast.info('This entry is demo data. The client does not exist yet, so there is no conversation to open.')
    },
    [showChat],
  )

  // Without a `tab`, `clientPath` gets undefined and the choice of tab is left to it.
  const openProfile = useCallback(
    (clientId: string, tab?: ClientTabKey) => navigate(clientPath(clientId, tab)),
    [navigate],
  )

  /** Shows the handles only when they work: their code comes with the first use. */
  const startEditing = async () => {
    // Waiting first means the grid does not enter editing before the code is there; if loading
    // fails, `editing` stays false. The button also starts the load when the pointer enters it,
    // which shortens the wait after the click.
    await loadCustomiseMode()
    setEditing(true)
  }

  // The dialog's own handler must still run, or its open state would not change. `clientAnswered`
  // follows only on closing, whether or not anything was written.
  const handleChatChange = (open: boolean) => {
    chat.props.onOpenChange(open)
    if (!open) clientAnswered()
  }

  // On `InboxDialog`, `onOpenChange` has to come after the spread of `chat.props`, because the
  // later prop wins; the other way round `handleChatChange` would be bypassed.
  return (
    <div className="mx-auto max-w-[1440px]">
      <PageHeader
        title={<span className="phone:text-lg">{greeting}, Coach</span>}
        className={`mb-4 items-center ${RISING}`}
        actions={
          <>
            {editing && (
              <Suspense>
                <DashboardWidgetsMenu />
              </Suspense>
            )}
            {editing ? (
              <Button onClick={() => setEditing(false)}>
                <Check />
                Done
              </Button>
            ) : (
              <Button
                variant="outline"
                onPointerEnter={loadCustomiseMode}
                onClick={startEditing}
                className="phone:w-11 phone:px-0"
              >
                <SlidersHorizontal />
                <span className="phone:sr-only">Customize</span>
              </Button>
            )}
            {isPhone && <QuickAddMenu />}
          </>
        }
      />
      <div className={`${RISING} delay-50`}>
        <DashboardWidgetGrid editing={editing} onMessage={openChat} onProfile={openProfile} />
      </div>
      <Suspense>
        {chat.subject && <InboxDialog {...chat.props} onOpenChange={handleChatChange} clientId={chat.subject} />}
      </Suspense>
    </div>
  )
}
