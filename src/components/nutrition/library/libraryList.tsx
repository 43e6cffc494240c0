import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Spinner } from '@/components/ui/Spinner'
import { pluralize } from '@/lib/base/text'

export const ClearFilters = ({ count, onClear }: { count: number; onClear: () => void }) =>
  count > 0 && (
    <Button variant="ghost" size="sm" onClick={onClear} className="self-start text-muted-foreground">
      Clear {pluralize(count, 'filter')}
    </Button>
  )

export const LibraryEmpty = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="px-4 py-8 text-center">
    <p className="font-medium text-sm">{title}</p>
    <p className="mt-1 text-balance text-muted-foreground text-xs">{children}</p>
  </div>
)

export const LibraryFooter = ({ children }: { children: ReactNode }) => (
  <p className="shrink-0 border-border border-t px-3 py-2 text-center text-caption text-muted-foreground">{children}</p>
)

interface LoadMoreProps {
  busy: boolean
  /** Changes with every page that arrived: the end of a short one may be in view at once. */
  loaded: number
  onReach: () => void
}

/** The end of a list that has more pages: the next is fetched shortly before it comes into view. */
export function LoadMore({ busy, loaded, onReach }: LoadMoreProps) {
  const end = useRef<HTMLDivElement>(null)
  const reach = useEffectEvent(onReach)
  // biome-ignore lint/correctness/useExhaustiveDependencies: watched anew after each page
  useEffect(() => {
    if (busy || !end.current) return
    const observer = new IntersectionObserver((entries) => {
      if (entries.some((entry) => entry.isIntersecting)) reach()
    })
    observer.observe(end.current)
    return () => observer.disconnect()
  }, [busy, loaded])
  return (
    <div className="relative py-3 text-center text-muted-foreground text-xs">
      <div ref={end} aria-hidden className="pointer-events-none absolute bottom-0 h-100 w-px" />
      {busy ? <Spinner label="Loading more" className="mx-auto" /> : 'Loading more…'}
    </div>
  )
}
