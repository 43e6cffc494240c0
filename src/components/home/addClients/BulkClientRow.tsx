import { Check, ChevronDown, ChevronRight, X } from 'lucide-react'
import { memo } from 'react'
import { ProgramRunSettings } from '@/components/program/ProgramRunSettings'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import type { SetupChoices } from '@/hooks/home/addClients/useSetupChoices'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { ClientDraft } from '@/lib/client/draft'
import { withGroup } from '@/lib/home/clients/bulkTable'
import { defaultProgramSchedule, usualCalendarNote } from '@/lib/program/run'
import { CHECK_IN_DAYS, ChoiceField, CLIENT_TYPES, FREQUENCIES, MESSAGING_MODES } from './ChoiceField'
import { GroupsField } from './GroupsField'

interface BulkClientRowProps {
  draft: ClientDraft
  /** Counted from 1. */
  position: number
  choices: SetupChoices
  canRemove: boolean
  /** The client was made in an earlier try: nothing here would reach them any more. */
  isAdded: boolean
  onChange: (rowId: string, changes: Partial<ClientDraft>) => void
  onRemove: (rowId: string) => void
}

const FREQUENCY_HINT = 'Choose a check-in form (Apply to All or the row settings) to set how often'

export const BulkClientRow = memo(function BulkClientRow(props: BulkClientRowProps) {
  const { draft, position, choices, canRemove, isAdded, onChange, onRemove } = props
  const change = (changes: Partial<ClientDraft>) => onChange(draft.id, changes)
  const field = { size: 'sm' as const, disabled: isAdded }
  return (
    <>
      <tr className="border-border border-t *:px-0.5 *:py-1.5">
        {/* Stays while the table scrolls sideways, to tell whose choices these are. */}
        <td className="sticky left-0 z-10 bg-card text-center text-muted-foreground tabular-nums">
          {isAdded ? <Check className="mx-auto size-4 text-success" aria-label="Added" /> : position}
        </td>
        <td>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Settings of row ${position}`}
            aria-expanded={draft.expanded}
            onClick={() => change({ expanded: !draft.expanded })}
          >
            {draft.expanded ? <ChevronDown /> : <ChevronRight />}
          </Button>
        </td>
        <td>
          <Input
            className="h-8 px-2.5 text-dense"
            aria-label={`Name, row ${position}`}
            placeholder="Full Name"
            autoComplete="off"
            disabled={isAdded}
            value={draft.fullName}
            onChange={(event) => change({ fullName: event.target.value })}
          />
        </td>
        <td>
          <Input
            className="h-8 px-2.5 text-dense"
            type="email"
            aria-label={`Email, row ${position}`}
            placeholder="name@mail.example"
            autoComplete="off"
            disabled={isAdded}
            value={draft.email}
            onChange={(event) => change({ email: event.target.value })}
          />
        </td>
        <td>
          <ChoiceField
            {...field}
            label="Type"
            choices={CLIENT_TYPES}
            value={draft.clientType}
            onChange={(clientType) => clientType && change({ clientType })}
          />
        </td>
        <td>
          <ChoiceField
            {...field}
            label="Messaging"
            choices={MESSAGING_MODES}
            value={draft.messagingMode}
            onChange={(messagingMode) => messagingMode && change({ messagingMode })}
          />
        </td>
        <td>
          <GroupsField
            {...field}
            label="Groups"
            none="None"
            groups={choices.groups}
            selected={draft.selectedGroupIds}
            onToggle={(groupId, add) => change({ selectedGroupIds: withGroup(draft.selectedGroupIds, groupId, add) })}
          />
        </td>
        <td>
          <ChoiceField
            {...field}
            label="Check-in Day"
            choices={CHECK_IN_DAYS}
            value={draft.checkInDay}
            onChange={(checkInDay) => checkInDay && change({ checkInDay })}
          />
        </td>
        <td title={draft.checkInFormId ? undefined : FREQUENCY_HINT}>
          <ChoiceField
            {...field}
            label="Frequency"
            disabled={isAdded || !draft.checkInFormId}
            choices={FREQUENCIES}
            value={draft.checkInFrequency}
            onChange={(checkInFrequency) => checkInFrequency && change({ checkInFrequency })}
          />
        </td>
        <td>
          <ChoiceField
            {...field}
            label="Daily Log"
            none="None"
            choices={choices.dailyLogs}
            value={draft.dailyLogTemplateId}
            onChange={(dailyLogTemplateId) => change({ dailyLogTemplateId })}
          />
        </td>
        <td>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Remove row ${position}`}
            disabled={!canRemove}
            onClick={() => onRemove(draft.id)}
          >
            <X />
          </Button>
        </td>
      </tr>
      {draft.expanded && (
        <tr>
          <td colSpan={11} className="px-2 pb-3">
            {/* As wide as the part of the table that is in view, and it stays there. */}
            <fieldset
              disabled={isAdded}
              className="sticky left-2 w-[calc(100cqw-1rem)] min-w-0 rounded-card bg-muted/40 p-4 phone:p-3"
            >
              <RowDetails draft={draft} choices={choices} isAdded={isAdded} change={change} />
            </fieldset>
          </td>
        </tr>
      )}
    </>
  )
})

interface RowDetailsProps extends Pick<BulkClientRowProps, 'draft' | 'choices' | 'isAdded'> {
  change: (changes: Partial<ClientDraft>) => void
}

function RowDetails({ draft, choices, isAdded, change }: RowDetailsProps) {
  const program = choices.programs.find((one) => one.id === draft.selectedProgramId)
  return (
    <div className="grid grid-cols-1 gap-x-4 gap-y-3 md:grid-cols-2">
      <Field label="Phone">
        {(field) => (
          <Input
            {...field}
            type="tel"
            placeholder="+1..."
            value={draft.phone}
            onChange={(event) => change({ phone: event.target.value })}
          />
        )}
      </Field>
      <Field label="Check-in Form">
        {(field) => (
          <ChoiceField
            {...field}
            disabled={isAdded}
            none="None"
            choices={choices.forms}
            value={draft.checkInFormId}
            onChange={(checkInFormId) => change({ checkInFormId })}
          />
        )}
      </Field>
      <h4 className="mt-1 font-semibold text-dense md:col-span-2">Training & Nutrition</h4>
      <Field label="Training Program" note={program && usualCalendarNote(program, clientLocalDate())}>
        {(field) => (
          <ChoiceField
            {...field}
            disabled={isAdded}
            none="None"
            choices={choices.programs.map(({ id, name }) => ({ value: id, label: name }))}
            value={draft.selectedProgramId}
            onChange={(selectedProgramId) =>
              change({
                selectedProgramId,
                programRun: selectedProgramId
                  ? defaultProgramSchedule(choices.programs.find((one) => one.id === selectedProgramId))
                  : undefined,
              })
            }
          />
        )}
      </Field>
      <Field label="Nutrition Plan">
        {(field) => (
          <ChoiceField
            {...field}
            disabled={isAdded}
            none="None"
            choices={choices.plans}
            value={draft.selectedNutritionPlanId}
            onChange={(selectedNutritionPlanId) => change({ selectedNutritionPlanId })}
          />
        )}
      </Field>
      {program && !program.schedule_json?.length && (
        <div className="md:col-span-2">
          <ProgramRunSettings
            program={program}
            value={draft.programRun ?? defaultProgramSchedule(program)}
            onChange={(programRun) => change({ programRun })}
            startDate={clientLocalDate()}
            compact
          />
        </div>
      )}
      <div className="md:col-span-2">
        <Field label="Notes">
          {(field) => (
            <Textarea
              {...field}
              className="min-h-14"
              placeholder="Any notes..."
              value={draft.notes}
              onChange={(event) => change({ notes: event.target.value })}
            />
          )}
        </Field>
      </div>
    </div>
  )
}
