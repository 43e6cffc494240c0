interface GoalBandProps {
  goal: number | null
  /** Of the goal, in percent. */
  tolerance: number
  /** What the full height stands for. */
  scale: number
}

/** Behind the columns of a week: the goal, and the range around it that counts as on target. */
export function GoalBand({ goal, tolerance, scale }: GoalBandProps) {
  if (goal === null) return null
  const height = (share: number) => `${(goal / scale) * share}%`
  return (
    <div aria-hidden className="pointer-events-none absolute inset-0">
      <span
        className="absolute inset-x-0 bg-success/10"
        style={{ bottom: height(100 - tolerance), height: height(2 * tolerance) }}
      />
      <span
        className="absolute inset-x-0 border-foreground/45 border-t border-dashed"
        style={{ bottom: height(100) }}
      />
    </div>
  )
}
