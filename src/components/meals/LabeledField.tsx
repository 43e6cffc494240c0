import type { ReactNode } from 'react'

/** A row of a small form: a muted label above its control. */
export const LabeledField = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children
  <label className="flex min-w-0 flex-col gap-1">
    <span className="text-caption text-muted-foreground">{label}</span>
    {children}
  </label>
)
