/*
 * Edits one metric of a set: a select for its type and, depending on that type, one of three
 * editors for the value. Types with an entry in METRIC_TEXTS get a number with a unit,
 * progressions get a text area below the line, and the others get a plain input. The value is a
 * string in all three cases and goes out through the same onValueChange. The parent holds type and
 * value.
 */
import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Textarea } from '@/components/ui/Textarea'
import { useAmountText } from '@/hooks/workout/useAmountText'
import { cn } from '@/lib/base/classes'
import { type AmountTexts, METRIC_TEXTS } from '@/lib/workout/amountTexts'
import { isProgressionMetric, type MetricSlot, type SetMetricOption, SHOWN_METRIC_TYPES } from '@/lib/workout/metrics'

interface MobileMetricFieldProps {
  slot: MetricSlot
  type: string | undefined
  value: string | undefined
  options: readonly SetMetricOption[]
  onTypeChange: (type: string) => void
  onValueChange: (value: string) => void
  /**
   * Without it the button for hiding the metric isn't drawn.
   */
  onHide?: () => void
}

/** What is measured and how much of it. A progression has a rule in place of a value. */
export function MobileMetricField({
  slot,
  type: stored,
  value,
  options,
  onTypeChange,
  onValueChange,
  onHide,
}: MobileMetricFieldProps) {
  // An empty string counts as unset too, hence || and not ??. The default of the slot is merely
  // shown; nothing is reported until the user picks a type.
  const type = stored || SHOWN_METRIC_TYPES[slot]
  // A stored type that isn't among the options is appended under its raw name, since the select
  // would otherwise have no option for its current value.
  const isListed = options.some((option) => option.value === type)
  const isProgression = isProgressionMetric(type)
  const texts = METRIC_TEXTS[type]
  // Used by the amount field and the plain input, so both carry the same label and show a missing
  // value as empty.
  const field = { label: `Metric ${slot} value`, value: value ?? '', onChange: onValueChange }
  // The key on AmountField starts it afresh when the type changes, so that no state of its hook,
  // such as a unit, is carried over to another metric.
  return (
    <div className="py-1">
      <div className="flex items-center gap-2">
        <NativeSelect
          aria-label={`Metric ${slot} type`}
          className={cn('shrink-0', texts ? 'w-[37%]' : 'w-[42%]')}
          value={type}
          options={isListed ? options : [...options, { value: type, label: type }]}
          onChange={onTypeChange}
        />
        {texts && <AmountField key={type} {...field} texts={texts} />}
        {!isProgression && !texts && (
          <Input
            aria-label={field.label}
            placeholder="-"
            autoComplete="off"
            className="text-center"
            value={field.value}
            onChange={(event) => onValueChange(event.target.value)}
          />
        )}
        {onHide && (
          <Button
            variant="ghost"
            size="icon"
            aria-label="Hide this metric on this row"
            className="-mr-2 ml-auto text-muted-foreground"
            onClick={onHide}
          >
            <X />
          </Button>
        )}
      </div>
      {isProgression && (
        <Textarea
          aria-label="Progression instructions"
          placeholder="Progression rule, e.g. +2.5 kg every week"
          rows={2}
          grows
          className="mt-2 min-h-16"
          value={value ?? ''}
          onChange={(event) => onValueChange(event.target.value)}
        />
      )}
    </div>
  )
}

interface AmountFieldProps {
  label: string
  value: string
  onChange: (text: string) => void
  texts: AmountTexts
}

/** A number beside its unit; words have the room of both. */
function AmountField({ label, value, onChange, texts }: AmountFieldProps) {
  // The hook splits the stored string into the shown text and a unit. Typing, leaving the input
  // and choosing a unit each go back through it, and it is given onChange to report the result.
  const { shown, isText, unit, type, leave, choose } = useAmountText(value, onChange, texts)
  const units = texts.units.map((one) => ({ value: one, label: one }))
  // For words the unit select is dropped and the input takes its width. Without a unit an extra
  // "unit?" option with an empty value stands first; once there is a unit it is gone, so the
  // select can't be set back to none.
  return (
    <>
      <Input
        aria-label={label}
        placeholder="-"
        autoComplete="off"
        className="min-w-0 px-1 text-center"
        value={shown}
        onChange={(event) => type(event.target.value)}
        onBlur={leave}
      />
      {!isText && (
        <NativeSelect
          aria-label={`${label}: unit`}
          className="w-auto shrink-0"
          value={unit ?? ''}
          options={unit ? units : [{ value: '', label: 'unit?' }, ...units]}
          onChange={choose}
        />
      )}
    </>
  )
}
