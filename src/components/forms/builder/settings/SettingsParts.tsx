/*
 * Holds the shared pieces from which the settings of a question are put together: titled blocks,
 * hints, switches, text fields and number fields. The two kinds of typed input report at different
 * moments. Text passes through a buffer that shows it at once, while a number is kept here as a
 * draft until it is taken. Labels, notes and the wiring between them come from Field, which hands
 * its control props to a render function.
 */
import { Lock } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useId, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Field, type FieldControl } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { NumberField } from '@/components/ui/NumberField'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { usePendingText } from '@/hooks/editing/pendingText'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { cn } from '@/lib/base/classes'

/** A titled part of the question settings. */
export function SettingsBlock({ title, count, children }: { title: string; count?: number; children: ReactNode }) {
  // The badge depends on undefined and not on truthiness, so a count of 0 is still shown.
  return (
    <section className="space-y-3">
      <h3 className="flex items-center gap-2 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em] after:h-px after:flex-1 after:bg-border">
        {title}
        {count !== undefined && <Badge className="h-4.5 px-1.5">{count}</Badge>}
      </h3>
      {children}
    </section>
  )
}

/** A line that explains a setting, also below its field; with a lock where the setting is fixed. */
export function SettingHint({ lock = false, children }: { lock?: boolean; children: ReactNode }) {
  return (
    <span className="flex gap-1.5 text-muted-foreground text-xs">
      {lock && <Lock aria-hidden className="mt-0.5 size-3 shrink-0" />}
      <span className="wrap-anywhere min-w-0">{children}</span>
    </span>
  )
}

interface SettingSwitchRowProps {
  label: string
  description?: ReactNode
  checked: boolean
  onChange: (checked: boolean) => void
}

export function SettingSwitchRow({ label, description, checked, onChange }: SettingSwitchRowProps) {
  // Each row gets its own id, which ties the label and the help text to the switch even with
  // several rows on a page.
  const id = useId()
  return (
    <div className="flex items-start gap-3">
      <div className="min-w-0 flex-1">
        <Label htmlFor={id} className="touch:min-h-6">
          {label}
        </Label>
        {description && (
          <p id={`${id}-help`} className="text-muted-foreground text-xs">
            {description}
          </p>
        )}
      </div>
      <Switch
        id={id}
        checked={checked}
        onCheckedChange={onChange}
        aria-describedby={description ? `${id}-help` : undefined}
      />
    </div>
  )
}

interface SettingTextProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  label: string
  value: string | undefined
  onChange: (text: string) => void
  /** Two lines, or as many as said. */
  rows?: number
  note?: ReactNode
}

/** A text of the question. What is typed shows before the whole form follows. */
export function SettingText({ label, value = '', onChange, rows, note, ...props }: SettingTextProps) {
  // The inputs show the buffered text and not the value from outside, which may be behind what was
  // typed.
  const [text, type] = useBufferedInput(value, onChange)
  // With rows the text area takes only the placeholder from the other input props; the single-line
  // input takes all of them.
  const field = (control: FieldControl) =>
    rows ? (
      <Textarea
        {...control}
        rows={rows}
        placeholder={props.placeholder}
        grows
        className="min-h-14"
        value={text}
        onChange={(event) => type(event.target.value)}
      />
    ) : (
      <Input {...control} {...props} value={text} onChange={(event) => type(event.target.value)} />
    )
  return (
    <Field label={label} note={note}>
      {field}
    </Field>
  )
}

interface SettingNumberProps extends Omit<ComponentProps<typeof NumberField>, 'onChange'> {
  label: ReactNode
  onChange: (value: number | null) => void
  note?: ReactNode
}

/**
 * A number of the question. It counts once the field is left, on Enter and on saving: a half-typed range would be a
 * range too, and would make an answered question a new one.
 */
export function SettingNumber({ label, value, onChange, note, className, ...props }: SettingNumberProps) {
  // Null means that nothing is pending, while { value: null } means that the field was emptied.
  // The wrapper keeps the two apart.
  const [typed, setTyped] = useState<{ value: number | null } | null>(null)

  // Ends the draft and reports it only if it differs from the stored value. With 5 stored, typing
  // 7 reports 7, and typing 7 and then 5 again reports nothing. An unset value counts as null, so
  // emptying a field that was already empty is no change either.
  function take() {
    setTyped(null)
    if (typed && typed.value !== (value ?? null)) onChange(typed.value)
  }
  // The text only has to be non-empty while a draft exists; the number itself is read from the
  // draft in take.
  const handleBlur = usePendingText({ text: typed ? 'a number' : '', take })

  // The draft is shown even when its number is null. Falling back to the stored value there would
  // bring the old number back as soon as the field is emptied.
  return (
    <Field label={label} note={note} className={className}>
      {(control) => (
        <NumberField
          {...control}
          {...props}
          value={typed ? typed.value : value}
          onChange={(next) => setTyped({ value: next })}
          onBlur={handleBlur}
          onKeyDown={(event: KeyboardEvent) => event.key === 'Enter' && take()}
        />
      )}
    </Field>
  )
}

/** Two settings side by side. */
export const SettingPair = ({ className, ...props }: ComponentProps<'div'>) => (
  <div className={cn('grid grid-cols-2 items-start gap-3', className)} {...props} />
)
