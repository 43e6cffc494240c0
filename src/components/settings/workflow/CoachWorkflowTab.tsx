/*
 * Describes the coach workflow settings as a list of sections and hands it to SettingsSections,
 * which gives each section's content the settings being edited and a way to update them. The
 * editors below keep no state of their own: they show a value from settings and report a change
 * through updateField under its key. Lists and nested objects are replaced as a whole. Choices
 * that depend on a mode are shown or hidden by the current setting, without clearing the value
 * behind them.
 */
import { BarChart3, BatteryLow, CalendarClock, CalendarDays, Dumbbell, FileText, Info } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { Textarea } from '@/components/ui/Textarea'
import { TickRow } from '@/components/ui/TickRow'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'
import { SettingChoice } from '../SettingChoice'
import { SwitchRow } from '../SettingRow'
import { type OrgSettingsSection, SettingsSections } from '../SettingsSections'
import { COUNTING_MODES, COUNTING_NOTE, FRACTIONAL_VALUES, WEEK_DISPLAY_NOTE, WEEK_DISPLAYS } from '../settingChoices'
import { TimeSetting } from '../TimeSetting'
import { DefaultFormsSection } from './DefaultFormsSection'
import { GREY_TEXT, WorkoutBuilderDefaults } from './WorkoutBuilderDefaults'

/**
 * Constant at module level, so the array and its content functions keep their identity across
 * renders of the tab.
 */
const SECTIONS: OrgSettingsSection[] = [
  {
    key: 'cadence',
    title: 'Check-in Schedule',
    description: "Set how often clients submit check-ins and when they're due",
    icon: <CalendarClock />,
    // Returns an element instead of calling the function directly, which makes the editor a
    // component of its own.
    content: (editing) => <CheckInSchedule {...editing} />,
  },
  {
    key: 'forms',
    title: 'Default Forms & Templates',
    description: 'Set default templates and forms for new clients',
    icon: <FileText />,
    // DefaultFormsSection uses hooks. Rendered as an element it owns them; called as a plain
    // function, it would run them inside whichever component calls content.
    content: (editing) => <DefaultFormsSection {...editing} />,
  },
  {
    key: 'workoutDefaults',
    title: 'Workout Builder Defaults',
    description: 'Set up an exercise row once; every new one starts like it',
    icon: <Dumbbell />,
    content: (editing) => <WorkoutBuilderDefaults {...editing} />,
  },
  {
    key: 'volumeTracking',
    title: 'Volume Tracking',
    description: 'Configure how training volume (sets per body part) is calculated',
    icon: <BarChart3 />,
    content: (editing) => <VolumeTracking {...editing} />,
  },
  {
    key: 'fatigue',
    title: 'Fatigue Management Defaults',
    description: 'Prefills the instructions when you schedule a Fatigue period.',
    icon: <BatteryLow />,
    content: (editing) => <FatigueDefaults {...editing} />,
  },
  {
    key: 'weekCoach',
    title: 'Week Display (Coach)',
    description: "How weeks run on your clients' pages, for the whole team",
    icon: <CalendarDays />,
    content: (editing) => <CoachWeekDisplay {...editing} />,
  },
]

/** The defaults that shape a coach's everyday work. */
export const CoachWorkflowTab = ({ orgId }: { orgId: string }) => <SettingsSections orgId={orgId} sections={SECTIONS} />

/**
 * The const assertion keeps each value a literal type, so updateField receives one of these three
 * and not just some string.
 */
const FREQUENCIES = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'biweekly', label: 'Biweekly' },
  { value: 'monthly', label: 'Monthly' },
] as const
/**
 * CheckInSchedule tests for 'fixed_time' by name, so renaming that value here alone would leave
 * the time field unreachable.
 */
const DEADLINE_MODES = [
  { value: 'hours_before', label: 'Hours before check-in day' },
  { value: 'fixed_time', label: 'Fixed time on check-in day' },
] as const
/**
 * Builds value and label from one number: 12 becomes { value: 12, label: '12 hours before' }. As
 * the note in CheckInSchedule counts them, the hours run back from the start of the check-in day,
 * so 36 for a Monday means Saturday 12:00.
 */
const DEADLINE_HOURS = [6, 12, 18, 24, 36, 48].map((value) => ({ value, label: `${value} hours before` }))

/**
 * Shows either the time or the hours, depending on the mode; a mode other than 'fixed_time' shows
 * the hours. Changing the mode writes the mode alone, so the value of the hidden field stays
 * stored and is there again after switching back.
 */
function CheckInSchedule({ settings, updateField }: OrgSettingsEditing) {
  return (
    <>
      <SettingChoice
        label="Check-in Frequency"
        note="For clients whom you add from now on. The check-in day is set per client in their profile."
        value={settings.checkInFrequency}
        options={FREQUENCIES}
        onChange={(frequency) => updateField('checkInFrequency', frequency)}
      />
      <SettingChoice
        label="Deadline Mode"
        value={settings.checkInDeadlineMode}
        options={DEADLINE_MODES}
        onChange={(mode) => updateField('checkInDeadlineMode', mode)}
      />
      {settings.checkInDeadlineMode === 'fixed_time' ? (
        <TimeSetting
          label="Deadline Time (on check-in day)"
          note="E.g. 08:00 means the client must submit by 8am on their check-in day."
          value={settings.checkInDeadlineFixedTime}
          onChange={(time) => updateField('checkInDeadlineFixedTime', time)}
        />
      ) : (
        <SettingChoice
          label="Hours Before Check-in Day"
          note="E.g. if check-in is Monday and deadline is 12h before, client must submit by Sunday 12:00."
          value={settings.checkInDeadlineHoursBefore}
          options={DEADLINE_HOURS}
          onChange={(hours) => updateField('checkInDeadlineHoursBefore', hours)}
        />
      )}
      <p className={GREY_TEXT}>
        The deadline is for the clients' own application. In this workspace a check-in is overdue from the next day.
      </p>
    </>
  )
}

/**
 * The fractional value is offered in 'direct_and_fractional' mode only and keeps its setting in
 * the others. At 0.5, four sets of bench press add two sets to the triceps.
 */
function VolumeTracking({ settings, updateField }: OrgSettingsEditing) {
  // Holds the taxonomy values themselves, which also serve as the labels of the tick rows.
  const counted = settings.volumeCountingModalities
  // Passes a new array and leaves the one in settings untouched, so the change can be told by
  // identity. A stored modality that the taxonomy doesn't list has no row here, yet survives each
  // toggle, because only the clicked value is added or dropped.
  const toggle = (modality: string) =>
    updateField(
      'volumeCountingModalities',
      counted.includes(modality) ? counted.filter((one) => one !== modality) : [...counted, modality],
    )
  return (
    <>
      <fieldset className="space-y-2">
        <legend className="mb-0 font-medium text-dense">Counting Modalities</legend>
        <p className={GREY_TEXT}>
          Which kinds of exercise count as training volume. Strength only by default: cardio, mobility, conditioning and
          isometric core work are not hypertrophy sets. Anything you leave off is still listed under the workout's
          volume panel as excluded, so nothing disappears without saying so.
        </p>
        <div className="grid grid-cols-2 gap-x-6 gap-y-1">
          {taxonomyValuesByDimension.modality.map((modality) => (
            <TickRow key={modality} checked={counted.includes(modality)} onToggle={() => toggle(modality)}>
              {modality}
            </TickRow>
          ))}
        </div>
      </fieldset>
      <SettingChoice
        label="Counting Mode"
        note={COUNTING_NOTE}
        value={settings.volumeCountingMode}
        options={COUNTING_MODES}
        onChange={(mode) => updateField('volumeCountingMode', mode)}
      />
      {settings.volumeCountingMode === 'direct_and_fractional' && (
        <SettingChoice
          label="Fractional Set Value"
          note="How much each set counts for secondary muscles. E.g. 0.5 = bench press counts as 0.5 tricep sets."
          value={settings.volumeFractionalValue}
          options={FRACTIONAL_VALUES}
          onChange={(value) => updateField('volumeFractionalValue', value)}
        />
      )}
      <SwitchRow
        label="Show volume breakdown to clients"
        hint="Clients see volume summary in their workout view"
        checked={settings.volumeShowToClient}
        onChange={(shown) => updateField('volumeShowToClient', shown)}
      />
    </>
  )
}

/**
 * Each key names a setting that holds an object with notes. The const assertion keeps the keys
 * literal, which lets settings[key] and updateField be typed from them.
 */
const FATIGUE_TEXTS = [
  {
    key: 'defaultDeloadRules',
    label: 'Default Deload Instructions',
    placeholder: 'e.g., Reduce intensity: RPE cap 7, same sets and reps...',
  },
  {
    key: 'defaultDevolumeRules',
    label: 'Default Devolume Instructions',
    placeholder: 'e.g., Half the sets, same loads...',
  },
  {
    key: 'defaultTaperRules',
    label: 'Default Taper Instructions',
    placeholder: 'e.g., Fewer sets, keep the heavy singles, rest well before the test...',
  },
] as const

/**
 * The spread of settings[key] carries over whatever else the object holds beside notes, which
 * would be lost if only the text were sent. It also works when the setting is null or undefined,
 * as spreading those adds nothing. The component returns a plain array, hence the key on each
 * Field.
 */
const FatigueDefaults = ({ settings, updateField }: OrgSettingsEditing) =>
  FATIGUE_TEXTS.map(({ key, label, placeholder }) => (
    <Field key={key} label={label}>
      {(field) => (
        <Textarea
          {...field}
          placeholder={placeholder}
          grows
          value={settings[key]?.notes ?? ''}
          onChange={({ target }) => updateField(key, { ...settings[key], notes: target.value })}
        />
      )}
    </Field>
  ))

/**
 * Writes the coach's view only, through weekDisplayCoachView. The sentence on programs is joined
 * to the shared note as one string, so both flow as a single text beside the icon.
 */
const CoachWeekDisplay = ({ settings, updateField }: OrgSettingsEditing) => (
  <>
    <SettingChoice
      label="Coach sees data as"
      value={settings.weekDisplayCoachView}
      options={WEEK_DISPLAYS}
      onChange={(display) => updateField('weekDisplayCoachView', display)}
    />
    <p className={`flex gap-2 ${GREY_TEXT}`}>
      <Info className="mt-0.5 size-3.5 shrink-0" />
      {`${WEEK_DISPLAY_NOTE} The weeks of a client’s program are counted in the same way.`}
    </p>
  </>
)
