/** Stands in a section of the week's drawer that has nothing to show. */
export const Nothing = ({ children }: { children: string }) => (
  <p className="text-muted-foreground text-dense">{children}</p>
)
