/*
 * Draws the controls of the content library: folder breadcrumbs, a search field, file type pills
 * and a view switch. It holds no state: values come in through props and each action goes back
 * through a callback, so nothing moves until the parent passes new props. The root folder has no
 * record of its own and is stood for by a null folder id.
 */
import { ChevronRight, House } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { SearchField } from '@/components/ui/SearchField'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import { type ViewMode, ViewToggle } from '@/components/ui/ViewToggle'
import { cn } from '@/lib/base/classes'
import { CONTENT_TYPE_FILTERS, type ContentTypeFilter } from '@/lib/content/items'
import type { ContentFolder } from '@/lib/content/records'

interface ContentDeskControlsProps {
  search: string
  onSearchChange: (text: string) => void
  /**
   * Drawn left to right as given, so it has to run from the outermost folder inwards and, for a
   * current crumb to show, include the open one. With [A, B] and folderId B the path reads My
   * Files, A, B, and B is plain text.
   */
  trail: ContentFolder[]
  /**
   * Null at the root, which makes "My Files" the current crumb.
   */
  folderId: string | null
  onOpenFolder: (folderId: string | null) => void
  type: ContentTypeFilter
  onTypeChange: (type: ContentTypeFilter) => void
  view: ViewMode
  onViewChange: (view: ViewMode) => void
}

/**
 * The pills form a single choice: the one whose value equals `type` is marked as pressed, and a
 * click reports the pill's value even if it is already chosen. On narrower screens they move to a
 * line of their own below the search field and the view switch.
 */
export function ContentDeskControls(props: ContentDeskControlsProps) {
  const { search, onSearchChange, trail, folderId, onOpenFolder, type, onTypeChange, view, onViewChange } = props
  return (
    <div className="flex flex-col gap-3">
      <nav aria-label="Folders" className="-ml-1.5 flex min-h-8 flex-wrap items-center gap-1 text-sm">
        <Crumb isCurrent={!folderId} onOpen={() => onOpenFolder(null)}>
          <House className="size-4" aria-hidden />
          My Files
        </Crumb>
        {trail.map(({ id, name }) => (
          <Fragment key={id}>
            <ChevronRight className="size-4 text-muted-foreground" aria-hidden />
            <Crumb isCurrent={id === folderId} onOpen={() => onOpenFolder(id)}>
              {name}
            </Crumb>
          </Fragment>
        ))}
      </nav>
      <div className="flex flex-wrap items-center gap-3">
        <SearchField
          className="w-64 max-xl:flex-1"
          placeholder="Search files..."
          value={search}
          onChange={onSearchChange}
        />
        <fieldset className="flex flex-wrap gap-1.5 max-xl:order-1 max-xl:basis-full">
          <legend className="sr-only">File type</legend>
          {CONTENT_TYPE_FILTERS.map(({ value, label }) => (
            <button
              key={value}
              type="button"
              aria-pressed={value === type}
              onClick={() => onTypeChange(value)}
              className={cn(
                'h-8 rounded-full border border-border px-3 text-dense transition-colors hover:bg-accent touch:h-11',
                value === type && cn(CHOSEN_CLASS, 'hover:bg-primary/12'),
              )}
            >
              {label}
            </button>
          ))}
        </fieldset>
        <div className="ml-auto">
          <ViewToggle viewMode={view} onViewModeChange={onViewChange} />
        </div>
      </div>
    </div>
  )
}

interface CrumbProps {
  isCurrent: boolean
  onOpen: () => void
  children: ReactNode
}

function Crumb({ isCurrent, onOpen, children }: CrumbProps) {
  // Shared by both forms, so a crumb keeps its padding when it turns from a button into text.
  const className = 'wrap-anywhere flex items-center gap-1.5 rounded-control px-1.5 py-1'
  // The open folder is no button, which leaves nothing to click or tab to that would open the same
  // folder again; aria-current tells screen readers where they are.
  if (isCurrent) {
    return (
      <span aria-current="page" className={cn(className, 'font-medium')}>
        {children}
      </span>
    )
  }
  return (
    <button
      type="button"
      onClick={onOpen}
      className={cn(className, 'text-muted-foreground hover:bg-accent hover:text-foreground touch:min-h-11')}
    >
      {children}
    </button>
  )
}
