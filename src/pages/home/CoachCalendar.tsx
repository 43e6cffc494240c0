import { InPreparation } from '@/components/core/InPreparation'

export default function CoachCalendar() {
  return <InPreparation title="Coach calendar" />
}
