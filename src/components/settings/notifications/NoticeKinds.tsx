/*
 * Shows a switch for each kind of push notification and sends every change to the server at once,
 * without a save button. The settings come from one query, and each control sends a patch with
 * just the field it changes. Nothing is copied into local state, so the controls follow the
 * query's data. The missed workout kind has an extra row for its timing, which sends its patches
 * through the same mutation.
 */
import { Fragment } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { usePushSettings, useUpdatePushSettings } from '@/hooks/core/usePush'
import type { WebPushChanges, WebPushSettings } from '@/lib/core/push/records'
import { SwitchRow } from '../SettingRow'
import { SettingsCard } from '../SettingsCard'
import { PUSH_KINDS, TIME_ZONE_CHOICES } from './pushTexts'

/** Each switch shows what the server has answered last. */
export function NoticeKinds() {
  const { data: settings, isError, error, refetch, isFetching } = usePushSettings()
  const { mutate } = useUpdatePushSettings()
  // Errors and placeholders appear only while there are no settings, so a failed refetch leaves
  // the switches usable. The placeholders follow PUSH_KINDS, which gives as many of them as there
  // will be switches. The timing row needs both its switch turned on and timing data to show.
  return (
    <SettingsCard title="What you receive" text="These switches apply to all your devices.">
      {!settings && isError && (
        <LoadFailed what="The notification settings" error={error} onRetry={refetch} busy={isFetching} />
      )}
      {!settings && !isError && PUSH_KINDS.map(({ kind }) => <Skeleton key={kind} className="h-10" />)}
      {settings &&
        PUSH_KINDS.map(({ kind, label, description }) => (
          <Fragment key={kind}>
            <SwitchRow
              label={label}
              hint={description}
              checked={settings.kinds[kind]}
              onChange={(wanted) => mutate({ kinds: { [kind]: wanted } })}
            />
            {kind === 'missed_workout' && settings.kinds.missed_workout && settings.missed_workout && (
              <MissedWorkoutTiming value={settings.missed_workout} onChange={mutate} />
            )}
          </Fragment>
        ))}
    </SettingsCard>
  )
}

const TIMINGS = [
  { value: 'day_end', label: "at the end of the client's day" },
  { value: 'morning', label: 'the next morning' },
] as const

/**
 * The value is the bare number and the label is padded: 7 becomes "7" and "07:00". The value must
 * stay unpadded to match String(hour) in the select.
 */
const HOURS = Array.from({ length: 24 }, (_, hour) => ({
  value: String(hour),
  label: `${String(hour).padStart(2, '0')}:00`,
}))

interface MissedWorkoutTimingProps {
  value: WebPushSettings['missed_workout']
  onChange: (changes: WebPushChanges) => void
}

function MissedWorkoutTiming({ value: { timing, hour, timezone }, onChange }: MissedWorkoutTimingProps) {
  // Wraps one changed field under missed_workout, so picking hour 8 sends { missed_workout: {
  // hour: 8 } }.
  const change = (changes: WebPushChanges['missed_workout']) => onChange({ missed_workout: changes })
  // Not every browser lists "UTC".
  const zones = TIME_ZONE_CHOICES.includes(timezone) ? TIME_ZONE_CHOICES : [timezone, ...TIME_ZONE_CHOICES]
  // Hour and time zone are offered for the morning timing alone. A stored zone that the browser
  // doesn't list is put in front, so the select has an option that matches its value. Underscores
  // are replaced in the label but not in the value: "America/New_York" reads "America/New York"
  // and is sent unchanged.
  return (
    <div className="flex flex-wrap items-center gap-2 rounded-control bg-muted/60 px-3 py-2 text-dense">
      Arrives
      <ChoiceSelect
        aria-label="When it arrives"
        size="sm"
        value={timing}
        options={TIMINGS}
        onChange={(chosen) => change({ timing: chosen })}
        className="w-56 phone:w-full"
      />
      {timing === 'morning' && (
        <>
          at
          <ChoiceSelect
            aria-label="Hour"
            size="sm"
            value={String(hour)}
            options={HOURS}
            onChange={(chosen) => change({ hour: Number(chosen) })}
            className="w-24"
          />
          <NativeSelect
            aria-label="Time zone"
            value={timezone}
            options={zones.map((zone) => ({ value: zone, label: zone.replaceAll('_', ' ') }))}
            onChange={(zone) => change({ timezone: zone })}
            className="w-60"
          />
        </>
      )}
    </div>
  )
}
