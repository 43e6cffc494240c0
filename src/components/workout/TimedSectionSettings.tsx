/*
 * Draws the settings strip of a timed section: a protocol switch, one field for each setting of
 * the chosen protocol, a description and an estimate. It keeps no state of its own. Protocol and
 * settings are derived from `section` on each render, edits leave through `onUpdate` as partial
 * sections, and the strip shows them once the parent passes the changed section back.
 */
import { cn } from '@/lib/base/classes'
import type { TimedProtocol, TimedSettings, WorkoutSection } from '@/lib/workout/records'
import { effectiveTimedSettings, emomIntervalLabel, timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { timedSectionSummary } from '@/lib/workout/timed/timedSummary'
import {
  EMOM_INTERVALS,
  TIMED_PROTOCOL_DESCRIPTIONS,
  TIMED_PROTOCOL_OPTIONS,
  TIMED_SETTINGS,
} from '@/lib/workout/timed/timedTexts'
import { TimedRowField } from './rows/TimedRowField'

export interface TimedSectionSettingsProps {
  section: WorkoutSection
  /**
   * Gets just the changed fields, either `timedProtocol` alone or a complete `timedSettings`, so
   * the caller has to merge the patch into the section.
   */
  onUpdate: (patch: Partial<WorkoutSection>) => void
}

export function TimedSectionSettings({ section, onUpdate }: TimedSectionSettingsProps) {
  const protocol = timedProtocolOf(section)
  // Holds the settings of all protocols, which `change` needs in order to write back the ones that
  // aren't on screen.
  const settings = effectiveTimedSettings(section)
  // May be undefined; the interval buttons and the label below then both fall back to 60, so they
  // agree with each other.
  const interval = settings.emom.interval
  // The field keys come from `TIMED_SETTINGS` as data, so the settings are widened to a lookup by
  // string. A setting without a value reads as undefined.
  const values: Record<string, number | undefined> = { ...settings[protocol] }

  /** Stores the settings of all protocols, so that switching between them loses nothing. */
  const change = (key: string, value: number | undefined) =>
    onUpdate({ timedSettings: { ...settings, [protocol]: { ...settings[protocol], [key]: value } } as TimedSettings })

  return (
    <div className="flex flex-col gap-2 border-border border-b bg-muted/40 px-3 py-2.5 phone:gap-3 phone:border-0 phone:bg-transparent phone:px-2">
      <div className="flex flex-wrap items-center gap-2">
        <span className="font-medium text-muted-foreground text-xs phone:hidden">Timed Section</span>
        <TimedProtocolSwitch value={protocol} onChange={(timedProtocol) => onUpdate({ timedProtocol })} />
        {TIMED_SETTINGS[protocol].map(({ key, ...field }) => (
          <span key={`${protocol}-${key}`} className="contents">
            <TimedRowField
              {...field}
              value={values[key]}
              onChange={(value) => change(key, value)}
              className="w-auto min-w-20 phone:min-w-32 phone:flex-1 [&_input]:w-7 touch:[&_input]:w-11"
            />
            {protocol === 'emom' && key === 'interval' && (
              <IntervalChoices value={interval ?? 60} onChange={(seconds) => change('interval', seconds)} />
            )}
          </span>
        ))}
        {protocol === 'emom' && (
          <span className="font-medium text-info text-xs">{emomIntervalLabel(interval ?? 60)}</span>
        )}
      </div>
      <div className="flex items-end gap-4">
        <p className="text-muted-foreground text-xs">{TIMED_PROTOCOL_DESCRIPTIONS[protocol]}</p>
        <span className="ml-auto shrink-0 font-medium text-dense tabular-nums">
          {timedSectionSummary(section).estimateLabel}
        </span>
      </div>
    </div>
  )
}

/**
 * Shared by the protocol switch and the interval buttons; the pressed segment gets `CHOSEN_CLASS`
 * on top.
 */
const SEGMENT_CLASS =
  'h-7 rounded-[6px] px-2.5 font-medium text-muted-foreground text-xs transition-colors duration-150 hover:text-foreground touch:h-11 phone:flex-1 phone:px-1 phone:text-dense'
const CHOSEN_CLASS = 'bg-card text-foreground shadow-hairline'

/**
 * Controlled by `value`: a click just reports the option, and clicking the pressed one reports it
 * again.
 */
function TimedProtocolSwitch({
  value,
  onChange,
}: {
  value: TimedProtocol
  onChange: (protocol: TimedProtocol) => void
}) {
  return (
    <fieldset
      aria-label="Protocol"
      className="flex max-w-full flex-wrap rounded-control bg-accent p-0.5 phone:w-full phone:flex-nowrap"
    >
      {TIMED_PROTOCOL_OPTIONS.map((option) => (
        <button
          key={option.value}
          type="button"
          title={option.hint}
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
          className={cn(SEGMENT_CLASS, option.value === value && CHOSEN_CLASS)}
        >
          {option.label}
        </button>
      ))}
    </fieldset>
  )
}

/**
 * Shortcuts that write the same `interval` key as the field beside them. After typing a number
 * that isn't in `EMOM_INTERVALS`, no button is pressed.
 */
const IntervalChoices = ({ value, onChange }: { value: number; onChange: (seconds: number) => void }) => (
  <fieldset aria-label="Usual intervals" className="flex rounded-control bg-accent p-0.5 phone:w-full">
    {EMOM_INTERVALS.map((seconds) => (
      <button
        key={seconds}
        type="button"
        aria-pressed={seconds === value}
        onClick={() => onChange(seconds)}
        className={cn(SEGMENT_CLASS, 'px-2 tabular-nums touch:min-w-11', seconds === value && CHOSEN_CLASS)}
      >
        {seconds}
      </button>
    ))}
  </fieldset>
)
