import { cn } from '@/lib/base/classes'

/** The colours are made for dots: light ones are darkened to this lightness, on which white text is readable. */
const LIGHTEST_GROUND = 0.52

/** Fills a piece with a tag's colour and makes the text on it readable. */
export function onTagColor(color: string | null): { className: string; style?: { backgroundColor: string } } {
  if (!color) return { className: 'border-0 bg-foreground text-background' }
  const own = color.startsWith('#') ? color : `var(--${color.replace('bg-', 'color-')})`
  return {
    // The grey is for browsers that can't work out the colour.
    className: 'border-0 bg-slate-600 text-white',
    style: { backgroundColor: `oklch(from ${own} min(l, ${LIGHTEST_GROUND}) c h)` },
  }
}

/** A tag's colour: a hexadecimal one, a palette token such as "bg-blue-500", or none. */
export function TagDot({ color, size = 8 }: { color: string | null | undefined; size?: number }) {
  const isHex = color?.startsWith('#')
  return (
    <span
      aria-hidden
      className={cn('inline-block shrink-0 rounded-full', !isHex && (color || 'bg-muted-foreground/60'))}
      style={{ width: size, height: size, ...(isHex && { backgroundColor: color! }) }}
    />
  )
}
