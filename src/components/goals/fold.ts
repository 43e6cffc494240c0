/** Whether a section of the phase card is open; its host keeps that. */
export interface Fold {
  open: boolean
  onToggle: () => void
}
