import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'

/** Bottom padding of a phone editor's scrolling body: its last rows can be scrolled above the floating button. */
export const BUILDER_FAB_BOTTOM_OFFSET = 'calc(6rem + var(--safe-bottom))'
/** How far a phone editor's floating button stands from the bottom edge. */
export const BUILDER_SHEET_BOTTOM_OFFSET = 'calc(1.25rem + var(--safe-bottom))'

interface MobileBuilderTopBarProps {
  onBack: () => void
  backLabel?: string
  name: string
  onNameChange: (name: string) => void
  /** The name's field was left, also by Enter. */
  onNameBlur?: () => void
  namePlaceholder?: string
  nameMaxLength?: number
  /** At the right end: as a rule a `SaveStatusPill` and a menu. */
  trailing?: ReactNode
  /** A second row. */
  children?: ReactNode
}

/** The head of an editor on phones: back, the record's name to type over, and its actions. */
export function MobileBuilderTopBar({
  onBack,
  backLabel = 'Back',
  name,
  onNameChange,
  onNameBlur,
  namePlaceholder,
  nameMaxLength = 255,
  trailing,
  children,
}: MobileBuilderTopBarProps) {
  return (
    <header
      data-testid="mobile-builder-top"
      className="border-border border-b bg-card pr-[max(0.5rem,var(--safe-right))] pl-[max(0.25rem,var(--safe-left))]"
    >
      <div className="flex h-14 items-center gap-0.5">
        <button
          type="button"
          data-testid="mobile-builder-back"
          aria-label={backLabel}
          onClick={onBack}
          className="flex size-11 shrink-0 items-center justify-center rounded-control active:bg-accent"
        >
          <ArrowLeft className="size-6" aria-hidden />
        </button>
        <input
          data-testid="mobile-builder-name"
          aria-label={namePlaceholder}
          placeholder={namePlaceholder}
          title={name || undefined}
          maxLength={nameMaxLength}
          value={name}
          onChange={(event) => onNameChange(event.target.value)}
          onBlur={onNameBlur}
          enterKeyHint="done"
          onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
          className="h-11 min-w-0 flex-1 truncate rounded-control border border-transparent bg-transparent px-1 font-semibold text-base outline-none placeholder:text-muted-foreground focus:border-field-focus focus:bg-background"
        />
        {trailing && <div className="flex shrink-0 items-center gap-1.5 pl-1">{trailing}</div>}
      </div>
      {children}
    </header>
  )
}
