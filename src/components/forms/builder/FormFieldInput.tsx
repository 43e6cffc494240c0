/*
 * Draws the answer control for one form question and reports what the person enters.
 * FormFieldInput works out the kind of the question and hands over to a plain input or to one of
 * the answer components below, which share its props. The current answer comes down as an unknown
 * value; each control checks its shape and shows itself empty, unchecked or at its lowest number
 * when the shape doesn't fit. Changes go straight up through onChange, so the control shows a new
 * answer once the host passes it back in. Upload kinds are the exception: they draw a static box
 * and report nothing.
 */
import { type LucideIcon, Paperclip } from 'lucide-react'
import { type ComponentProps, type ReactElement, useId } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { Slider } from '@/components/ui/Slider'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { sanitizeNumberText, scaleNumbers, toggledChoices, uploadRequest } from '@/lib/forms/builder/answerInput'
import { scaleRange } from '@/lib/forms/builder/questionChecks'
import { fieldKindOfQuestion } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { fieldIcon } from './icons'

export interface FormFieldInputProps {
  field: FormField
  /**
   * Unknown because the shape depends on the question: text for typed answers, an option's value
   * for a single choice, a list for several choices, a number for a scale. Each control narrows it
   * before use.
   */
  value: unknown
  onChange: (answer: unknown) => void
  /** For a still picture of the input: uploads don't say that they are off in a preview. */
  inert?: boolean
  /** The element that names the input, and the one that explains it. */
  'aria-labelledby'?: string
  'aria-describedby'?: string
}

/** The input of a question by its type. It holds nothing: the answer comes in and goes out. */
export function FormFieldInput({ inert = false, ...props }: FormFieldInputProps): ReactElement {
  // Once field, value and onChange are taken out, and inert in the signature, naming holds just
  // the two aria attributes. It can therefore be spread onto an element without leaking other
  // props.
  const { field, value, onChange, ...naming } = props
  const hint = inert ? undefined : 'Disabled in preview'
  // A stored number such as 72 is shown as "72". Null, undefined, lists and objects become empty
  // text, which keeps the input controlled instead of switching modes when an answer arrives.
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : ''
  const { placeholder, unit } = field
  const maxLength = field.validation?.maxLength
  // Spread first in each typed input, so that props written after it win.
  const typed = { value: text, placeholder, ...naming }

  const kind = fieldKindOfQuestion(field)
  // There is no default branch: with strict null checks, the declared return type makes the type
  // checker object when a new kind has no case here.
  switch (kind) {
    case 'long_text':
      return (
        <div className="space-y-2">
          <Textarea {...typed} maxLength={maxLength} onChange={(event) => onChange(event.target.value)} />
          {field.allowAttachment && (
            <MediaAnswerPlaceholder icon={Paperclip} label="Attach a file (optional)" hint={hint} />
          )}
        </div>
      )
    // The text passes through sanitizeNumberText on every change, so the host receives the
    // sanitized form and not the raw typing. The decimal input mode just picks a keyboard; it
    // restricts nothing by itself.
    case 'number':
      return (
        <TextAnswer
          {...typed}
          unit={unit}
          inputMode="decimal"
          onChange={(event) => onChange(sanitizeNumberText(event.target.value))}
        />
      )
    case 'email':
      return <TextAnswer {...typed} type="email" onChange={(event) => onChange(event.target.value)} />
    case 'phone':
      return <TextAnswer {...typed} type="tel" onChange={(event) => onChange(event.target.value)} />
    // These two kind names are also valid HTML input types, which is why kind can be passed on as
    // the type. Renaming either kind would break that.
    case 'date':
    case 'time':
      return (
        <Input {...typed} type={kind} className="w-auto min-w-40" onChange={(event) => onChange(event.target.value)} />
      )
    // The kind decides what can be answered, the field type how it looks: type select gives a
    // dropdown, and other types give radio buttons, for yes/no questions too.
    case 'single_choice':
    case 'yes_no':
      return field.type === 'select' ? <DropdownAnswer {...props} /> : <SingleChoiceAnswer {...props} />
    case 'multiple_choice':
      return <MultipleChoiceAnswer {...props} />
    case 'scale':
      return field.type === 'slider' ? <SliderAnswer {...props} /> : <ScaleAnswer {...props} />
    case 'photo':
    case 'progress_photos':
    case 'video':
    case 'voice_note':
    case 'file':
      return <MediaAnswerPlaceholder icon={fieldIcon(field)} label={uploadRequest(field)} hint={hint} />
    // Questions without a known kind fall back to a text input as well. The length limit applies
    // just to fields of type text, so a maxLength left on another type has no effect here.
    case 'short_text':
    case undefined:
      return (
        <TextAnswer
          {...typed}
          unit={unit}
          maxLength={field.type === 'text' ? maxLength : undefined}
          onChange={(event) => onChange(event.target.value)}
        />
      )
  }
}

/** The dashed box that stands for an upload. */
export function MediaAnswerPlaceholder({
  icon: Icon,
  label,
  hint,
}: {
  icon: LucideIcon
  label: string
  hint?: string
}) {
  return (
    <div className="flex flex-col items-center gap-1 rounded-control border border-input border-dashed px-4 py-4 text-center text-dense text-muted-foreground">
      <Icon aria-hidden className="size-5" />
      <span>{label}</span>
      {hint && <span className="text-caption opacity-80">{hint}</span>}
    </div>
  )
}

/**
 * With a unit, the input keeps 4rem free on the right. The unit takes at most 3rem plus its
 * 0.75rem offset, 3.75rem in all, so typed text doesn't run under it. Clicks on the unit pass
 * through to the input.
 */
function TextAnswer({ unit, ...props }: ComponentProps<typeof Input> & { unit?: string }) {
  if (!unit) return <Input {...props} />
  return (
    <div className="relative">
      <Input {...props} className="pr-16" />
      <span className="pointer-events-none absolute inset-y-0 right-3 flex max-w-12 items-center truncate text-dense text-muted-foreground">
        {unit}
      </span>
    </div>
  )
}

const NO_OPTIONS = <p className="text-dense text-muted-foreground italic">No options configured</p>

/**
 * The naming attributes go on the trigger, the element that takes the focus. An answer that isn't
 * a string becomes empty, which shows the placeholder.
 */
function DropdownAnswer({ field, value, onChange, ...naming }: FormFieldInputProps) {
  const options = field.options ?? []
  return (
    <Select value={typeof value === 'string' ? value : ''} onValueChange={onChange}>
      <SelectTrigger {...naming}>
        <SelectValue placeholder={field.placeholder || 'Select...'} />
      </SelectTrigger>
      <SelectContent>
        {/* An item can't have an empty value. */}
        {options.length === 0 && (
          <SelectItem value="none" disabled>
            No options configured
          </SelectItem>
        )}
        {options
          .filter((option) => option.value)
          .map((option) => (
            <SelectItem key={option.value} value={option.value}>
              {option.label}
            </SelectItem>
          ))}
      </SelectContent>
    </Select>
  )
}

const CHOICE_CLASS = 'flex items-start gap-2.5 touch:min-h-11 touch:items-center'
const CHOICE_LABEL_CLASS = 'wrap-anywhere min-w-0 flex-1 font-normal text-sm leading-5'

function SingleChoiceAnswer({ field, value, onChange, ...naming }: FormFieldInputProps) {
  // Prefixes the option ids, since two questions on one page may both have an option such as "yes"
  // and a label must point at its own button. The hook has to stay above the early return.
  const id = useId()
  const options = field.options ?? []
  if (!options.length) return NO_OPTIONS
  return (
    <RadioGroup value={typeof value === 'string' ? value : ''} onValueChange={onChange} {...naming}>
      {options.map((option) => (
        <div key={option.value} className={CHOICE_CLASS}>
          <RadioGroupItem id={`${id}-${option.value}`} value={option.value} />
          <Label htmlFor={`${id}-${option.value}`} className={CHOICE_LABEL_CLASS}>
            {option.label}
          </Label>
        </div>
      ))}
    </RadioGroup>
  )
}

/**
 * Each box derives its checked state from the answer list; an answer that isn't a list leaves all
 * boxes unchecked. The new state given by the checkbox is ignored, because toggledChoices works
 * out the next answer from the current one.
 */
function MultipleChoiceAnswer({ field, value, onChange, ...naming }: FormFieldInputProps) {
  const id = useId()
  const options = field.options ?? []
  if (!options.length) return NO_OPTIONS
  return (
    <div role="group" className="grid gap-2.5" {...naming}>
      {options.map((option) => (
        <div key={option.value} className={CHOICE_CLASS}>
          <Checkbox
            id={`${id}-${option.value}`}
            checked={Array.isArray(value) && value.includes(option.value)}
            onCheckedChange={() => onChange(toggledChoices(options, value, option.value))}
          />
          <Label htmlFor={`${id}-${option.value}`} className={CHOICE_LABEL_CLASS}>
            {option.label}
          </Label>
        </div>
      ))}
    </div>
  )
}

function ScaleAnswer({ field, value, onChange, ...naming }: FormFieldInputProps) {
  // The range may run backwards. With min 10 and max 1, the captions below still put 1 beside the
  // min anchor on the left and 10 beside the max anchor on the right.
  const { min, max } = scaleRange(field)
  const { scaleAnchors: anchors } = field
  return (
    <div role="group" {...naming}>
      {/* Ten fit on a phone; the last of a longer scale keep their width. */}
      <div className="grid grid-cols-[repeat(auto-fit,minmax(1.75rem,1fr))] gap-1">
        {scaleNumbers(field).map((number) => {
          // Strict comparison: the number 3 marks its button, the text "3" marks none.
          const isChosen = value === number
          return (
            <button
              key={number}
              type="button"
              aria-pressed={isChosen}
              onClick={() => onChange(number)}
              className={cn(
                'h-9 rounded-control border border-input bg-card text-sm tabular-nums transition-colors hover:bg-accent touch:h-11',
                isChosen && 'border-primary bg-primary text-primary-foreground hover:bg-primary',
              )}
            >
              {number}
            </button>
          )
        })}
      </div>
      {(anchors?.min || anchors?.max) && (
        <div className="mt-1.5 flex justify-between gap-4 text-muted-foreground text-xs">
          <span>{anchors.min && `${Math.min(min, max)} = ${anchors.min}`}</span>
          <span className="text-right">{anchors.max && `${Math.max(min, max)} = ${anchors.max}`}</span>
        </div>
      )}
    </div>
  )
}

function SliderAnswer({ field, value, onChange, ...naming }: FormFieldInputProps) {
  const { min, max } = scaleRange(field)
  // Without a numeric answer the slider rests at min, so a range from 0 to 10 shows 0. That is
  // display only: nothing here reports it as an answer.
  const shown = typeof value === 'number' ? value : min
  return (
    <div className="flex items-center gap-3">
      <Slider min={min} max={max} value={shown} onChange={onChange} {...naming} />
      <span className="min-w-8 text-right text-sm tabular-nums">{shown}</span>
    </div>
  )
}
