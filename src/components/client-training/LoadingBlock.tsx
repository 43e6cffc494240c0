import { SheetCard } from '@/components/ui/phone/SheetCard'
import { Spinner } from '@/components/ui/Spinner'

/** Stands where a list of workouts is about to be. */
export function LoadingBlock({ text }: { text: string }) {
  return (
    <SheetCard role="status" className="flex items-center justify-center gap-2 py-12 text-muted-foreground text-sm">
      <Spinner />
      {text}
    </SheetCard>
  )
}
