/*
 * Turns a tone into classes, for the tinted box around an icon in IconChip and for the text colour
 * of a figure in valueClass. Both look the tone up in a table typed over WidgetTone, so a tone
 * added to the type does not compile until each table has it.
 */
import type { LucideIcon } from 'lucide-react'
import { cn } from '@/lib/base/classes'

/** What a figure on the dashboard means for the coach. */
export type WidgetTone = 'neutral' | 'primary' | 'info' | 'warning' | 'danger' | 'success'

const CHIP_CLASSES: Record<WidgetTone, string> = {
  neutral: 'bg-muted text-muted-foreground',
  primary: 'bg-primary/10 text-primary',
  info: 'bg-info/11 text-info',
  warning: 'bg-warning/11 text-warning',
  danger: 'bg-destructive/11 text-destructive',
  success: 'bg-success/11 text-success',
}

const VALUE_CLASSES: Record<WidgetTone, string> = {
  neutral: 'text-foreground',
  primary: 'text-primary',
  info: 'text-info',
  warning: 'text-warning',
  danger: 'text-destructive',
  success: 'text-success',
}

/**
 * Dim wins over the tone: 'danger' with dim set comes out muted, not red.
 */
export const valueClass = (tone: WidgetTone = 'neutral', dim = false) =>
  dim ? 'text-muted-foreground' : VALUE_CLASSES[tone]

const SIZES = { sm: 'size-7 [&_svg]:size-3.5', md: 'size-9 [&_svg]:size-4.5' }

interface IconChipProps {
  icon: LucideIcon
  tone?: WidgetTone
  size?: keyof typeof SIZES
  className?: string
}

/**
 * Hidden from screen readers, so the text beside the chip has to carry the meaning.
 */
export function IconChip({ icon: Icon, tone = 'primary', size = 'sm', className }: IconChipProps) {
  return (
    <span
      aria-hidden="true"
      className={cn(
        'inline-flex shrink-0 items-center justify-center rounded-control',
        SIZES[size],
        CHIP_CLASSES[tone],
        className,
      )}
    >
      <Icon />
    </span>
  )
}
