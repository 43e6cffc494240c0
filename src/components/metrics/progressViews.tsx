/*
 * Lists the progress views that can be opened instead of a metric. MobileMetricsBar finds an entry
 * by its view and takes the icon and short label for its first chip.
 */
import { Apple, Camera, ClipboardCheck, Dumbbell } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ProgressView } from '@/hooks/metrics/useMetricsTab'

interface ProgressViewEntry {
  view: ProgressView
  label: string
  /** For a chip. */
  shortLabel: string
  icon: ReactNode
}

export const PROGRESS_VIEWS: ProgressViewEntry[] = [
  { view: 'training', label: 'Training Center', shortLabel: 'Training', icon: <Dumbbell /> },
  { view: 'nutrition', label: 'Nutrition Center', shortLabel: 'Nutrition', icon: <Apple /> },
  { view: 'checkins', label: 'Check-ins', shortLabel: 'Check-ins', icon: <ClipboardCheck /> },
  { view: 'photos', label: 'Progress Photos', shortLabel: 'Photos', icon: <Camera /> },
]
