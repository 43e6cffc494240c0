/*
 * Shows the save status it is handed as a small pill and keeps no state of its own. The text of
 * the status serves as accessible name and tooltip as well, so a saved pill, which shows its check
 * mark alone, can still be read as "Saved".
 */
import { Check } from 'lucide-react'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { cn } from '@/lib/base/classes'
import { Spinner } from '../Spinner'

/**
 * Keyed by `SaveStatus`, so a status added to that type fails to compile until it has a text here.
 */
const TEXTS: Record<SaveStatus, string> = { saved: 'Saved', saving: 'Saving...', unsaved: 'Unsaved' }

/** Says whether an editor's work is stored. Once it is, only a check mark stays. */
export function SaveStatusPill({ status, className }: { status: SaveStatus; className?: string }) {
  const text = TEXTS[status]
  return (
    <span
      role="status"
      aria-label={text}
      title={text}
      data-status={status}
      data-testid="mobile-builder-save-status"
      className={cn(
        'inline-flex h-8 min-w-8 shrink-0 items-center justify-center gap-1.5 rounded-full font-medium text-xs transition-colors duration-150',
        status === 'unsaved' ? 'bg-warning/11 text-warning' : 'bg-muted text-muted-foreground',
        status !== 'saved' && 'px-3',
        className,
      )}
    >
      {status === 'saved' && <Check className="size-4" aria-hidden />}
      {status === 'saving' && <Spinner className="size-3.5" />}
      {status === 'unsaved' && <span className="size-1.5 rounded-full bg-warning" aria-hidden />}
      {status !== 'saved' && text}
    </span>
  )
}
