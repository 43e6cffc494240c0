import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface RunOptionProps {
  title: ReactNode
  label: string
  selected: boolean
  onSelect: () => void
  children: ReactNode
}

/** A choice with fields of its own inside. A click anywhere else on it chooses it; the mark brings the keyboard. */
export function RunOption({ title, label, selected, onSelect, children }: RunOptionProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button inside does the same
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button inside does the same
    <div
      onClick={onSelect}
      className={cn(
        'flex cursor-pointer items-start gap-2 rounded-control border p-2.5 transition-colors',
        selected ? 'border-primary bg-primary/5' : 'border-border hover:bg-accent/50',
      )}
    >
      <button
        type="button"
        aria-label={label}
        aria-pressed={selected}
        className={cn(
          'relative mt-[5px] flex size-4.5 shrink-0 items-center justify-center rounded-full border touch:mt-[13px] finger-margin',
          selected ? 'border-primary bg-primary text-primary-foreground' : 'border-input',
        )}
      >
        {selected && <Check className="size-3" strokeWidth={3} aria-hidden />}
      </button>
      <div className="flex min-w-0 flex-1 flex-col items-start gap-1.5">
        <div className="flex min-h-7 items-center font-medium touch:min-h-11">{title}</div>
        {children}
      </div>
    </div>
  )
}
