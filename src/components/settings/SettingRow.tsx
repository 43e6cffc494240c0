/*
 * Lays out a setting with its label and hint, and ties both to whatever control the caller draws.
 * SettingRow makes an id and passes it, with the id of the hint, to its `children` function. The
 * control has to take both over, or the label won't name it and the hint won't be read with it.
 * SwitchRow is the same row with a switch that does so.
 */
import { type ReactNode, useId } from 'react'
import { Label } from '@/components/ui/Label'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'

interface SettingRowProps {
  label: ReactNode
  hint?: ReactNode
  className?: string
  /** The control, at the right. */
  children: (control: { id: string; 'aria-describedby'?: string }) => ReactNode
}

/** One setting in a line: what it is at the left, its control at the right. */
export function SettingRow({ label, hint, className, children }: SettingRowProps) {
  const id = useId()
  return (
    <div className={cn('flex min-h-9 items-center justify-between gap-x-4 gap-y-2 touch:min-h-11', className)}>
      <div className="min-w-0 flex-1">
        <Label htmlFor={id} className="leading-5">
          {label}
        </Label>
        {hint && (
          <p id={`${id}-hint`} className="text-muted-foreground text-xs">
            {hint}
          </p>
        )}
      </div>
      <div className="flex shrink-0 items-center gap-2">
        {children({ id, 'aria-describedby': hint ? `${id}-hint` : undefined })}
      </div>
    </div>
  )
}

interface SwitchRowProps extends Omit<SettingRowProps, 'children'> {
  checked: boolean
  onChange: (checked: boolean) => void
  disabled?: boolean
}

/**
 * Whatever isn't the switch's own goes on to SettingRow, so a prop added to the row works here
 * too.
 */
export const SwitchRow = ({ checked, onChange, disabled, ...row }: SwitchRowProps) => (
  <SettingRow {...row}>
    {(control) => <Switch {...control} checked={checked} disabled={disabled} onCheckedChange={onChange} />}
  </SettingRow>
)
