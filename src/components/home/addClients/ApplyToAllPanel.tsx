import { Field } from '@/components/ui/Field'
import type { SetupChoices } from '@/hooks/home/addClients/useSetupChoices'
import type { CommonChoices } from '@/lib/home/clients/bulkTable'
import { CHECK_IN_DAYS, ChoiceField, CLIENT_TYPES, FREQUENCIES, MESSAGING_MODES } from './ChoiceField'
import { GroupsField } from './GroupsField'

interface ApplyToAllPanelProps {
  value: CommonChoices
  choices: SetupChoices
  /** Stores the choice and writes it into every row, unless nothing was chosen. */
  onChoose: <Key extends Exclude<keyof CommonChoices, 'groupIds'>>(key: Key, value: CommonChoices[Key] | null) => void
  onToggleGroup: (groupId: string, add: boolean) => void
}

const EMPTY = '—'

export function ApplyToAllPanel({ value, choices, onChoose, onToggleGroup }: ApplyToAllPanelProps) {
  return (
    <section className="rounded-card border border-border bg-muted/40 p-4 phone:p-3">
      <h3 className="font-semibold text-heading">Apply to All Rows</h3>
      <p className="mt-0.5 text-muted-foreground text-xs">
        Set defaults for all clients below. Individual rows can override. They get only the check-in form and daily log
        that you choose, and any intake form, feedback form and files that all new clients get.
      </p>
      <div className="mt-3 grid grid-cols-2 gap-3 md:grid-cols-4 xl:grid-cols-7">
        <Field label="Client Type">
          {(field) => (
            <ChoiceField
              {...field}
              none={EMPTY}
              choices={CLIENT_TYPES}
              value={value.clientType ?? null}
              onChange={(next) => onChoose('clientType', next)}
            />
          )}
        </Field>
        <Field label="Messaging">
          {(field) => (
            <ChoiceField
              {...field}
              none={EMPTY}
              choices={MESSAGING_MODES}
              value={value.messagingMode ?? null}
              onChange={(next) => onChoose('messagingMode', next)}
            />
          )}
        </Field>
        <Field label="Groups" className="max-md:col-span-2">
          {(field) => (
            <GroupsField
              {...field}
              none={choices.groups.length === 0 ? 'No groups' : EMPTY}
              groups={choices.groups}
              selected={value.groupIds}
              onToggle={onToggleGroup}
            />
          )}
        </Field>
        <Field label="Check-in Form" className="max-md:col-span-2">
          {(field) => (
            <ChoiceField
              {...field}
              none="None"
              choices={choices.forms}
              value={value.checkInFormId ?? null}
              onChange={(next) => onChoose('checkInFormId', next)}
            />
          )}
        </Field>
        <Field label="Check-in Day">
          {(field) => (
            <ChoiceField
              {...field}
              none={EMPTY}
              choices={CHECK_IN_DAYS}
              value={value.checkInDay ?? null}
              onChange={(next) => onChoose('checkInDay', next)}
            />
          )}
        </Field>
        <Field label="Frequency">
          {(field) => (
            <ChoiceField
              {...field}
              none={EMPTY}
              choices={FREQUENCIES}
              value={value.checkInFrequency ?? null}
              onChange={(next) => onChoose('checkInFrequency', next)}
            />
          )}
        </Field>
        <Field label="Daily Log" className="max-md:col-span-2">
          {(field) => (
            <ChoiceField
              {...field}
              none={EMPTY}
              choices={choices.dailyLogs}
              value={value.dailyLogTemplateId ?? null}
              onChange={(next) => onChoose('dailyLogTemplateId', next)}
            />
          )}
        </Field>
      </div>
    </section>
  )
}
