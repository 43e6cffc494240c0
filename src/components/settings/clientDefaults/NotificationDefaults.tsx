/*
 * Edits the default reminder settings and quiet hours for clients. Nothing is scheduled or sent
 * here: the controls read from settings and write through updateField. Both halves open with a
 * switch that reveals the rest, and the reminder mode further decides which timing control
 * appears. Hiding a control doesn't clear its setting, so turning a switch back on brings back the
 * earlier choices.
 */
import { TickRow } from '@/components/ui/TickRow'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { pluralize } from '@/lib/base/text'
import { SettingChoice } from '../SettingChoice'
import { SwitchRow } from '../SettingRow'
import { TimeSetting } from '../TimeSetting'
import { GREY_TEXT } from '../workflow/WorkoutBuilderDefaults'

/**
 * The as const keeps the values as literal types, so the choice passes on 'specific_time' or
 * 'hours_before' and not just some string. The first value is also compared by name in
 * PushReminders.
 */
const REMINDER_MODES = [
  { value: 'specific_time', label: 'At specific time' },
  { value: 'hours_before', label: 'Hours before deadline' },
] as const
/**
 * Offered for both the first and the second reminder. The values are plain numbers of hours, so 24
 * is shown as hours and not as a day.
 */
const REMINDER_HOURS = [1, 3, 6, 12, 24, 48].map((value) => ({ value, label: pluralize(value, 'hour') }))

/**
 * The literal values are what gets stored in quietHoursBehavior; the labels can be reworded
 * without touching saved settings.
 */
const QUIET_BEHAVIORS = [
  { value: 'delay', label: 'Delay until after quiet hours' },
  { value: 'skip', label: 'Skip during quiet hours' },
] as const
/**
 * The position is the stored day number, from 0 for Sun to 6 for Sat. Reordering the list, for
 * example to begin with Mon, would change the meaning of days already saved.
 */
const DAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

/**
 * Passes the same editing object to both halves, which don't depend on each other.
 */
export const NotificationDefaults = (editing: OrgSettingsEditing) => (
  <>
    <p className={GREY_TEXT}>
      For the clients' own application, which sends the reminders and isn't part of this workspace.
    </p>
    <PushReminders {...editing} />
    <QuietHours {...editing} />
  </>
)

/**
 * The controls are nested by dependence: with the main switch off, neither the mode nor the second
 * reminder is shown. Any mode other than 'specific_time' shows the hours choice. The second
 * reminder is always given in hours before the deadline, whichever mode the first one uses.
 */
const PushReminders = ({ settings, updateField }: OrgSettingsEditing) => (
  <section aria-label="Push Reminders" className="flex flex-col gap-4">
    <h4 className="font-semibold text-heading">Push Reminders</h4>
    <SwitchRow
      label="Enable Push Reminder"
      checked={settings.pushReminderEnabled}
      onChange={(enabled) => updateField('pushReminderEnabled', enabled)}
    />
    {settings.pushReminderEnabled && (
      <>
        <SettingChoice
          label="Reminder Mode"
          value={settings.pushReminderMode}
          options={REMINDER_MODES}
          onChange={(mode) => updateField('pushReminderMode', mode)}
        />
        {settings.pushReminderMode === 'specific_time' ? (
          <TimeSetting
            label="Reminder Time"
            value={settings.pushReminderTime}
            onChange={(time) => updateField('pushReminderTime', time)}
          />
        ) : (
          <SettingChoice
            label="Hours Before Deadline"
            value={settings.pushReminderHoursBefore}
            options={REMINDER_HOURS}
            onChange={(hours) => updateField('pushReminderHoursBefore', hours)}
          />
        )}
        <SwitchRow
          label="Second Reminder"
          checked={settings.secondReminderEnabled}
          onChange={(enabled) => updateField('secondReminderEnabled', enabled)}
        />
        {settings.secondReminderEnabled && (
          <SettingChoice
            label="Second Reminder (hours before)"
            value={settings.secondReminderHoursBefore}
            options={REMINDER_HOURS}
            onChange={(hours) => updateField('secondReminderHoursBefore', hours)}
          />
        )}
      </>
    )}
  </section>
)

/**
 * Start, end, days and behaviour are stored as separate settings, and the two times are passed on
 * without being compared with each other here.
 */
function QuietHours({ settings, updateField }: OrgSettingsEditing) {
  const days = settings.quietHoursDays
  // Builds a new array and leaves the one in settings untouched. With [1, 3] stored, toggling 3
  // gives [1], and toggling 0 gives [1, 3, 0]: an added day goes to the end, so the list isn't
  // kept in week order. The ticks don't mind, as they only ask whether a day is included.
  const toggle = (day: number) =>
    updateField('quietHoursDays', days.includes(day) ? days.filter((one) => one !== day) : [...days, day])
  return (
    <section aria-label="Quiet Hours" className="flex flex-col gap-4 border-border border-t pt-4">
      <h4 className="font-semibold text-heading">Quiet Hours</h4>
      <SwitchRow
        label="Enable Quiet Hours"
        checked={settings.quietHoursEnabled}
        onChange={(enabled) => updateField('quietHoursEnabled', enabled)}
      />
      {settings.quietHoursEnabled && (
        <>
          <div className="flex flex-wrap gap-4">
            <TimeSetting
              label="Start Time"
              value={settings.quietHoursStart}
              onChange={(time) => updateField('quietHoursStart', time)}
            />
            <TimeSetting
              label="End Time"
              value={settings.quietHoursEnd}
              onChange={(time) => updateField('quietHoursEnd', time)}
            />
          </div>
          <fieldset className="space-y-1.5">
            <legend className="font-medium text-dense">Days</legend>
            <div className="flex flex-wrap gap-x-5 gap-y-1">
              {DAYS.map((name, day) => (
                <TickRow key={name} checked={days.includes(day)} onToggle={() => toggle(day)}>
                  {name}
                </TickRow>
              ))}
            </div>
          </fieldset>
          <p className={GREY_TEXT}>Note: Quiet hours apply in the client's local timezone</p>
          <SettingChoice
            label="Behavior During Quiet Hours"
            value={settings.quietHoursBehavior}
            options={QUIET_BEHAVIORS}
            onChange={(behavior) => updateField('quietHoursBehavior', behavior)}
          />
        </>
      )}
    </section>
  )
}
