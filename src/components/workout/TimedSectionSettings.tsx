import type { WorkoutSection } from '@/lib/workout/records'

export interface TimedSectionSettingsProps {
  section: WorkoutSection
  onUpdate: (patch: Partial<WorkoutSection>) => void
}

/** The protocol of a timed section and its settings. */
export function TimedSectionSettings(_props: TimedSectionSettingsProps) {
  return null
}
