import { Lock } from 'lucide-react'

/** Says why the controls below it can't be used. */
export const ReadOnlyNote = ({ children }: { children: string }) => (
  <p className="flex items-center gap-2 rounded-control bg-muted px-3 py-2 text-dense text-muted-foreground">
    <Lock className="size-4 shrink-0" />
    {children}
  </p>
)
