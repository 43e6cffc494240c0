/** Fills an element with a tag's colour: a hexadecimal one, a palette token such as "bg-blue-500", or none. */
export function tagFill(color: string | null | undefined): { className?: string; style?: { backgroundColor: string } } {
  if (color?.startsWith('#')) return { className: 'text-white', style: { backgroundColor: color } }
  return { className: color ? `text-white ${color}` : 'bg-foreground text-background' }
}
