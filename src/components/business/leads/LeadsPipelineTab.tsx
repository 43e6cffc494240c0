/*
 * Lists the leads that pass the filters and opens a dialog for whatever action is chosen on one of
 * them. Filter changes go into state, reach the list after a debounce and are applied by
 * filterLeads. An action from the list is stored as the subject of one shared dialog state, which
 * holds the lead's id and the action's name. The sheets, forms and the delete confirmation read
 * that same state, and each opens only for its own action. The lead is looked up again on every
 * render, so an open dialog follows changes to the record.
 */
import { useMemo, useState } from 'react'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Label } from '@/components/ui/Label'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { SearchField } from '@/components/ui/SearchField'
import { ChoiceSelect } from '@/components/ui/Select'
import { Switch } from '@/components/ui/Switch'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { filterLeads, type LeadFilters, NO_LEAD_FILTERS } from '@/lib/business/leads'
import { asOptions, type DemoLead, LEAD_STATUSES } from '@/lib/business/records'
import { ChoiceChip } from '../ChoiceChip'
import { QuickForm } from '../QuickForm'
import { LeadDetailSheet } from './LeadDetailSheet'
import { type AskedLeadAction, type LeadAction, LeadList } from './LeadList'
import { LeadSubmissionSheet } from './LeadSubmissionSheet'
import { QuickNoteForm } from './QuickNoteForm'
import { QuickReminderForm } from './QuickReminderForm'

export function LeadsPipelineTab() {
  const { leads, reminders, deleteLead } = useDemoData()
  // The filter bar shows these values at once, while the list works from the debounced copy below,
  // so typing is not held up by filtering.
  const [filters, setFilters] = useState(NO_LEAD_FILTERS)
  const followed = useDebounced(filters)
  // The current time is read inside the memo, so it moves on only when the leads, the reminders or
  // the debounced filters change, not on every render.
  const shown = useMemo(() => filterLeads(leads, reminders, followed, new Date()), [leads, reminders, followed])

  // One state for all dialogs, so two of them can't be open at the same time.
  const asked = useDialog<AskedLeadAction>()
  const leadId = asked.subject?.leadId ?? ''
  // One that another tab deletes stays open with what is being written.
  const [opened, setOpened] = useState<DemoLead>()
  // The stored record wins, so edits show up in an open dialog. If lead "a" is deleted while its
  // dialog is open, the copy in opened still has id "a" and is used. Once "b" is asked for, that
  // copy no longer matches and can't appear under the wrong lead.
  const lead = leads.find(({ id }) => id === leadId) ?? (opened?.id === leadId ? opened : undefined)
  // Setting state while rendering makes React render again right away. The comparison ends this:
  // on the next pass lead and opened are the same object.
  if (lead !== opened) setOpened(lead)
  // Gives each dialog the shared props but its own open flag. With action "note" as the subject,
  // dialogFor('note') may be open while dialogFor('edit') and the rest are closed. The flag must
  // follow the spread to take effect.
  const dialogFor = (action: LeadAction) => ({
    ...asked.props,
    open: asked.props.open && asked.subject?.action === action,
  })

  return (
    <>
      <LeadFilterBar filters={filters} onChange={(changes) => setFilters({ ...filters, ...changes })} />
      <LeadList leads={shown} onAction={asked.show} />

      <LeadDetailSheet {...dialogFor('edit')} lead={lead} />
      <LeadSubmissionSheet {...dialogFor('submission')} lead={lead} />
      <QuickForm {...dialogFor('note')} opener={asked.subject?.opener} title={`Quick note for ${lead?.name}`}>
        <QuickNoteForm leadId={leadId} onDone={asked.close} />
      </QuickForm>
      <QuickForm {...dialogFor('reminder')} opener={asked.subject?.opener} title={`Reminder for ${lead?.name}`}>
        <QuickReminderForm leadId={leadId} onDone={asked.close} />
      </QuickForm>
      <ConfirmDialog
        {...dialogFor('delete')}
        title={`Delete lead "${lead?.name}"?`}
        description="This action cannot be undone. This will permanently delete the lead and all associated reminders."
        confirmLabel="Delete"
        destructive
        onConfirm={() => void storeAndTell(() => deleteLead(leadId), 'Lead deleted')}
      />
    </>
  )
}

const SEARCH_PLACEHOLDER = 'Search name, email, phone...'
/**
 * "all" is put before the real statuses as the choice that doesn't narrow by status; the phone
 * chip compares against it to know whether it is active.
 */
const STATUS_OPTIONS = [{ value: 'all', label: 'All statuses' } as const, ...asOptions(LEAD_STATUSES)]

interface LeadFilterBarProps {
  filters: LeadFilters
  /**
   * Takes only the fields that changed; the parent merges them over the current filters, so a new
   * search text leaves the status and the overdue switch alone.
   */
  onChange: (changes: Partial<LeadFilters>) => void
}

function LeadFilterBar({ filters: { status, search, overdueOnly }, onChange }: LeadFilterBarProps) {
  const isPhone = usePhoneLayout()
  // Shared by both layouts, so the search behaves the same in each.
  const searchField = {
    value: search,
    onChange: (text: string) => onChange({ search: text }),
    placeholder: SEARCH_PLACEHOLDER,
  }
  if (isPhone) {
    return (
      <div className="flex flex-col gap-2">
        <MobileSearchField {...searchField} />
        <ChipRow>
          <ChoiceChip
            title="Status"
            options={STATUS_OPTIONS}
            value={status}
            isActive={status !== 'all'}
            onChange={(next) => onChange({ status: next as LeadFilters['status'] })}
          />
          <Chip
            noChevron
            variant={overdueOnly ? 'primary' : 'picker'}
            aria-pressed={overdueOnly}
            onClick={() => onChange({ overdueOnly: !overdueOnly })}
          >
            Overdue only
          </Chip>
        </ChipRow>
      </div>
    )
  }
  return (
    <div className="flex flex-wrap items-center gap-3">
      <ChoiceSelect
        aria-label="Status"
        className="w-40"
        value={status}
        options={STATUS_OPTIONS}
        onChange={(next) => onChange({ status: next })}
      />
      <SearchField {...searchField} className="max-w-90 flex-1 basis-60" />
      <Label className="flex items-center gap-2 touch:min-h-11">
        <Switch checked={overdueOnly} onCheckedChange={(next) => onChange({ overdueOnly: next })} />
        Overdue follow-ups only
      </Label>
    </div>
  )
}
