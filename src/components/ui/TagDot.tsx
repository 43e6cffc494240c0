import { cn } from '@/lib/base/classes'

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
