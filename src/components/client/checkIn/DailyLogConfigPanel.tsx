/*
 * Shows which daily log a client has and offers two ways to change it: assigning a template at
 * once through the menu, or opening the list in an editor. The data, the assigning and the undo
 * banner come from one hook; this component adds only the open state of the menu and of the editor
 * dialog. With a current log the menu hangs on "Change", without one on "Assign daily log".
 */
import { type ReactElement, Suspense, startTransition, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDailyLogPanel } from '@/hooks/client/checkIn/useDailyLogPanel'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { templateItems } from '@/lib/daily-data/dailyLog'
import { AssignTemplateMenu } from './AssignTemplateMenu'

const ClientDailyLogEditor = preloadable(
  async () => (await import('@/components/daily-data/ClientDailyLogEditor')).ClientDailyLogEditor,
)

interface DailyLogConfigPanelProps {
  clientId: string
  orgId: string
  /** In the setup dialog the questions are shown too. */
  context?: 'drawer' | 'wizard'
}

/** What one client is asked every day: gives them a template, or opens the editor of their own list. */
export function DailyLogConfigPanel({ clientId, orgId, context = 'drawer' }: DailyLogConfigPanelProps) {
  const panel = useDailyLogPanel(clientId, orgId)
  const { config, current, templates, banner } = panel
  // One flag is enough for both triggers, since the branches on current render one menu at a time.
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  // The dialog carries how it was opened: startBlank is true from the menu's "create new" and
  // false from "Edit".
  const editor = useDialog<{ startBlank: boolean }>()
  // Opening may have to wait for the lazily imported editor; the transition lets the panel stay on
  // screen until then.
  const openEditor = (startBlank: boolean) => startTransition(() => editor.show({ startBlank }))
  const isInWizard = context === 'wizard'

  // These early returns have to stay below the hooks above, because React needs the same hooks to
  // run in every render.
  if (panel.isLoading) return <Skeleton className="h-11" />
  if (panel.isFailed) return <LoadFailed inline what="The daily log" onRetry={panel.reload} />

  // Wraps whichever button it is given as the trigger. onRetry is passed only after a failed load
  // of the templates, so the menu can tell that case from an empty list.
  const menu = (trigger: ReactElement) => (
    <AssignTemplateMenu
      open={isMenuOpen}
      onOpenChange={setIsMenuOpen}
      trigger={trigger}
      items={templates.items}
      isLoading={templates.isLoading}
      onRetry={templates.isLoadingError ? templates.refetch : undefined}
      onCreateNew={() => openEditor(true)}
      onPick={panel.assign}
    />
  )
  // The question badges need both the wizard and a stored config. In the drawer isInWizard is
  // false, and spreading false adds no props, so the editor gets neither breadcrumb nor saveLabel
  // there.
  return (
    <div className="flex flex-col gap-3">
      {current ? (
        <div className="flex flex-wrap items-center gap-2 rounded-control border border-border px-3 py-2">
          <div className="min-w-0 flex-1 basis-40">
            <p className="wrap-anywhere font-medium text-sm">{current.label}</p>
            <p className="text-muted-foreground text-xs">{pluralize(current.questionCount, 'question')}</p>
          </div>
          <span className="flex gap-2">
            <Button variant="outline" size="sm" onClick={() => openEditor(false)}>
              Edit
            </Button>
            {menu(
              <Button variant="outline" size="sm" disabled={!panel.canAssign}>
                Change
              </Button>,
            )}
          </span>
        </div>
      ) : (
        menu(
          <Button className="w-full" disabled={!panel.canAssign}>
            Assign daily log
          </Button>,
        )
      )}
      {banner && <UndoNotice {...banner} />}
      {isInWizard && config && (
        <ul className="flex flex-wrap gap-1.5">
          {templateItems(config.fields_json, config.habits_json).map(({ key, label }) => (
            <li key={key}>
              <Badge className="h-auto min-h-5.5 whitespace-normal">{label}</Badge>
            </li>
          ))}
        </ul>
      )}
      <Suspense>
        {editor.wasOpened && (
          <ClientDailyLogEditor
            {...editor.props}
            clientId={clientId}
            orgId={orgId}
            startBlank={editor.subject?.startBlank}
            {...(isInWizard && { breadcrumb: 'Initial Client Setup › Daily Log', saveLabel: 'Save & back to setup' })}
          />
        )}
      </Suspense>
    </div>
  )
}
