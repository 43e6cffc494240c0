/*
 * Sums up a client's setup as five labelled items, each with a mark and a short value, and hands
 * every click to the caller through onOpen. One hook supplies the statuses, itemsOf puts them in a
 * fixed order, and the layout hook picks between a card of rows on a phone and a wrapping bar
 * elsewhere. Nothing is kept or saved here: an item passes its section key, while the bar itself
 * and the settings button pass none.
 */
import { Settings2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { MobileList, MobileListRow, MobileMoreButton } from '@/components/ui/phone/MobileList'
import { type ClientSetupStatus, useClientSetupStatus } from '@/hooks/client/setup/useClientSetup'
import { usePhoneLayout } from '@/hooks/layout'
import type { SetupSectionStatus } from '@/lib/client/setup'
import type { SetupSectionKey } from '@/lib/client/setupSections'
import { SetupStepMark } from './SetupStepMark'

interface ClientSetupBarProps {
  clientId: string
  orgId: string
  /** With a section the sheet opens there. */
  onOpen: (section?: SetupSectionKey) => void
}

/**
 * Joins the fields of the status to the section keys that the sheet understands, such as dailyLog
 * to 'daily-log'. The order here is the order on screen. The key 'other-forms' has no entry, so
 * that section cannot be opened directly from this bar.
 */
const itemsOf = (status: ClientSetupStatus): { key: SetupSectionKey; label: string; status: SetupSectionStatus }[] => [
  { key: 'checkin', label: 'Check-in', status: status.checkin },
  { key: 'daily-log', label: 'Daily Log', status: status.dailyLog },
  { key: 'groups', label: 'Groups', status: status.groups },
  { key: 'client-info', label: 'Client Info', status: status.clientInfo },
  { key: 'settings', label: 'Settings', status: status.settings },
]

/** What a client has been set up with, in one line. */
export function ClientSetupBar({ clientId, orgId, onOpen }: ClientSetupBarProps) {
  // Both hooks run before the branch on the layout, since React needs the same hooks in the same
  // order when the screen changes between phone and desk.
  const isPhone = usePhoneLayout()
  const items = itemsOf(useClientSetupStatus(clientId, orgId))
  if (isPhone) {
    return (
      <Card className="px-4 pt-1 pb-2">
        <div className="flex items-center">
          <h2 className="flex-1 font-semibold text-roomy">Client Setup</h2>
          <MobileMoreButton aria-label="Setup & Settings" onClick={() => onOpen()} className="-mr-2" />
        </div>
        <MobileList>
          {items.map(({ key, label, status }) => (
            <MobileListRow
              key={key}
              icon={<SetupStepMark state={status.state} />}
              label={label}
              sublabel={status.value}
              onClick={() => onOpen(key)}
            />
          ))}
        </MobileList>
      </Card>
    )
  }
  // The heading and the list let the pointer through, so a click between two items reaches the
  // button spread over the card; each item takes the pointer back for itself. The items are
  // siblings of that large button because HTML allows no button inside another, and they are
  // positioned and come later, which paints them above it.
  return (
    <Card className="relative flex items-center gap-x-1 px-3 py-1 hover:bg-accent/20">
      {/* The whole bar opens the sheet; its items lie above this button. */}
      <button
        type="button"
        aria-label="Open Client Setup"
        onClick={() => onOpen()}
        className="absolute inset-0 rounded-panel"
      />
      <h2 className="pointer-events-none relative mr-2 shrink-0 font-semibold text-heading">Client Setup</h2>
      <ul className="pointer-events-none relative flex min-w-0 flex-1 flex-wrap items-center">
        {items.map(({ key, label, status }, index) => (
          <li key={key} className="flex items-center">
            <button
              type="button"
              onClick={() => onOpen(key)}
              className="pointer-events-auto flex min-h-8 items-center gap-1.5 rounded-control px-2 text-dense hover:bg-accent touch:min-h-11"
            >
              <SetupStepMark state={status.state} />
              <span className="font-medium">{label}</span>
              {status.value && <span className="wrap-anywhere text-left text-muted-foreground">{status.value}</span>}
            </button>
            {index < items.length - 1 && (
              <span aria-hidden="true" className="text-muted-foreground">
                ·
              </span>
            )}
          </li>
        ))}
      </ul>
      <Button
        variant="ghost"
        size="icon-sm"
        title="Setup & Settings"
        aria-label="Setup & Settings"
        onClick={() => onOpen()}
        className="relative"
      >
        <Settings2 />
      </Button>
    </Card>
  )
}
