/*
 * Draws one full-width button with an icon, a label, an optional second line and an optional value
 * before a chevron; the remaining button props are spread last, so a passed className replaces the
 * row's own classes instead of adding to them.
 */
import { ChevronRight } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'

/**
 * The native value attribute is left out because the row uses that name for content it draws,
 * which can be any node.
 */
interface ProgramCardRowProps extends Omit<ComponentProps<'button'>, 'value'> {
  icon: ReactNode
  label: string
  sublabel?: ReactNode
  /** At the right. */
  value?: ReactNode
}

/** A row of a card that leads on. */
export const ProgramCardRow = ({ icon, label, sublabel, value, ...props }: ProgramCardRowProps) => (
  <button
    type="button"
    className="flex min-h-13 w-full items-center gap-3 px-4 py-2 text-left active:bg-accent [&>svg]:size-4.5 [&>svg]:shrink-0 [&>svg]:text-muted-foreground"
    {...props}
  >
    {icon}
    <span className="min-w-0 flex-1">
      <span className="block text-roomy leading-5">{label}</span>
      {sublabel && <span className="block truncate text-muted-foreground text-xs">{sublabel}</span>}
    </span>
    {value && <span className="shrink-0 text-muted-foreground text-sm">{value}</span>}
    <ChevronRight aria-hidden />
  </button>
)
