/*
 * Lets the coach choose which parts of the week are shown and which wellness questions count, and
 * for each question whether a higher answer is worse. It holds no draft: each switch, tick or
 * button at once builds complete new settings and hands them to `onChange`, and the controls show
 * whatever settings come back in. The data of the week only limits what can be chosen.
 */
import { Settings } from 'lucide-react'
import { useId } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { Switch } from '@/components/ui/Switch'
import { Hint } from '@/components/ui/Tooltip'
import { useOrg } from '@/hooks/core/useOrg'
import { cn } from '@/lib/base/classes'
import {
  chooseQuestion,
  GLANCE_PART_LABELS,
  GLANCE_PARTS,
  type GlancePart,
  type GlanceSettings,
  questionsAsChosen,
} from '@/lib/progress/glance/settings'
import type { GlanceQuestion, WeekGlance } from '@/lib/progress/glance/week'

interface GlanceSettingsPopoverProps {
  settings: GlanceSettings
  /** The week at hand: it says what this client has. */
  data: WeekGlance | undefined
  /** Gets the whole settings. */
  onChange: (settings: GlanceSettings) => void
}

/** What the coach and the client see of this client's week. */
export function GlanceSettingsPopover({ settings, data, onChange }: GlanceSettingsPopoverProps) {
  const { permissions } = useOrg()
  // Used three times: for the hint, as the name of the icon button and as the name of the popover.
  const title = 'Settings for this client'
  // Empty until the week has loaded, and the text for a client without questions shows meanwhile.
  const offered = data?.questions ?? []
  // The offered questions with the choices saved in the settings laid over them. The rows below
  // draw these, not the raw ones.
  const questions = questionsAsChosen(settings, offered)

  // Both kinds of change to a question come through here. `choice` holds only the field that
  // changed, and `chooseQuestion` makes the new list from it; the other settings are carried over.
  function handleChoice(key: string, choice: Partial<Pick<GlanceQuestion, 'selected' | 'higher_is_worse'>>) {
    onChange({ ...settings, questions: chooseQuestion(settings, offered, key, choice) })
  }

  return (
    <Popover>
      <Hint text={title}>
        <PopoverTrigger asChild>
          <Button variant="ghost" size="icon-sm" aria-label={title} className="text-muted-foreground">
            <Settings />
          </Button>
        </PopoverTrigger>
      </Hint>
      <PopoverContent align="end" aria-label={title} className="grid w-[340px] max-w-[calc(100vw-24px)] gap-4">
        <Section title="Shown to the client" note="The client sees what you set here.">
          {GLANCE_PARTS.map((part) => {
            // Without data a part counts as available, so its switch shows the saved choice and
            // can be used before the week is there.
            const { available = true, reason = null } = data?.parts[part] ?? {}
            // A part that isn't available shows as off and can't be switched, but its saved choice
            // isn't touched: with `show` true it is on again as soon as the part becomes
            // available. A toggle copies `show` as well as the settings, so the other parts keep
            // their state.
            return (
              <PartRow
                key={part}
                part={part}
                isOn={available && settings.show[part]}
                reason={available ? null : reason}
                disabled={!available}
                onToggle={(isOn) => onChange({ ...settings, show: { ...settings.show, [part]: isOn } })}
              />
            )
          })}
        </Section>
        <Section title="Wellness questions" note="Scale questions from the client's daily log and check-in.">
          {questions.length === 0 && (
            <p className="text-muted-foreground text-sm">
              {permissions.can_view_check_ins
                ? 'This client has no scale questions yet.'
                : 'No scale question is shared with you.'}
            </p>
          )}
          {questions.map((question) => (
            <QuestionRow key={question.key} question={question} onChange={handleChoice} />
          ))}
        </Section>
      </PopoverContent>
    </Popover>
  )
}

const Section = ({ title, note, children }: { title: string; note: string; children: React.ReactNode }) => (
  <section className="grid gap-2">
    <div>
      <h4 className="font-semibold text-heading">{title}</h4>
      <p className="text-muted-foreground text-xs">{note}</p>
    </div>
    {children}
  </section>
)

interface PartRowProps {
  part: GlancePart
  /**
   * What the switch shows, which is the saved choice only while the part is available.
   */
  isOn: boolean
  disabled: boolean
  /** Why the part can't be shown. */
  reason: string | null
  onToggle: (isOn: boolean) => void
}

function PartRow({ part, isOn, disabled, reason, onToggle }: PartRowProps) {
  // Ties the label to the switch, so a tap on the text toggles it too. `useId` keeps the ids
  // apart, as there is one row per part.
  const id = useId()
  return (
    <div className="flex min-h-7 items-center justify-between gap-3 touch:min-h-11">
      <label htmlFor={id} className="min-w-0 text-sm">
        {GLANCE_PART_LABELS[part]}
        {reason && <span className="block text-muted-foreground text-xs">{reason}</span>}
      </label>
      <Switch
        id={id}
        aria-label={GLANCE_PART_LABELS[part]}
        checked={isOn}
        disabled={disabled}
        onCheckedChange={onToggle}
      />
    </div>
  )
}

interface QuestionRowProps {
  question: GlanceQuestion
  /**
   * Gets the key of the question and only the field that changed.
   */
  onChange: (key: string, choice: Partial<Pick<GlanceQuestion, 'selected' | 'higher_is_worse'>>) => void
}

function QuestionRow({ question, onChange }: QuestionRowProps) {
  const { key, label, selected, higher_is_worse, active, min, max, source } = question
  const id = useId()
  // The checkbox may also report 'indeterminate', so only a real true counts as ticked. A question
  // that isn't active is greyed but can still be ticked or unticked. 'Higher is worse' flips the
  // present value and can be used only while the question is selected; unticking sends `selected`
  // alone and says nothing about the direction.
  return (
    <div role="group" aria-label={label} className="flex items-start gap-2.5 touch:py-1.5">
      <Checkbox
        id={id}
        className="mt-0.5"
        checked={selected}
        onCheckedChange={(isTicked) => onChange(key, { selected: isTicked === true })}
      />
      <label htmlFor={id} className={cn('wrap-anywhere min-w-0 flex-1 text-sm', !active && 'text-muted-foreground')}>
        {label}
        <span className="block text-muted-foreground text-xs">
          {min}-{max} · {source}
        </span>
      </label>
      <Button
        variant="outline"
        size="sm"
        aria-pressed={higher_is_worse}
        disabled={!selected}
        className="h-7 shrink-0 px-2 text-xs aria-pressed:border-warning/50 aria-pressed:bg-warning/10 aria-pressed:text-warning"
        onClick={() => onChange(key, { higher_is_worse: !higher_is_worse })}
      >
        Higher is worse
      </Button>
    </div>
  )
}
