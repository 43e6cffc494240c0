/*
 * Draws a stick figure and puts a dot with a label on it for each given site that has coordinates
 * in the shared table. The caller decides which sites count as filled, and nothing is stored here.
 * Positions are units of the 100 by 100 view box, so they scale with the figure.
 */
import { cn } from '@/lib/base/classes'
import { BODY_MEASUREMENT_SITES } from './bodySites'

interface BodyMapProps {
  sites: { key: string; isFilled: boolean }[]
  className?: string
}

const SITES: Partial<Record<string, { label: string; x: number; y: number }>> = BODY_MEASUREMENT_SITES

/** A standing figure with a dot at each place that is measured, green once it has a value. */
export const BodyMap = ({ sites, className }: BodyMapProps) => (
  <svg viewBox="0 0 100 100" aria-hidden className={cn('self-start text-border', className)}>
    <g fill="none" stroke="currentColor" strokeWidth="1.6" strokeLinecap="round">
      <circle cx="50" cy="6" r="4.5" />
      <path d="M50 10.5V48M30 17h40M50 48 38 90M50 48l12 42" />
    </g>
    {sites.map(({ key, isFilled }) => {
      const site = SITES[key]
      // A key without coordinates is left out. Labels point away from the body: at x 38 the text
      // ends at 34, at x 62 it starts at 66.
      if (!site) return null
      return (
        <g key={key} className={isFilled ? 'fill-success' : 'fill-muted-foreground'}>
          <circle cx={site.x} cy={site.y} r="2" />
          <text
            x={site.x < 50 ? site.x - 4 : site.x + 4}
            y={site.y + 1.4}
            textAnchor={site.x < 50 ? 'end' : 'start'}
            fontSize="4"
            strokeWidth="1.2"
            className="stroke-card [paint-order:stroke]"
          >
            {site.label}
          </text>
        </g>
      )
    })}
  </svg>
)
