/*
 * Shows the daily digest preferences and saves each one by itself. Switches and the weekday select
 * save on change, while the time and the client cap go through a wrapper that keeps a draft until
 * the field is settled. That draft remembers the stored value it was typed over, so it gives way
 * by itself once the stored value changes. Leaving the page settles an unsent draft too.
 */
import { type KeyboardEvent, type ReactNode, useEffect, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { useAiDigestPreferences, useSaveAiDigestPreferences } from '@/hooks/assistant/useAiPreferences'
import { useLatest } from '@/hooks/useLatest'
import { isChanging } from '@/lib/core/cache'
import { WEEKDAY_NAMES_SUNDAY_FIRST } from '@/lib/settings/assistantTexts'
import { SettingRow, SwitchRow } from '../SettingRow'
import { SettingsCard } from '../SettingsCard'

/**
 * The position in the list is the day number, so 0 is Sunday. The select works with strings, so
 * the number is turned into text here and back with Number on saving.
 */
const WEEKDAYS = WEEKDAY_NAMES_SUNDAY_FIRST.map((label, day) => ({ value: String(day), label }))

/** The one message a day. Everything here shows what the server has answered last. */
export function DigestCard() {
  // The time is cut to its first five characters, so "07:30:00" becomes the "07:30" that a time
  // input takes, and an empty one shows as 08:00. The cut value is also what a typed time is
  // compared with, so seconds don't count as a change.
  const { data: digest, isError, error, refetch, isFetching } = useAiDigestPreferences()
  // Each control passes only its own field, so saving one setting doesn't send old values of the
  // others along.
  const { mutate: save } = useSaveAiDigestPreferences()
  return (
    <SettingsCard
      title="Daily digest"
      text="One message a day for each practice, with who needs you. The assistant pushes nothing else."
    >
      {!digest && isError && (
        <LoadFailed inline what="The digest settings" error={error} onRetry={refetch} busy={isFetching} />
      )}
      {!digest && !isError && [1, 2, 3, 4, 5].map((row) => <Skeleton key={row} className="h-9" />)}
      {digest && (
        <>
          <SwitchRow
            label="Send it"
            hint="Its suggestions stand on the dashboard either way."
            checked={digest.enabled}
            onChange={(enabled) => save({ enabled })}
          />
          <SettingRow label="Time" hint="In your own timezone.">
            {(control) => (
              <SettledField value={digest.send_at.slice(0, 5) || '08:00'} onSettled={(send_at) => save({ send_at })}>
                {(field) => (
                  <Input
                    {...control}
                    type="time"
                    value={field.value ?? ''}
                    onChange={({ target }) => field.change(target.value)}
                    onBlur={field.settle}
                    onKeyDown={field.settleOnEnter}
                    className="w-32 phone:w-40"
                  />
                )}
              </SettledField>
            )}
          </SettingRow>
          <SettingRow label="Weekly summary on" hint="The longer edition, with the time-saved line.">
            {(control) => (
              <ChoiceSelect
                {...control}
                value={String(digest.weekly_dow)}
                options={WEEKDAYS}
                onChange={(day) => save({ weekly_dow: Number(day) })}
                className="w-36"
              />
            )}
          </SettingRow>
          <SettingRow label="Most clients per day" hint="The cap on how long the list can get.">
            {(control) => (
              <SettledField value={digest.max_items} onSettled={(max_items) => save({ max_items })}>
                {(field) => (
                  <NumberField
                    {...control}
                    min={1}
                    max={20}
                    value={field.value}
                    onChange={field.change}
                    onBlur={field.settle}
                    onKeyDown={field.settleOnEnter}
                    className="w-20"
                  />
                )}
              </SettledField>
            )}
          </SettingRow>
          <SwitchRow
            label="Include the good news"
            hint="Records of clients who train as planned, not only problems."
            checked={digest.include_positives}
            onChange={(include_positives) => save({ include_positives })}
          />
        </>
      )}
    </SettingsCard>
  )
}

interface SettledFieldProps<Value> {
  /** As stored. */
  value: Value
  /**
   * Gets neither null nor an empty string. It can get the value that is stored already, when that
   * has to override a change still under way.
   */
  onSettled: (value: Value) => void
  children: (field: {
    /**
     * Null stands for an emptied field, which a number field can't express as a number.
     */
    value: Value | null
    change: (value: Value | null) => void
    settle: () => void
    settleOnEnter: (event: KeyboardEvent) => void
  }) => ReactNode
}

/** Holds what is typed until Enter or leaving the field: half a number is not to be saved. An emptied field goes back. */
function SettledField<Value extends string | number>({ value, onSettled, children }: SettledFieldProps<Value>) {
  // Null means that nothing is typed. The draft counts only while "over" equals the stored value:
  // with 5 stored and 8 typed, 8 is shown; once the store says 8, or a 6 from elsewhere, the draft
  // is passed over and the stored value is shown.
  const [typed, setTyped] = useState<{ value: Value | null; over: Value; isSent?: boolean } | null>(null)
  // Shown until the server's answer replaces the stored value.
  const shown = typed && typed.over === value ? typed.value : value
  // Sends what differs from the stored value. An equal value is sent as well if it was typed anew
  // while a change is running: with 5 stored, 8 sent and 5 typed again, the store still says 5,
  // and without a second save the 8 would win.
  const settle = () => {
    if (shown === null || shown === '') setTyped(null)
    else if (shown !== value || (typed && !typed.isSent && isChanging())) {
      setTyped({ value: shown, over: value, isSent: true })
      onSettled(shown)
    }
  }
  // A field that goes with its page, as on the way back, is not told that it was left.
  const leave = useLatest(() => {
    // A draft that was already sent must not go out a second time when the field unmounts.
    if (!typed?.isSent) settle()
  })
  // The cleanup reads leave.current when it runs, not when the effect was set up. Calling a
  // captured function instead would settle the draft of an old render.
  useEffect(() => () => leave.current(), [leave])
  return children({
    value: shown,
    // Typing starts a new draft without isSent, so a value typed after a save counts as unsent
    // again.
    change: (next) => setTyped({ value: next, over: value }),
    settle,
    settleOnEnter: (event) => event.key === 'Enter' && settle(),
  })
}
