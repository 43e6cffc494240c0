import { ArrowLeft, FileUp, PanelRight, Redo2, Undo2 } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { cn } from '@/lib/base/classes'
import { SaveStatusIndicator } from '../SaveStatusIndicator'

interface BuilderHeaderProps {
  name: string
  namePlaceholder: string
  onRename: (name: string) => void
  summary: string
  /** Null for a new record in which nothing stands yet. */
  status: SaveStatus | null
  saveLabel: string
  onSave: () => void
  onBack: () => void
  canUndo: boolean
  canRedo: boolean
  onUndo: () => void
  onRedo: () => void
  /** Whole workouts will be read from files one day. */
  offersImport: boolean
  isLibraryOpen: boolean
  onToggleLibrary: () => void
  children: ReactNode
}

/** The bar above the desk canvas: the name, how it stands with saving, and what concerns the whole workout. */
export const BuilderHeader = memo(function BuilderHeader({
  name,
  namePlaceholder,
  onRename,
  summary,
  status,
  saveLabel,
  onSave,
  onBack,
  canUndo,
  canRedo,
  onUndo,
  onRedo,
  offersImport,
  isLibraryOpen,
  onToggleLibrary,
  children,
}: BuilderHeaderProps) {
  const libraryLabel = isLibraryOpen ? 'Hide library' : 'Show library'
  return (
    <header className="@container flex h-13 shrink-0 items-center gap-1 border-border border-b px-3">
      <Button variant="ghost" size="icon" aria-label="Back" title="Back" onClick={onBack}>
        <ArrowLeft />
      </Button>
      <input
        aria-label={namePlaceholder}
        placeholder={namePlaceholder}
        title={name || 'Click to rename this workout'}
        maxLength={255}
        autoComplete="off"
        value={name}
        onChange={(event) => onRename(event.target.value)}
        className="field-sizing-content h-9 touch:h-11 min-w-[12ch] max-w-2xl truncate rounded-control border border-transparent bg-transparent px-2 font-semibold text-subtitle tracking-tight outline-none transition-colors duration-150 placeholder:text-muted-foreground hover:border-border focus:border-field-focus focus:bg-card"
      />
      <span
        className={cn(
          'hidden shrink-20 px-1 text-dense text-muted-foreground leading-4 @6xl:inline',
          // A workout's figures may take two lines beside a long name.
          offersImport ? 'min-w-40' : 'whitespace-nowrap',
        )}
      >
        {summary}
      </span>
      {status && (
        <SaveStatusIndicator status={status} className={cn('shrink-0 rounded-full px-2.5 py-1', STATUS_TINT[status])} />
      )}
      <span className="flex-1" />
      <Button variant="ghost" size="icon" aria-label="Undo" title="Undo (Ctrl+Z)" disabled={!canUndo} onClick={onUndo}>
        <Undo2 />
      </Button>
      <Button
        variant="ghost"
        size="icon"
        aria-label="Redo"
        title="Redo (Ctrl+Shift+Z)"
        disabled={!canRedo}
        onClick={onRedo}
      >
        <Redo2 />
      </Button>
      {offersImport && (
        <span title="Import your existing workout from a file. We digitize it into the builder. Coming soon.">
          <Button
            variant="ghost"
            disabled
            data-testid="import-workout-button"
            aria-label="Import workout (coming soon)"
            className="px-2.5 touch:px-3.5"
          >
            <FileUp />
            <span className="hidden text-left leading-none @6xl:block">
              Import
              <span className="block pt-0.5 font-normal text-micro">Coming soon</span>
            </span>
          </Button>
        </span>
      )}
      {children}
      <Button
        variant="ghost"
        aria-label={libraryLabel}
        aria-pressed={isLibraryOpen}
        title={libraryLabel}
        onClick={onToggleLibrary}
        className="px-2.5 touch:px-3.5"
      >
        <PanelRight />
        <span className="hidden @4xl:inline touch:@max-5xl:hidden">
          {isLibraryOpen ? 'Hide Library' : 'Show Library'}
        </span>
      </Button>
      <Button aria-label={saveLabel} title={saveLabel} busy={status === 'saving'} onClick={onSave} className="ml-1.5">
        {saveLabel}
      </Button>
    </header>
  )
})

const STATUS_TINT: Record<SaveStatus, string> = {
  saved: 'bg-success/11',
  saving: 'bg-muted',
  unsaved: 'bg-warning/11',
}
