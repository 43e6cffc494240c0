/*
 * Shows the equipment of an exercise as a small icon. The free text is first reduced to a kind,
 * the kind picks a component from a table, and that component is drawn with the original text as
 * its accessible name.
 */
import { Dumbbell } from 'lucide-react'
import type { ComponentType, SVGProps } from 'react'
import { cn } from '@/lib/base/classes'
import { type EquipmentIconKind, equipmentIconKind } from '@/lib/exercises/equipmentIconKind'

/**
 * Lets the hand-drawn icons and the lucide one share a table; the latter is cast to this type.
 */
type Icon = ComponentType<SVGProps<SVGSVGElement>>

/** A line drawing in the current text colour, like the other icons of the interface. */
const drawing =
  (path: string): Icon =>
  (props) => (
    // biome-ignore lint/a11y/noSvgWithoutTitle: whoever shows it names it
    <svg
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth="2"
      strokeLinecap="round"
      strokeLinejoin="round"
      {...props}
    >
      <path d={path} />
    </svg>
  )

/**
 * The key type demands a picture for each kind, so the lookup below needs no fallback. Dumbbell
 * and barbell share one.
 */
export const EQUIPMENT_ICONS: Record<EquipmentIconKind, Icon> = {
  bodyweight: drawing('M12 6.5a2 2 0 1 0 0-4 2 2 0 0 0 0 4ZM5 9.5l7 1 7-1M12 10.5v5M8.5 21.5 12 15.5l3.5 6'),
  dumbbell: Dumbbell as Icon,
  barbell: Dumbbell as Icon,
  kettlebell: drawing('M8.5 9.5 7 4.5a1.5 1.5 0 0 1 1.5-2h7a1.5 1.5 0 0 1 1.5 2l-1.5 5M8 20.5a6.5 6.5 0 1 1 8 0Z'),
  machine: drawing('M4 21.5v-19h16v19M12 2.5v7M7.5 9.5h9v3h-9ZM7.5 12.5h9v3h-9ZM7.5 15.5h9v3h-9ZM2.5 21.5h19'),
  band: drawing('M7 3.5c-6 3-6 14 0 17 4.5 1.5 5.5-4 5-8.5S12.5 2 17 3.5c6 3 6 14 0 17'),
  suspension: drawing('M12 2.5 5.5 14M12 2.5 18.5 14M3 14h5v3.5H3ZM16 14h5v3.5h-5ZM9 2.5h6'),
  ball: drawing('M12 21.5a9.5 9.5 0 1 0 0-19 9.5 9.5 0 0 0 0 19ZM5.5 5c3.5 4 3.5 10 0 14M18.5 5c-3.5 4-3.5 10 0 14'),
  mobility: drawing('M18 6.5a2 2 0 1 0 0-4 2 2 0 0 0 0 4ZM15.5 9 9 11.5 6 18l-3.5 3M9 11.5l6 4.5-2 5.5M15.5 9l5 3.5'),
}

/** What an exercise is done with, as a small picture. */
export function EquipmentIcon({ equipment, className }: { equipment?: string | null; className?: string }) {
  // A missing equipment is passed on as it is, so equipmentIconKind must return a kind for null
  // and undefined too.
  const Drawing = EQUIPMENT_ICONS[equipmentIconKind(equipment)]
  // An empty text gets the general label as well, because || is used and not ??.
  return <Drawing role="img" aria-label={equipment || 'equipment'} className={cn('size-[1em]', className)} />
}
