/*
 * Draws a titled card whose body folds away, with the open state held in the card itself. The
 * title button and the chevron both flip that state, while the header action sits outside the
 * button and so leaves it alone. Folding hides the body without unmounting it, so what the
 * children hold survives.
 */
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { TONE_TEXT_CLASSES, type Tone } from '@/components/ui/tones'
import { cn } from '@/lib/base/classes'

interface CollapsibleCardProps {
  title: string
  icon: ReactNode
  /**
   * Colors the icon; without it the icon is muted.
   */
  tone?: Tone
  /**
   * Read on the first render; a later change neither folds nor opens the card.
   */
  defaultOpen?: boolean
  /** After the title while the card is folded. */
  subtitle?: ReactNode
  /**
   * Shown as a badge from 1 up; at 0, or left out, there is no badge.
   */
  count?: number
  /** A button in the header that doesn't fold the card. */
  headerAction?: ReactNode
  /** Of the card, for links that lead to it. */
  id?: string
  children: ReactNode
}

/** A card of the client's dashboard. It folds, and on a desk its lower edge can be pulled. */
export function CollapsibleCard({ title, icon, tone, defaultOpen = true, ...props }: CollapsibleCardProps) {
  const { subtitle, count = 0, headerAction, id, children } = props
  const [isOpen, setIsOpen] = useState(defaultOpen)
  // Pulling the lower edge makes the browser write an inline height on the card. The folded and
  // touch heights need their `!` to win over it, or a folded card would stay as tall as it was
  // pulled.
  return (
    <Card
      id={id}
      data-folded={!isOpen}
      className="flex min-h-30 resize-y flex-col overflow-hidden data-[folded=true]:h-auto! data-[folded=true]:min-h-12 data-[folded=true]:resize-none touch:h-auto! touch:resize-none"
    >
      <div className="flex min-h-12 shrink-0 items-center gap-2 pr-2 pl-4">
        <h2 className="min-w-0 flex-1">
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
            className="flex min-h-11 w-full items-center gap-2 text-left"
          >
            <span className={cn('shrink-0 [&_svg]:size-4', tone ? TONE_TEXT_CLASSES[tone] : 'text-muted-foreground')}>
              {icon}
            </span>
            <span className="font-semibold text-caption uppercase tracking-[0.06em]">{title}</span>
            {count > 0 && <Badge className="tabular-nums">{count}</Badge>}
            {!isOpen && subtitle && (
              <span className="min-w-0 truncate text-muted-foreground text-xs">
                {'· '}
                {subtitle}
              </span>
            )}
          </button>
        </h2>
        {headerAction}
        <ChevronDown
          aria-hidden="true"
          className={cn(
            'size-4 shrink-0 text-muted-foreground transition-transform duration-200',
            isOpen && 'rotate-180',
          )}
          onClick={() => setIsOpen(!isOpen)}
        />
      </div>
      <div className="fold-motion min-h-0 flex-1" data-folded={!isOpen} inert={!isOpen}>
        <div className="min-h-0 overflow-y-auto px-4 pb-4">{children}</div>
      </div>
    </Card>
  )
}
