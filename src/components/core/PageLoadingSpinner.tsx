import { Spinner } from '@/components/ui/Spinner'
import { cn } from '@/lib/base/classes'

/** Fills the screen, or the page area with `inFrame`. Shows only after a moment, so that quick responses don't flicker. */
export function PageLoadingSpinner({ inFrame = false }: { inFrame?: boolean }) {
  return (
    <div
      className={cn(
        'grid place-items-center [animation:fade-in_150ms_200ms_both]',
        inFrame ? 'min-h-[60vh]' : 'min-h-dvh',
      )}
    >
      <Spinner label="Loading" className="size-6 text-muted-foreground" />
    </div>
  )
}
