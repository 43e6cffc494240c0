import { ChevronRight, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconChip, type WidgetTone } from './IconChip'

interface ActionTileProps {
  icon: LucideIcon
  tone?: WidgetTone
  label: string
  /** One line; may hold small icons. */
  value: ReactNode
  trailing?: ReactNode
  onClick: () => void
}

/** Something to be done, and the way to it. */
export function ActionTile({ icon, tone = 'primary', label, value, trailing, onClick }: ActionTileProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="group flex w-full min-w-0 items-center gap-3 rounded-card border border-border p-3 text-left transition-colors duration-150 hover:bg-accent/50"
    >
      <IconChip icon={icon} tone={tone} size="md" />
      {/* In a narrow tile the rest goes below the words instead of cutting them. */}
      <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1.5">
        <span className="min-w-0 flex-1 basis-32">
          <span className="block truncate font-semibold text-dense">{label}</span>
          <span className="flex items-center gap-1 truncate text-muted-foreground text-xs [&_svg]:size-3 [&_svg]:shrink-0">
            {value}
          </span>
        </span>
        {trailing}
      </span>
      <ChevronRight className="size-4 shrink-0 text-muted-foreground transition-transform duration-150 group-hover:translate-x-0.5" />
    </button>
  )
}
