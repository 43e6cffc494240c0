/**
 * Tells how to fill a group that has no exercises.
 */
export const EmptyGroupHint = () => (
  <p className="px-4 py-5 text-center text-dense text-muted-foreground">
    Drag an exercise here, or use “Add Exercise” below
  </p>
)
