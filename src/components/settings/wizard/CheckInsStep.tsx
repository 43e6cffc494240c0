/*
 * Asks the wizard's questions about check-in rhythm, reminders, quiet hours, week display and the
 * forms to start with. It keeps no state: each control shows a value from `data` and reports a
 * patch with the one field that changed. The organisation permissions decide whether the question
 * about the check-in form is asked at all.
 */
import { useOrg } from '@/hooks/core/useOrg'
import type { SetupWizardData } from '@/lib/settings/wizard/records'
import { ReadOnlyNote } from '../ReadOnlyNote'
import { TimeSetting } from '../TimeSetting'
import { type CardChoice, ChoiceCards } from './ChoiceCards'
import type { StepProps } from './SetupSteps'
import { SwitchCard } from './SwitchCard'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * Taken from the wizard's record, so the choices below stop compiling if their values no longer
 * fit what is stored there.
 */
type CheckIns = SetupWizardData['checkIns']

const FREQUENCIES: CardChoice<CheckIns['frequency']>[] = [
  { value: 'weekly', label: 'Weekly', description: 'Every 7 days' },
  { value: 'biweekly', label: 'Biweekly', description: 'Every 14 days' },
  { value: 'monthly', label: 'Monthly', description: 'Once a month' },
]

const WEEKS: CardChoice<CheckIns['weekDisplay']>[] = [
  { value: 'mon_sun', label: 'Monday – Sunday', description: 'Traditional calendar week' },
  { value: 'checkin_to_checkin', label: 'Check-in to Check-in', description: 'Week resets on check-in day' },
]

/**
 * Shared by the daily data question and the check-in form question, so a change in wording or
 * values here reaches both.
 */
const FORM_SETUPS: CardChoice<'template' | 'scratch'>[] = [
  { value: 'template', label: 'Use a Template', description: 'Start from a pre-built template, if you have none yet' },
  { value: 'scratch', label: 'Build from Scratch', description: "I'll build it under Forms later" },
]

export function CheckInsStep({ data, onChange }: StepProps<'checkIns'>) {
  // Without `can_respond_check_ins` a note takes the place of the check-in form question. Nothing
  // is reported then, so whatever `checkInFormSetup` already holds stays in the data.
  const { permissions } = useOrg()
  // Switching reminders or quiet hours off patches only the flag. The times beside it are not
  // cleared, so turning the switch on again brings back the earlier ones. Quiet hours are two
  // separate fields and this step does not compare them, so a range such as 22:00 to 07:00 is
  // passed on as entered.
  return (
    <WizardStepFrame
      title="Check-ins, Daily Data & Communication"
      subtitle="Set up how often you check in with clients and how they report daily data."
    >
      <ChoiceCards
        title="Check-in Frequency"
        value={data.frequency}
        options={FREQUENCIES}
        onChange={(frequency) => onChange({ frequency })}
        className="sm:grid-cols-3"
      />
      <SwitchCard
        label="Push Reminders for Check-ins"
        hint="The clients' application sends them before a check-in is due"
        checked={data.pushReminders}
        onChange={(pushReminders) => onChange({ pushReminders })}
      >
        <TimeSetting
          label="Reminder time"
          value={data.reminderTime}
          onChange={(reminderTime) => onChange({ reminderTime })}
        />
      </SwitchCard>
      <SwitchCard
        label="Quiet Hours"
        hint="Suppress clients' notifications during specific hours"
        checked={data.quietHours}
        onChange={(quietHours) => onChange({ quietHours })}
      >
        <div className="flex flex-wrap gap-4">
          <TimeSetting label="From" value={data.quietStart} onChange={(quietStart) => onChange({ quietStart })} />
          <TimeSetting label="To" value={data.quietEnd} onChange={(quietEnd) => onChange({ quietEnd })} />
        </div>
      </SwitchCard>
      <ChoiceCards
        title="Week Display Preference"
        value={data.weekDisplay}
        options={WEEKS}
        onChange={(weekDisplay) => onChange({ weekDisplay })}
      />
      <ChoiceCards
        title="Daily Data Form"
        value={data.dailyDataSetup}
        options={FORM_SETUPS}
        onChange={(dailyDataSetup) => onChange({ dailyDataSetup })}
      />
      {permissions.can_respond_check_ins ? (
        <ChoiceCards
          title="Check-in Form"
          value={data.checkInFormSetup}
          options={FORM_SETUPS}
          onChange={(checkInFormSetup) => onChange({ checkInFormSetup })}
        />
      ) : (
        <ReadOnlyNote>You don't have the right to make forms, so the setup makes no check-in form.</ReadOnlyNote>
      )}
    </WizardStepFrame>
  )
}
