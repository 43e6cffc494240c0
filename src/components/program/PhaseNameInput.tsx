/*
 * Renders a controlled text input whose width is the value's length, at least 8, plus 2 and capped
 * at 70: "Base" gives 10ch, 68 characters or more give 70ch; the caller's props come last and
 * override these defaults.
 */
import type { ComponentProps } from 'react'

interface PhaseNameInputProps extends ComponentProps<'input'> {
  value: string
}

/** The name above a phase, changed in place; as wide as its text. */
export const PhaseNameInput = ({ value, ...props }: PhaseNameInputProps) => (
  <input
    aria-label="Phase name"
    title={`${value}. Click to rename this phase`}
    autoComplete="off"
    maxLength={255}
    value={value}
    style={{ width: `${Math.min(70, Math.max(8, value.length) + 2)}ch` }}
    className="h-8 max-w-full rounded-control border border-transparent bg-transparent px-2 font-semibold text-roomy outline-none hover:border-border focus:border-field-focus focus:bg-background touch:h-11"
    {...props}
  />
)
