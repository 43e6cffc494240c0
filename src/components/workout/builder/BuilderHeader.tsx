/*
 * Draws a bar that holds no state of its own: name, summary and status come in as props, and what
 * the user does goes out through callbacks. The name sits in a growing text area but stays one
 * logical line, because Enter is blocked and line breaks are replaced before the text is passed
 * on. The memo skips a render only while all props keep their identity, so the parent has to hand
 * in stable callbacks and a memoized child element. Labels appear or hide by the width of the
 * header itself, which is a container, and not by that of the window.
 */
import { ArrowLeft, FileUp, PanelRight, Redo2, Undo2 } from 'lucide-react'
import { type CSSProperties, memo, type ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { Textarea } from '@/components/ui/Textarea'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { cn } from '@/lib/base/classes'
import { SaveStatusIndicator } from '../SaveStatusIndicator'

interface BuilderHeaderProps {
  /**
   * May be empty. The placeholder then stands in for it, also in the count of letters that sets
   * the field's width where the browser lacks `field-sizing`.
   */
  name: string
  namePlaceholder: string
  /**
   * Gets each line break, with the blanks around it, as one space: a pasted "Leg  \n Day" arrives
   * as "Leg Day".
   */
  onRename: (name: string) => void
  summary: string
  /** Null for a new record in which nothing stands yet. */
  status: SaveStatus | null
  saveLabel: string
  onSave: () => void
  onBack: () => void
  /**
   * Only disables the button. Ctrl+Z is handled in `useBuilderShortcuts`, which calls the history
   * without asking this flag.
   */
  canUndo: boolean
  canRedo: boolean
  onUndo: () => void
  onRedo: () => void
  /** Whole workouts will be read from files one day. */
  offersImport: boolean
  isLibraryOpen: boolean
  onToggleLibrary: () => void
  /**
   * Placed just before the library button. An element made anew at each render of the parent would
   * make the memo useless.
   */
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
  // Names what a click will do. It is needed as label and title because a narrow header shows the
  // icon alone.
  const libraryLabel = isLibraryOpen ? 'Hide library' : 'Show library'
  return (
    <header className="@container flex min-h-13 shrink-0 items-center gap-1 border-border border-b px-3 py-1">
      <Button variant="ghost" size="icon" aria-label="Back" title="Back" onClick={onBack}>
        <ArrowLeft />
      </Button>
      {/* A long name wraps: a tablet has no tooltip to read it in. */}
      <Textarea
        grows
        rows={1}
        aria-label={namePlaceholder}
        placeholder={namePlaceholder}
        title={name || 'Click to rename this workout'}
        maxLength={255}
        autoComplete="off"
        value={name}
        style={{ '--letters': (name || namePlaceholder).length } as CSSProperties}
        onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        onChange={(event) => onRename(event.target.value.replace(/(?<!\s)[^\S\n]*\n\s*/g, ' '))}
        className="min-h-9 w-auto min-w-[12ch] max-w-2xl resize-none border-transparent bg-transparent px-2 py-1.5 font-semibold text-subtitle leading-5 tracking-tight not-supports-[field-sizing:content]:w-[calc(var(--letters)*1ch+1.25rem)] hover:border-border focus:bg-card touch:min-h-11 touch:py-2.5"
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
            <span className="hidden text-left leading-none @7xl:block">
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

/**
 * The `Record` type makes the compiler ask for a tint whenever a status is added. Standing below
 * the component is fine, as it is read only when the header renders, after the module has been
 * evaluated.
 */
const STATUS_TINT: Record<SaveStatus, string> = {
  saved: 'bg-success/11',
  saving: 'bg-muted',
  unsaved: 'bg-warning/11',
}
