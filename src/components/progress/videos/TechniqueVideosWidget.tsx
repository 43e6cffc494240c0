export interface TechniqueVideosWidgetProps {
  clientId: string
  /** The large view: the player beside the list of all videos. */
  maximized?: boolean
  size?: 'S' | 'M' | 'L'
  /** A thumbnail was pressed; its video is already selected, and the card opens its large view. */
  onOpenVideo?: () => void
}

/** The videos of their technique that a client has sent, newest first. */
export function TechniqueVideosWidget(_props: TechniqueVideosWidgetProps) {
  return null
}
