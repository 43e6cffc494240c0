/*
 * Holds the icons of the two kinds and the colours of the three zones, shared by the summary,
 * table and sparkline.
 */
import { Dumbbell, type LucideIcon, Salad } from 'lucide-react'
import type { ConsistencyKind, ConsistencyZone } from '@/lib/home/consistency'

export const KIND_ICONS: Record<ConsistencyKind, LucideIcon> = { training: Dumbbell, nutrition: Salad }

export const ZONE_TEXT: Record<ConsistencyZone, string> = {
  low: 'text-destructive',
  mid: 'text-warning',
  high: 'text-success',
}

/**
 * Class names are written out in full because Tailwind finds them by scanning the source; names
 * joined at run time would get no styles.
 */
export const ZONE_FILL: Record<ConsistencyZone, string> = {
  low: 'bg-destructive',
  mid: 'bg-warning',
  high: 'bg-success',
}
