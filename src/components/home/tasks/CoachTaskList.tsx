export interface CoachTaskListProps {
  /** The height limit and spacing of the place it stands in. */
  className?: string
}

/** Stands where the coach's own tasks will be listed. */
export function CoachTaskList(_: CoachTaskListProps) {
  return <p className="px-4 pb-4 text-[13px] text-muted-foreground">Tasks are being prepared.</p>
}
