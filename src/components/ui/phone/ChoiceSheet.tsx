/*
 * Shows options as radio rows in a bottom sheet, and a tap on one closes the sheet and reports its
 * value. The sheet keeps no choice of its own: the caller passes `value` back in, and the row that
 * equals it is ticked.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { BottomSheet } from './BottomSheet'
import { SheetRow, SheetSectionLabel } from './SheetRow'

export interface ChoiceItem {
  value: string
  label: string
  /** Shown in place of the label, such as a badge with the same word. */
  content?: ReactNode
  sublabel?: string
  icon?: ReactNode
  iconClassName?: string
}

export interface ChoiceSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title?: string
  subtitle?: string
  /** Heading above the list. */
  section?: string
  /**
   * Values must be unique, as they serve as keys and decide which row is checked.
   */
  options: readonly ChoiceItem[]
  /**
   * With null, undefined or a value that no option has, no row is checked.
   */
  value?: string | null
  /** Also reports a tap on the current choice. */
  onChange: (value: string) => void
  'data-testid'?: string
}

/** One choice out of a list, in a sheet. */
export function ChoiceSheet({
  open,
  onOpenChange,
  title,
  subtitle,
  section,
  options,
  value,
  onChange,
  ...props
}: ChoiceSheetProps) {
  return (
    <BottomSheet open={open} onOpenChange={onOpenChange} title={title} subtitle={subtitle} {...props}>
      {section && <SheetSectionLabel>{section}</SheetSectionLabel>}
      <div role="radiogroup" aria-label={section ?? title}>
        {options.map((option) => (
          <ChoiceRow
            key={option.value}
            item={option}
            checked={option.value === value}
            onClick={() => {
              // Closes first, then reports, so an `onChange` that opens something through the same
              // state has the last word. This calls the caller's function directly, without the
              // blur and the leave check that `BottomSheet` runs when it closes itself.
              onOpenChange(false)
              onChange(option.value)
            }}
          />
        ))}
      </div>
    </BottomSheet>
  )
}

export function ChoiceRow({
  item,
  checked,
  tone,
  onClick,
}: {
  item: ChoiceItem
  checked: boolean
  tone?: 'default' | 'primary'
  onClick: () => void
}) {
  // `content` replaces the label only if it is neither null nor undefined; an empty string would
  // still replace it.
  return (
    <SheetRow
      role="radio"
      aria-checked={checked}
      selected={checked}
      tone={tone}
      icon={item.icon}
      iconClassName={item.iconClassName}
      label={item.content ?? item.label}
      sublabel={item.sublabel}
      trailing={checked && <Check className="size-5 text-primary" />}
      className="min-h-12"
      onClick={onClick}
    />
  )
}
