import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Badge } from '../Badge'
import { Card } from '../Card'
import { Checkbox } from '../Checkbox'
import { TagBadges } from '../tags/TagBadges'
import { type TemplateActions, TemplateActionsMenu } from './TemplateActionsMenu'

export interface TemplateCardProps extends TemplateActions {
  icon: LucideIcon
  /** Colours of the tile behind the icon. */
  iconColorClass?: string
  name: string
  description?: string | null
  imageUrl?: string | null
  stats?: readonly { icon?: LucideIcon; label: string }[]
  tags?: readonly { id: string; name: string; color?: string | null }[]
  /** A short word for the kind of template. */
  typeBadge?: string
  onClick?: () => void
  /** Offers a check box, for actions on several at once. */
  selectable?: boolean
  selected?: boolean
  onSelectedChange?: (checked: boolean) => void
  extraContent?: ReactNode
}

/** One template of a library. A click anywhere but on its check box and its menu opens it. */
export function TemplateCard({
  icon: Icon,
  iconColorClass = 'bg-primary/10 text-primary',
  name,
  description,
  imageUrl,
  stats = [],
  tags = [],
  typeBadge,
  onClick,
  selectable = false,
  selected = false,
  onSelectedChange,
  extraContent,
  ...actions
}: TemplateCardProps) {
  const checkbox = selectable && (
    <Checkbox
      aria-label={`Select ${name}`}
      checked={selected}
      onCheckedChange={(checked) => onSelectedChange?.(checked === true)}
      onClick={(event) => event.stopPropagation()}
    />
  )
  return (
    <Card
      onClick={onClick}
      className={cn(
        'group/card relative flex min-w-0 flex-col overflow-hidden transition-shadow',
        onClick && 'cursor-pointer hover:shadow-float',
        selected && 'ring-2 ring-primary',
      )}
    >
      {imageUrl && (
        <div className="relative h-28 shrink-0 bg-muted">
          <img src={imageUrl} alt={name} loading="lazy" decoding="async" className="size-full object-cover" />
          {checkbox && (
            // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
            // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
            <span
              className="absolute top-2 left-2 rounded-[8px] bg-card/90 p-1.5"
              onClick={(event) => event.stopPropagation()}
            >
              {checkbox}
            </span>
          )}
        </div>
      )}
      <div className="flex flex-1 flex-col gap-1.5 p-3">
        <div className="relative flex min-h-8 flex-wrap items-center gap-x-2 gap-y-1.5 md:pr-8">
          {!imageUrl && checkbox}
          <span className={cn('flex size-8 shrink-0 items-center justify-center rounded-control', iconColorClass)}>
            <Icon className="size-4" aria-hidden />
          </span>
          {typeBadge && (
            // Where there is no room for it beside the check box, it stands below.
            <span className="flex min-w-0 max-w-full max-md:order-last max-md:basis-full">
              <Badge variant="outline" className="block min-w-0 shrink truncate leading-5 first-letter:uppercase">
                {typeBadge}
              </Badge>
            </span>
          )}
          <span className="shrink-0 md:-translate-y-1/2 md:absolute md:top-4 md:-right-1 max-md:-my-1.5 max-md:-mr-2.5 max-md:ml-auto">
            <TemplateActionsMenu itemName={name} {...actions} />
          </span>
        </div>
        {/* The click reaches the card, which opens; the button brings the keyboard. */}
        <button
          type="button"
          title={name}
          className="line-clamp-3 rounded-sm text-left font-semibold text-heading leading-5"
        >
          {name}
        </button>
        {description && <p className="line-clamp-2 text-muted-foreground text-xs">{description}</p>}
        {extraContent}
        {stats.length > 0 && (
          // Each figure brings its dot along; at the start of a line it lies beyond the edge.
          <p className="mt-auto overflow-hidden pt-0.5 text-caption text-muted-foreground">
            <span className="-ml-3 flex flex-wrap">
              {stats.map(({ icon: StatIcon, label }, at) => (
                <span key={at} className="inline-flex min-w-0 items-center gap-1 whitespace-nowrap">
                  <span className="-mr-1 w-3 shrink-0 text-center">·</span>
                  {StatIcon && <StatIcon className="size-3 shrink-0" aria-hidden />}
                  <span className="truncate">{label}</span>
                </span>
              ))}
            </span>
          </p>
        )}
        <TagBadges tags={tags} />
      </div>
    </Card>
  )
}
