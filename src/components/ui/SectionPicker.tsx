/*
 * A button shows the current section with its icon, and opens a bottom sheet with one radio row
 * for each section. The parent owns the chosen `value`; only whether the sheet is open is kept
 * here. A tap on a row closes the sheet and hands the new value up, and the button changes once
 * the parent passes that value back.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { cn } from '@/lib/base/classes'
import { BottomSheet } from './phone/BottomSheet'
import { type ChoiceItem, ChoiceRow } from './phone/ChoiceSheet'

export interface SectionPickerProps {
  title?: string
  items: readonly ChoiceItem[]
  value: string
  onChange: (value: string) => void
  className?: string
}

/** Shows the current section of a page and changes it in a sheet: tabs for a narrow screen. */
export function SectionPicker({ title = 'Sections', items, value, onChange, className }: SectionPickerProps) {
  const [isOpen, setIsOpen] = useState(false)
  // A `value` that matches no item falls back to the first one for the button. The rows compare
  // with `value` itself, so in that case none of them is checked in the sheet.
  const current = items.find((item) => item.value === value) ?? items[0]
  // Only an empty list gets here. The return has to stay below `useState`, since React needs the
  // same hooks on every render.
  if (!current) return null

  // Picking the section already shown just closes the sheet, so the parent hears of real changes
  // only.
  function handleChoice(chosen: string) {
    setIsOpen(false)
    if (chosen !== value) onChange(chosen)
  }

  return (
    <>
      <button
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-label={`Section: ${current.label}. Change section`}
        onClick={() => setIsOpen(true)}
        className={cn(
          'flex min-h-11 min-w-0 items-center gap-2 rounded-control border border-border bg-card px-3 font-semibold text-roomy active:bg-accent',
          className,
        )}
      >
        {current.icon && (
          <span
            className={cn(
              'flex size-7 shrink-0 items-center justify-center rounded-control [&_svg]:size-4',
              current.iconClassName ?? 'bg-primary/10 text-primary',
            )}
          >
            {current.icon}
          </span>
        )}
        <span className="truncate">{current.label}</span>
        <ChevronDown className="size-4 shrink-0 text-muted-foreground" />
      </button>
      {current.sublabel && (
        <span aria-hidden="true" className="min-w-0 flex-1 text-muted-foreground text-xs">
          {current.sublabel}
        </span>
      )}
      <BottomSheet open={isOpen} onOpenChange={setIsOpen} title={title}>
        <div role="radiogroup" aria-label={title}>
          {items.map((item) => (
            <ChoiceRow
              key={item.value}
              item={item}
              checked={item.value === value}
              tone={item.value === value ? 'primary' : 'default'}
              onClick={() => handleChoice(item.value)}
            />
          ))}
        </div>
      </BottomSheet>
    </>
  )
}
