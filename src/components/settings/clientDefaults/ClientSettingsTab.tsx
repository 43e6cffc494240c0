/*
 * Describes the settings page for client defaults as a list of sections and leaves the drawing to
 * SettingsSections. A section pairs its heading data with a content function, which receives the
 * editing object: the current settings and updateField. Controls read their value from settings
 * and report a change through updateField under the setting's own key, so this code holds no state
 * and does no saving itself. Larger sections pass the editing object on to components of their
 * own, and small ones are written in place.
 */
import { Bell, CalendarDays, Dumbbell, Info, LineChart, MessageSquare, Utensils } from 'lucide-react'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { pluralize } from '@/lib/base/text'
import { SettingChoice } from '../SettingChoice'
import { SwitchRow } from '../SettingRow'
import { type OrgSettingsSection, SettingsSections } from '../SettingsSections'
import { WEEK_DISPLAY_NOTE, WEEK_DISPLAYS } from '../settingChoices'
import { GREY_TEXT } from '../workflow/WorkoutBuilderDefaults'
import { NotificationDefaults } from './NotificationDefaults'
import { NutritionDefaults, ProgressDefaults } from './VisibilityDefaults'

/**
 * Built once when the module loads, which works because nothing in it depends on the organisation.
 * What varies reaches a section through the argument of content.
 */
const SECTIONS: OrgSettingsSection[] = [
  {
    key: 'nutritionVisibility',
    title: 'Nutrition Visibility',
    description: 'Deviation threshold and what nutrition data clients can see',
    icon: <Utensils />,
    // The editing object is spread because NutritionDefaults takes settings and updateField as
    // separate props.
    content: (editing) => <NutritionDefaults {...editing} />,
  },
  {
    key: 'progressTrackingVisibility',
    title: 'Progress Tracking Visibility',
    description: 'Control what progress tracking features clients can access',
    icon: <LineChart />,
    content: (editing) => <ProgressDefaults {...editing} />,
  },
  {
    key: 'trainingAutonomy',
    title: 'Training Autonomy',
    description: 'Control whether clients can program their own workouts',
    icon: <Dumbbell />,
    // Written in place since it needs just one switch. The setting's name in settings and in
    // updateField must match, or the switch would show one setting and change another.
    content: ({ settings, updateField }) => (
      <>
        <p className={GREY_TEXT}>
          This is the default for all clients. You can override per client in their individual settings.
        </p>
        <SwitchRow
          label="Client can program workouts"
          hint="When enabled, clients can select and schedule their own workouts. Coaches using periodization and progressions should keep this off."
          checked={settings.clientCanProgramWorkouts}
          onChange={(may) => updateField('clientCanProgramWorkouts', may)}
        />
      </>
    ),
  },
  {
    key: 'messaging',
    title: 'Messaging',
    description: 'Read receipts in client conversations',
    icon: <MessageSquare />,
    // Turning the switch off affects what clients see of the coach's reading, not the reverse
    // direction, as the hint tells the coach.
    content: ({ settings, updateField }) => (
      <SwitchRow
        label='Show "Seen" to clients'
        hint='Clients see "Seen" under a message once a coach has read it. Turn this off to hide it. You still see when a client has read your messages.'
        checked={settings.seenReceiptsToClient}
        onChange={(shown) => updateField('seenReceiptsToClient', shown)}
      />
    ),
  },
  {
    key: 'notifications',
    title: 'Notifications & Quiet Hours',
    description: 'Push reminders and notification quiet hours',
    icon: <Bell />,
    content: (editing) => <NotificationDefaults {...editing} />,
  },
  {
    key: 'weekCalendar',
    title: 'Week & Calendar Display',
    description: 'How clients see their week and schedule',
    icon: <CalendarDays />,
    // ClientWeekDisplay is a const declared further down. That works because this arrow function
    // runs at render time, after the whole module has been evaluated; using it directly while the
    // list is built would throw.
    content: (editing) => <ClientWeekDisplay {...editing} />,
  },
]

/** What every client's app shows and how it reminds them, until the coach decides otherwise for one of them. */
export const ClientSettingsTab = ({ orgId }: { orgId: string }) => (
  <SettingsSections orgId={orgId} sections={SECTIONS} />
)

/**
 * The options keep the week count as a number and use the text only as a label, so choosing the
 * third one passes 3 to updateField, not a string.
 */
const LOOK_AHEAD_WEEKS = [1, 2, 3, 4, 5, 6, 7, 8].map((value) => ({ value, label: pluralize(value, 'week') }))

/**
 * Two independent choices, each stored under its own key. The note below them comes from the same
 * module as the display options, so wording and options can be changed together.
 */
const ClientWeekDisplay = ({ settings, updateField }: OrgSettingsEditing) => (
  <>
    <SettingChoice
      label="Client sees data as"
      value={settings.weekDisplayClientView}
      options={WEEK_DISPLAYS}
      onChange={(display) => updateField('weekDisplayClientView', display)}
    />
    <SettingChoice
      label="Calendar Look-ahead"
      note="How far ahead clients can see their schedule"
      value={settings.calendarLookAheadWeeks}
      options={LOOK_AHEAD_WEEKS}
      onChange={(weeks) => updateField('calendarLookAheadWeeks', weeks)}
    />
    <p className={`flex gap-2 ${GREY_TEXT}`}>
      <Info className="mt-0.5 size-3.5 shrink-0" />
      {WEEK_DISPLAY_NOTE}
    </p>
  </>
)
