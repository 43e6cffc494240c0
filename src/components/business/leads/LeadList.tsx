/*
 * Renders the leads as cards on a phone and as a table elsewhere. Whatever needs a dialog is only
 * reported upwards, as an action with the lead's id, and the owner of onAction decides what
 * follows. Status and call outcome are the exception: their badges write straight to the store.
 * Memoised, the list skips renders of its parent as long as both props keep their identity.
 */
import { Bell, ClipboardList, NotebookPen, Pencil, Trash2 } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Button } from '@/components/ui/Button'
import { EmailText } from '@/components/ui/EmailText'
import type { ItemAction } from '@/components/ui/ItemActions'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { Hint } from '@/components/ui/Tooltip'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { formatDay } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import type { DemoLead } from '@/lib/business/records'
import { isSampleLead } from '@/lib/business/samples'
import { callOutcomeTones, leadStatusTones } from '@/lib/business/tones'
import { BadgeChoice } from '../BadgeChoice'
import { type Opener, openerOf } from '../QuickForm'
import { PINNED_CLASS, type RecordColumn, RecordTable } from '../RecordTable'
import { SampleMark } from '../Samples'

/**
 * What a row can ask for. 'submission' is offered only for a lead with a formId.
 */
export type LeadAction = 'edit' | 'note' | 'reminder' | 'submission' | 'delete'

export interface AskedLeadAction {
  action: LeadAction
  leadId: string
  /**
   * Set only by the quick buttons of the table, which know the element that was clicked. Menu
   * entries, the name and the phone cards leave it out, so a receiver must cope without it.
   */
  opener?: Opener
}

interface LeadListProps {
  /**
   * Compared by identity as well: an array filtered anew on each render of the parent makes the
   * memo useless, even if it holds the same leads.
   */
  leads: DemoLead[]
  /** Keep it the same function between renders, or every row is rendered with every key of the search. */
  onAction: (asked: AskedLeadAction) => void
}

const EMPTY = 'No leads found'

export const LeadList = memo(function List({ leads, onAction }: LeadListProps) {
  // The phone layout returns early, so any further hook has to go above that return, or the order
  // of hooks would change with the layout. In the cards, the notes field is spread in from an
  // array of one or none, so a lead without notes has no empty "Notes" label.
  const isPhone = usePhoneLayout()
  if (isPhone) {
    return (
      <VirtualCardList
        items={leads}
        rowHeight={180}
        getKey={(lead) => lead.id}
        empty={EMPTY}
        renderCard={(lead, place) => (
          <CardRow
            key={lead.id}
            place={place}
            title={<SampleMark when={isSampleLead(lead)}>{lead.name}</SampleMark>}
            subtitle={lead.email}
            onClick={() => onAction({ action: 'edit', leadId: lead.id })}
            trailing={<ActionsMenu itemName={lead.name} actions={phoneActions(lead, onAction)} />}
            fields={[
              { label: 'Status', value: <StatusChoice lead={lead} /> },
              { label: 'Outcome', value: <OutcomeChoice lead={lead} /> },
              { label: 'Source', value: <LeadSource lead={lead} onAction={onAction} /> },
              { label: 'Created', value: formatDay(lead.createdAt) },
              ...(lead.notes
                ? [
                    {
                      label: 'Notes',
                      value: <span className="line-clamp-3 whitespace-pre-line">{lead.notes}</span>,
                      full: true,
                    },
                  ]
                : []),
            ]}
          />
        )}
      />
    )
  }

  // Built within the component because several cells close over onAction. Source, Created and
  // Notes name the first column in foldsUnder by its title, so renaming "Name" means changing
  // those three too.
  const columns: RecordColumn<DemoLead>[] = [
    {
      title: 'Name',
      // Name and address form one button that opens the lead for editing. Its contents are spans
      // set to block, since a button may not hold block elements such as paragraphs.
      cell: (lead) => (
        <button
          type="button"
          className="block max-w-full rounded-sm text-left touch:min-h-11"
          onClick={() => onAction({ action: 'edit', leadId: lead.id })}
        >
          <SampleMark when={isSampleLead(lead)}>
            <span className="wrap-anywhere block font-medium hover:underline">{lead.name}</span>
          </SampleMark>
          <span className="wrap-anywhere block text-muted-foreground text-xs">
            <EmailText email={lead.email} />
          </span>
        </button>
      ),
    },
    {
      title: 'Source',
      className: 'w-36',
      cell: (lead) => <LeadSource lead={lead} onAction={onAction} />,
      foldsUnder: 'Name',
    },
    { title: 'Status', className: 'w-32', cell: (lead) => <StatusChoice lead={lead} /> },
    { title: 'Outcome', className: 'w-34', cell: (lead) => <OutcomeChoice lead={lead} /> },
    {
      title: 'Created',
      className: 'w-28',
      cell: (lead) => <span className="text-muted-foreground">{formatDay(lead.createdAt)}</span>,
      foldsUnder: 'Name',
    },
    {
      title: 'Notes',
      className: 'w-[20%]',
      // The cell cuts the notes after two lines, and the hint carries the full text with its line
      // breaks. Empty notes render nothing, so no hint opens on a blank cell.
      cell: ({ notes }) =>
        notes ? (
          <Hint text={<span className="whitespace-pre-line">{notes}</span>}>
            <span className="wrap-anywhere line-clamp-2 text-muted-foreground">{notes}</span>
          </Hint>
        ) : null,
      foldsUnder: 'Name',
    },
    {
      title: 'Actions',
      className: `w-28 touch:w-36 ${PINNED_CLASS}`,
      // Note and reminder get buttons of their own and pass their opener along. The less
      // frequent-looking entries sit in the menu. There is no "View submission" here because the
      // source cell already leads to it.
      cell: (lead) => (
        <span className="inline-flex items-center gap-0.5">
          <QuickButton
            label="Add note"
            icon={<NotebookPen />}
            onOpen={(opener) => onAction({ action: 'note', leadId: lead.id, opener })}
          />
          <QuickButton
            label="Add reminder"
            icon={<Bell />}
            onOpen={(opener) => onAction({ action: 'reminder', leadId: lead.id, opener })}
          />
          <ActionsMenu
            itemName={lead.name}
            triggerLabel="More actions"
            actions={[
              { label: 'Edit', icon: <Pencil />, onClick: () => onAction({ action: 'edit', leadId: lead.id }) },
              {
                label: 'Delete',
                icon: <Trash2 />,
                destructive: true,
                // Only asks: no lead is removed in this list, and any confirmation is up to the
                // receiver.
                onClick: () => onAction({ action: 'delete', leadId: lead.id }),
              },
            ]}
          />
        </span>
      ),
    },
  ]
  return <RecordTable columns={columns} items={leads} empty={EMPTY} className="min-w-160" columnsFit={1000} />
})

interface QuickButtonProps {
  label: string
  icon: ReactNode
  onOpen: (opener: Opener) => void
}

/**
 * The hint is no substitute for a name, so the label is given to the button as well. It takes
 * currentTarget, which is the button itself; target could be the icon inside it that was hit.
 */
const QuickButton = ({ label, icon, onOpen }: QuickButtonProps) => (
  <Hint text={label}>
    <Button
      variant="ghost"
      size="icon-sm"
      aria-label={label}
      aria-haspopup="dialog"
      className="text-muted-foreground"
      onClick={(event) => onOpen(openerOf(event.currentTarget))}
    >
      {icon}
    </Button>
  </Hint>
)

/**
 * On a phone every action of a lead sits in this one menu, as the cards have no quick buttons.
 * None of them passes an opener.
 */
function phoneActions({ id, formId }: DemoLead, onAction: LeadListProps['onAction']): ItemAction[] {
  return [
    { label: 'Edit', icon: <Pencil />, onClick: () => onAction({ action: 'edit', leadId: id }) },
    { label: 'Add note', icon: <NotebookPen />, onClick: () => onAction({ action: 'note', leadId: id }) },
    { label: 'Add reminder', icon: <Bell />, onClick: () => onAction({ action: 'reminder', leadId: id }) },
    ...(formId
      ? [
          {
            label: 'View submission',
            icon: <ClipboardList />,
            // Depends on the same formId test as LeadSource, so the entry appears for exactly
            // those leads whose source is a link.
            onClick: () => onAction({ action: 'submission', leadId: id }),
          },
        ]
      : []),
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => onAction({ action: 'delete', leadId: id }) },
  ]
}

/**
 * Saves at once, without onAction. Only the changed field is handed to updateLead, and the message
 * names the new value, as in "Status → No show".
 */
const StatusChoice = ({ lead }: { lead: DemoLead }) => (
  <BadgeChoice
    name="Status"
    subtitle={lead.name}
    value={lead.status}
    tones={leadStatusTones}
    onChange={(status) => storeAndTell(() => demoDataStore.updateLead(lead.id, { status }), `Status → ${status}`)}
  />
)

/**
 * Works like StatusChoice but on callOutcome, with a longer title because "Outcome" alone doesn't
 * say that a call is meant.
 */
const OutcomeChoice = ({ lead }: { lead: DemoLead }) => (
  <BadgeChoice
    name="Outcome"
    title="Call outcome"
    subtitle={lead.name}
    value={lead.callOutcome}
    tones={callOutcomeTones}
    onChange={(callOutcome) =>
      storeAndTell(() => demoDataStore.updateLead(lead.id, { callOutcome }), `Outcome → ${callOutcome}`)
    }
  />
)

/** A lead that came through a form leads to what was sent. */
function LeadSource({ lead, onAction }: { lead: DemoLead; onAction: LeadListProps['onAction'] }) {
  // No form, no submission to open: the source stays plain text. Otherwise the button below
  // reports 'submission' with the id of the lead, not that of the form.
  if (!lead.formId) return <span className="wrap-anywhere">{lead.source}</span>
  return (
    <button
      type="button"
      className="inline-flex max-w-full items-center gap-1 rounded-sm text-left text-primary underline-offset-4 hover:underline touch:min-h-11 dark:text-foreground dark:underline"
      onClick={() => onAction({ action: 'submission', leadId: lead.id })}
    >
      <span className="wrap-anywhere line-clamp-3" title={lead.source}>
        {lead.source}
      </span>
      <ClipboardList className="size-3.5 shrink-0" aria-hidden />
    </button>
  )
}
