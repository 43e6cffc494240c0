/*
 * Draws four groups of switches for one client out of five settings hooks. A switch shows the
 * hook's effective value and hands a flip straight back to that hook, so the panel keeps no copy
 * of its own. The notification hook also decides for the whole panel whether the switches are
 * locked and whether an error takes its place. A group offers a reset while its hook reports
 * values of the client's own; the access group joins two hooks and resets both.
 */
import { Apple, Bell, Dumbbell, LineChart, ShieldCheck } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Switch } from '@/components/ui/Switch'
import {
  useClientAccessSettings,
  useClientCanProgramWorkouts,
  useClientNotificationPrefs,
  useNutritionVisibility,
  useProgressTrackingVisibility,
} from '@/hooks/client/useClientSettings'
import { NUTRITION_VISIBILITY_TOGGLES, PROGRESS_TRACKING_TOGGLES } from '@/lib/client/settings'
import { PanelHeading } from './PanelHeading'

/** What reminders one client gets, and what their own app lets them do and see. */
export function ClientSettingsPanel({ clientId, orgId }: { clientId: string; orgId: string }) {
  // Its `isReady` and `isFailed` are read for all groups, not just for notifications. A change to
  // what they mean in the hook therefore also changes when the access, nutrition and progress
  // switches can be used.
  const notifications = useClientNotificationPrefs(clientId)
  const access = useClientAccessSettings(clientId)
  // A single yes or no instead of a set of keys, which is why it has `toggle` and `isOverridden`
  // where the others have `updateField` and `hasOverrides`, and why its row is written out by hand
  // below.
  const programming = useClientCanProgramWorkouts(clientId, orgId)
  // Takes the organisation too, since a client without own values follows what the organisation
  // has set.
  const nutrition = useNutritionVisibility(clientId, orgId)
  const progress = useProgressTrackingVisibility(clientId, orgId)
  // Before the stored settings have arrived, a switch may show a value that is about to change,
  // and a flip would start from the wrong side.
  const disabled = !notifications.isReady

  // The access group has one Reset button for two separate settings. It appears if either is
  // overridden, and both are reset even when just one was.
  function resetAccess() {
    access.reset()
    programming.reset()
  }

  // Has to stay below the hooks: React needs the same hooks to run in the same order on each
  // render, so no return may come before them.
  if (notifications.isFailed) return <LoadFailed what="The client's settings" onRetry={notifications.reload} />
  return (
    <div className="flex flex-col divide-y divide-border *:py-3 *:first:pt-0 *:last:pb-0">
      <Section icon={<Bell />} title="Notifications" onReset={notifications.hasOverrides && notifications.reset}>
        {NOTIFICATION_TOGGLES.map(({ key, label }) => (
          <SwitchRow
            key={key}
            label={label}
            checked={notifications.effective[key]}
            disabled={disabled}
            onChange={(value) => notifications.updateField(key, value)}
          />
        ))}
      </Section>
      <Section
        icon={<ShieldCheck />}
        title="Access & Permissions"
        onReset={(access.hasOverrides || programming.isOverridden) && resetAccess}
      >
        {ACCESS_TOGGLES.map(({ key, label }) => (
          <SwitchRow
            key={key}
            label={label}
            checked={access.effective[key]}
            disabled={disabled}
            onChange={(value) => access.updateField(key, value)}
          />
        ))}
        <SwitchRow
          label={
            <>
              <Dumbbell className="size-3.5 text-muted-foreground" aria-hidden="true" />
              Program own workouts
            </>
          }
          checked={programming.effective}
          disabled={disabled}
          onChange={programming.toggle}
        />
      </Section>
      <Section
        icon={<Apple />}
        title="Nutrition Visibility"
        onReset={nutrition.hasOverrides && nutrition.resetToDefaults}
      >
        {NUTRITION_VISIBILITY_TOGGLES.map(({ key, label }) => (
          <SwitchRow
            key={key}
            label={label}
            checked={nutrition.effective[key]}
            disabled={disabled}
            onChange={(value) => nutrition.updateField(key, value)}
          />
        ))}
      </Section>
      <Section
        icon={<LineChart />}
        title="Progress Tracking"
        onReset={progress.hasOverrides && progress.resetToDefaults}
      >
        {PROGRESS_TRACKING_TOGGLES.map(({ key, label }) => (
          <SwitchRow
            key={key}
            label={label}
            checked={progress.effective[key]}
            disabled={disabled}
            onChange={(value) => progress.updateField(key, value)}
          />
        ))}
      </Section>
    </div>
  )
}

/**
 * `as const` keeps the keys as literal types, so they can index `effective` and be passed to
 * `updateField`. Standing below the component is fine, because the list is read while rendering,
 * after the module has been run.
 */
const NOTIFICATION_TOGGLES = [
  { key: 'workout_reminders', label: 'Workout reminders' },
  { key: 'checkin_reminders', label: 'Check-in reminders' },
  { key: 'progress_updates', label: 'Progress updates' },
] as const

const ACCESS_TOGGLES = [
  { key: 'app_access', label: 'Client app access' },
  { key: 'view_workout_history', label: 'View workout history' },
] as const

interface SectionProps {
  icon: ReactNode
  /**
   * Also names the region and goes into the label of the button, as in "Reset Nutrition
   * Visibility". The tests find both by this text, so a new title needs changes there too.
   */
  title: string
  /** Only while the client has values of their own. */
  onReset: (() => void) | false
  children: ReactNode
}

/**
 * Callers write `hasOverrides && reset`, which yields either false or the function. False renders
 * nothing, so the same prop decides whether the button exists and what it does.
 */
function Section({ icon, title, onReset, children }: SectionProps) {
  return (
    <section aria-label={title}>
      <PanelHeading icon={icon} title={title}>
        {onReset && (
          <Button variant="ghost" size="sm" aria-label={`Reset ${title}`} onClick={onReset}>
            Reset
          </Button>
        )}
      </PanelHeading>
      {children}
    </section>
  )
}

interface SwitchRowProps {
  /**
   * A node rather than a string, because one row puts an icon before its text.
   */
  label: ReactNode
  checked: boolean
  disabled: boolean
  onChange: (checked: boolean) => void
}

/**
 * Fully controlled: a flip is reported through `onChange`, and the switch moves when `checked`
 * comes back changed.
 */
function SwitchRow({ label, checked, disabled, onChange }: SwitchRowProps) {
  // Ties the label to its switch, so a tap on the text flips it too. The id has to differ between
  // rows, or labels would act on the wrong switch.
  const id = useId()
  return (
    <div className="flex min-h-9 items-center justify-between gap-3 touch:min-h-12">
      <label htmlFor={id} className="flex flex-1 items-center gap-2 self-stretch text-sm phone:text-roomy">
        {label}
      </label>
      <Switch id={id} checked={checked} disabled={disabled} onCheckedChange={onChange} />
    </div>
  )
}
