import { cn } from '@/lib/base/classes'

/** White text on a tag's own colour. The colours are made for dots: a little shade makes the light ones readable. */
const ON_TAG_COLOR_CLASS = 'border-0 text-white shadow-[inset_0_0_0_99px_rgb(0_0_0/0.22)]'

/** Fills a piece with a tag's colour and makes the text on it readable. */
export function onTagColor(color: string | null): { className: string; style?: { backgroundColor: string } } {
  if (!color) return { className: 'border-0 bg-foreground text-background' }
  return color.startsWith('#')
    ? { className: ON_TAG_COLOR_CLASS, style: { backgroundColor: color } }
    : { className: `${ON_TAG_COLOR_CLASS} ${color}` }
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
