/*
 * Shows the reminders on leads, with the open ones sorted by when they are due and the completed
 * ones folded away. The component at the top reads reminders and leads, groups them against the
 * current time and joins each reminder to its lead's name. The parts below only display what they
 * are given, but the buttons of an open reminder write to the store directly. No state is shared
 * between the rows: each snooze button has its own sheet.
 */
import { AlarmClock, Check, ChevronDown, CircleCheck, StickyNote } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { Hint } from '@/components/ui/Tooltip'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatShortDay } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { groupReminders } from '@/lib/business/leads'
import type { DemoReminder } from '@/lib/business/records'
import { isSampleLead } from '@/lib/business/samples'
import { SampleMark } from '../Samples'

/** What is due on the coach's leads. Nothing is sent: channel and template are the coach's own labels. */
export function LeadRemindersTab() {
  const { reminders, leads } = useDemoData()
  // The groups are worked out on every render against the clock of that moment. The one called
  // thisWeek is shown under the title "Later".
  const { overdue, todayReminders, thisWeek, completed } = groupReminders(reminders, new Date())
  const leadOf = (reminder: DemoReminder) => leads.find(({ id }) => id === reminder.leadId)
  // A reminder can outlive its lead. It is then still listed, under "Unknown Lead", and can be
  // completed or snoozed as before. This plain string is needed besides shownName because an
  // aria-label can't take an element.
  const nameOf = (reminder: DemoReminder) => leadOf(reminder)?.name ?? 'Unknown Lead'
  // The name for the eye, with the sample mark. A missing lead counts as no sample, and
  // isSampleLead isn't called for it.
  const shownName = (reminder: DemoReminder) => {
    const lead = leadOf(reminder)
    return <SampleMark when={lead !== undefined && isSampleLead(lead)}>{nameOf(reminder)}</SampleMark>
  }
  // Must return an array, also for an empty group, because ReminderGroup counts its children. The
  // element from shownName goes in as children and the plain name as a prop.
  const rows = (group: DemoReminder[], isOverdue = false) =>
    group.map((reminder) => (
      <OpenReminder key={reminder.id} reminder={reminder} name={nameOf(reminder)} isOverdue={isOverdue}>
        {shownName(reminder)}
      </OpenReminder>
    ))

  return (
    <>
      <ReminderGroup title="Overdue" titleClass="text-destructive" badge="danger">
        {rows(overdue, true)}
      </ReminderGroup>
      <ReminderGroup title="Today">{rows(todayReminders)}</ReminderGroup>
      <ReminderGroup title="Later">{rows(thisWeek)}</ReminderGroup>
      <CompletedReminders reminders={completed} nameOf={shownName} />
    </>
  )
}

interface ReminderGroupProps {
  title: string
  titleClass?: string
  /**
   * Left out by "Today" and "Later", whose count then has the Badge's default look.
   */
  badge?: BadgeVariant
  /**
   * The rows themselves, as one array. Put a second child beside {rows(...)} and React would pass
   * an array of two, the rows nested in the first, and the count would be wrong.
   */
  children: ReactNode[]
}

/**
 * The badge and the empty text both rest on children.length: three rows give "3" and a list, an
 * empty array gives "0" and "No reminders". The card stays in place either way.
 */
const ReminderGroup = ({ title, titleClass, badge, children }: ReminderGroupProps) => (
  <Card>
    <CardHeader className="flex-row items-center gap-2">
      <CardTitle className={titleClass}>{title}</CardTitle>
      <Badge variant={badge}>{children.length}</Badge>
    </CardHeader>
    <CardContent>
      {children.length > 0 ? (
        <ul className="flex flex-col gap-2">{children}</ul>
      ) : (
        <p className="text-dense text-muted-foreground">No reminders</p>
      )}
    </CardContent>
  </Card>
)

interface OpenReminderProps {
  reminder: DemoReminder
  /**
   * Plain text for the label of the button group, not for display.
   */
  name: string
  isOverdue: boolean
  /** The name as it is shown. */
  children: ReactNode
}

/**
 * One open reminder with its two buttons. They read the same in every row, so the group around
 * them is labelled with the lead's name and the due day. Being overdue changes only the colours.
 * The note is cut to two lines, with the whole of it in the hint.
 */
function OpenReminder({ reminder, name, isOverdue, children }: OpenReminderProps) {
  const { id, dueDate, channel, template, note } = reminder
  return (
    <li
      className={cn(
        'flex items-center gap-3 rounded-card border px-3 py-2 phone:flex-wrap',
        isOverdue ? 'border-destructive/40 bg-destructive/5' : 'border-border',
      )}
    >
      <span aria-hidden className={cn('size-2 shrink-0 rounded-full', isOverdue ? 'bg-destructive' : 'bg-primary')} />
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere font-medium text-dense phone:text-roomy">{children}</p>
        <p className="mt-0.5 flex flex-wrap items-center gap-2 text-muted-foreground text-xs">
          {formatShortDay(dueDate)}
          <Badge>{channel}</Badge>
          {template}
        </p>
        {note && (
          <Hint text={<span className="whitespace-pre-line">{note}</span>}>
            <p className="mt-1 flex w-fit items-start gap-1.5 text-muted-foreground text-xs">
              <StickyNote className="mt-0.5 size-3 shrink-0" aria-hidden />
              {/* A finger gets no tooltip. */}
              <span className="wrap-anywhere line-clamp-2 whitespace-pre-line touch:line-clamp-none">{note}</span>
            </p>
          </Hint>
        )}
      </div>
      <div
        role="group"
        aria-label={`${name}, ${formatShortDay(dueDate)}`}
        className="flex shrink-0 gap-2 phone:basis-full phone:justify-end"
      >
        <SnoozeButton reminderId={id} />
        <Button
          size="sm"
          onClick={() => storeAndTell(() => demoDataStore.markReminderDone(id), 'Reminder marked as done')}
        >
          <Check />
          Done
        </Button>
      </div>
    </li>
  )
}

/**
 * Offers the same choices in two ways: a sheet on a phone, a dropdown menu elsewhere. The sheet's
 * state is created in both cases, because hooks can't be called conditionally.
 */
function SnoozeButton({ reminderId }: { reminderId: string }) {
  const isPhone = usePhoneLayout()
  const sheet = useDialog()
  // The message takes its plural from the number: 1 gives "Snoozed for 1 day", 3 gives "Snoozed
  // for 3 days".
  const snooze = (days: number) =>
    storeAndTell(() => demoDataStore.snoozeReminder(reminderId, days), `Snoozed for ${days} day${days > 1 ? 's' : ''}`)
  // One list for the sheet and the menu, so a new step is added only here. The labels double as
  // React keys in the menu and must therefore differ.
  const choices = [
    { label: '+1 day', onClick: () => void snooze(1) },
    { label: '+3 days', onClick: () => void snooze(3) },
  ]
  // On a phone the button opens the sheet itself. Elsewhere it gets no handler of its own, since
  // spreading false adds nothing, and the menu's trigger supplies the behaviour.
  const button = (
    <Button variant="outline" size="sm" {...(isPhone && { onClick: () => sheet.show() })}>
      <AlarmClock />
      Snooze
    </Button>
  )
  if (isPhone) {
    return (
      <>
        {button}
        <ItemActionsSheet {...sheet.props} title="Snooze" actions={choices} />
      </>
    )
  }
  // With asChild the trigger takes on this button instead of wrapping it in another, which would
  // nest one button in another.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>{button}</DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {choices.map(({ label, onClick }) => (
          <DropdownMenuItem key={label} onSelect={onClick}>
            {label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

interface CompletedRemindersProps {
  reminders: DemoReminder[]
  /**
   * Gets shownName from the tab and so returns an element with the sample mark, unlike the
   * function called nameOf up there.
   */
  nameOf: (reminder: DemoReminder) => ReactNode
}

function CompletedReminders({ reminders, nameOf }: CompletedRemindersProps) {
  // Closed at first. The state lives here, so it survives a reminder being added to the list but
  // not the unmounting of the tab.
  const [isOpen, setIsOpen] = useState(false)
  // The count is part of the trigger and can be read while the list is folded. The day is printed
  // only if completedAt is set; otherwise the line says just "Completed".
  return (
    <Card>
      <Collapsible open={isOpen} onOpenChange={setIsOpen}>
        <CollapsibleTrigger className="flex w-full items-center gap-2 rounded-panel p-4 text-left">
          <CardTitle className="text-muted-foreground">Completed</CardTitle>
          <ChevronDown
            aria-hidden
            className={cn('size-4 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
          />
          <Badge>{reminders.length}</Badge>
        </CollapsibleTrigger>
        <CollapsibleContent>
          <CardContent>
            {reminders.length === 0 && <p className="text-dense text-muted-foreground">No completed reminders</p>}
            <ul className="flex flex-col gap-2">
              {reminders.map((reminder) => (
                <li key={reminder.id} className="flex items-start gap-3 rounded-card border border-border px-3 py-2">
                  <CircleCheck className="mt-0.5 size-4 shrink-0 text-success" aria-hidden />
                  <div className="min-w-0 text-dense text-muted-foreground phone:text-sm">
                    <p className="wrap-anywhere line-through">{nameOf(reminder)}</p>
                    <p className="text-xs">Completed {reminder.completedAt && formatShortDay(reminder.completedAt)}</p>
                    {reminder.note && (
                      <p className="wrap-anywhere mt-1 whitespace-pre-line text-xs italic">{reminder.note}</p>
                    )}
                  </div>
                </li>
              ))}
            </ul>
          </CardContent>
        </CollapsibleContent>
      </Collapsible>
    </Card>
  )
}
