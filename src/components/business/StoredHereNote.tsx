import { Info } from 'lucide-react'
import { useDemoData } from '@/hooks/business/useDemoData'
import { hasSamples } from '@/lib/business/samples'

const KEPT_HERE = 'What you add yourself stays in this browser, for everybody who signs in here.'

/** Below the title of each page whose records the server doesn't know. */
export const StoredHereNote = ({ children = 'The first entries are samples.' }: { children?: string }) => (
  <p className="flex items-center gap-2 text-dense text-muted-foreground">
    <Info aria-hidden className="size-4 shrink-0" />
    {children} {KEPT_HERE}
  </p>
)

/** The same for leads, payments and figures, where samples are marked. */
export const BusinessNote = () => (
  <StoredHereNote>
    {hasSamples(useDemoData())
      ? 'Entries marked "Sample" are invented: they count in no figure once you have recorded money of your own.'
      : ''}
  </StoredHereNote>
)
