import { Info } from 'lucide-react'

/** Below the title of each page whose records the server doesn't know. */
export const StoredHereNote = () => (
  <p className="flex items-center gap-2 text-dense text-muted-foreground">
    <Info aria-hidden className="size-4 shrink-0" />
    The first entries are samples. What you add yourself stays in this browser.
  </p>
)
