import { InPreparation } from '@/components/core/InPreparation'

export interface ProgressPhotosWidgetProps {
  clientId: string
  size?: 'S' | 'M' | 'L'
}

/** One day's progress photos on a card of the board. */
export function ProgressPhotosWidget(_props: ProgressPhotosWidgetProps) {
  return <InPreparation title="Progress Photos" />
}

/** The same in the card's large view: every photo of the day at once. */
export function ProgressPhotosWidgetMaximized(_props: { clientId: string }) {
  return <InPreparation title="Progress Photos" />
}
