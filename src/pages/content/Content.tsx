/*
 * Shows one folder of the practice's content library, or search results, as cards or rows. Content
 * holds the open folder, search, type and view; the queries follow from these, and folders and
 * files are merged into a single list of items. What is chosen on an item goes through
 * useContentActions, which either opens one of the page's dialogs with that item as its subject or
 * changes the item directly. ContentList only draws what it is handed.
 */
import { FolderPlus, SearchX, Upload } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { AssignContentDialog } from '@/components/content/AssignContentDialog'
import { ContentDeskControls } from '@/components/content/ContentDeskControls'
import { DeleteContentDialog, NewFolderDialog, RenameContentDialog } from '@/components/content/ContentDialogs'
import { ContentFilePreview } from '@/components/content/ContentFilePreview'
import type { ContentActions } from '@/components/content/ContentItemMenu'
import { CONTENT_COLUMNS, ContentItemCard, ContentItemRow } from '@/components/content/ContentItems'
import { ContentPhoneControls } from '@/components/content/ContentPhoneControls'
import { UploadFilesDialog } from '@/components/content/UploadFilesDialog'
import { useFileReplacement } from '@/components/content/useFileReplacement'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LibrarySkeletonGrid } from '@/components/ui/library/LibrarySkeletonGrid'
import { VirtualGrid } from '@/components/ui/lists/VirtualGrid'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { PageHeader } from '@/components/ui/PageHeader'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { useUpdateContentFile, useUpdateContentFolder } from '@/hooks/content/useContentChanges'
import { useContentBreadcrumbs, useContentFiles, useContentFolders } from '@/hooks/content/useContentLibrary'
import { usePhoneLayout } from '@/hooks/layout'
import { downloadStoredFile } from '@/hooks/media/useStoredFile'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { usePersistedState } from '@/hooks/usePersistedState'
import { type ContentTypeFilter, isViewOnly, type LibraryItem } from '@/lib/content/items'

/** The practice's files for clients, in folders. */
export default function Content() {
  const isPhone = usePhoneLayout()
  // Null stands for the top level, and new folders and uploads take this value as their parent.
  const [folderId, setFolderId] = useState<string | null>(null)
  const [search, setSearch] = useState('')
  const [type, setType] = useState<ContentTypeFilter>('all')
  const [view, setView] = usePersistedState<ViewMode>('content-view', 'cards')

  const asked = useDebounced(search, 300)
  const folders = useContentFolders(folderId)
  // Typing waits for the pause of 300 ms, clearing does not. After "menu" is wiped, asked still
  // holds "menu" for a moment, but the empty search wins and the folder's own files are asked for
  // at once.
  const files = useContentFiles(folderId, search && asked)
  const { data: trail = [] } = useContentBreadcrumbs(folderId)

  const creating = useDialog()
  const uploading = useDialog()
  const renaming = useDialog<LibraryItem>()
  const deleting = useDialog<LibraryItem>()
  // Type and id are enough here, because the preview starts an assignment too and passes on just
  // these two.
  const assigning = useDialog<Pick<LibraryItem, 'type' | 'id'>>()
  const preview = useDialog<string>()
  const replacement = useFileReplacement()

  // The search is cleared along with the move. If it stayed, the page would go on showing results
  // without folders instead of what the opened folder holds.
  function openFolder(id: string | null) {
    setFolderId(id)
    setSearch('')
  }

  // This object is new at each render, which is fine: useContentActions wraps it in functions that
  // stay the same.
  const actions = useContentActions({
    open: (item) => (item.type === 'folder' ? openFolder(item.id) : preview.show(item.id)),
    rename: renaming.show,
    remove: deleting.show,
    assign: assigning.show,
    // Folders have no contents to replace, and the check also narrows the item to a file for pick.
    replace: (item) => item.type === 'file' && replacement.pick(item),
  })

  // Folders are no search results. They go once the first letter is on the screen.
  const isSearching = useDebounced(search) !== ''
  // Folders come before files. The type filter applies to files alone, so "PDFs" at the top level
  // still shows the folders. The added type is what tells the two kinds apart in the actions.
  const items = useMemo(() => {
    const shownFolders = isSearching ? [] : (folders.data ?? [])
    const shownFiles = (files.data ?? []).filter((file) => type === 'all' || file.file_type === type)
    return [
      ...shownFolders.map((folder): LibraryItem => ({ type: 'folder', ...folder })),
      ...shownFiles.map((file): LibraryItem => ({ type: 'file', ...file })),
    ]
  }, [folders.data, files.data, isSearching, type])

  // A query that failed but still has earlier data does not count, so its rows stay without an
  // error card. If both failed, files are reported first, and the retry concerns that query alone.
  const failed = [files, folders].find((query) => query.isError && !query.data)
  // The skeleton is for a page with nothing to show. If the folders arrive first, they appear
  // without waiting for the files.
  const isLoading = items.length === 0 && !failed && (files.isPending || folders.isPending)
  // Looks at what was loaded, before the type filter. While a query has no data its length is
  // undefined and not 0, so a page still loading is never called empty.
  const isEmpty = !search && folders.data?.length === 0 && files.data?.length === 0
  const isNarrowed = search !== '' || type !== 'all'
  // Excludes isEmpty, so the two messages cannot appear together. A folder with one CSV file under
  // "PDFs" has one loaded file and no items: not empty, but unmatched.
  const isUnmatched = isNarrowed && !isEmpty && files.data !== undefined && items.length === 0
  // The preview keeps an id and finds the row at each render, so it follows changes to the file.
  // It gets undefined once the file is not among those loaded.
  const previewed = files.data?.find((file) => file.id === preview.subject)
  const controls = {
    search,
    onSearchChange: setSearch,
    trail,
    folderId,
    onOpenFolder: openFolder,
    type,
    onTypeChange: setType,
    view,
    onViewChange: setView,
  }

  // A failure suppresses both empty messages, since missing data proves nothing about the library,
  // but whatever did load is still listed. Renaming, deleting and assigning need an item, so those
  // dialogs are mounted once they have a subject.
  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title="Content Library"
        subtitle="Upload, organize, and assign files to clients"
        actions={
          !isPhone && (
            <>
              <Button variant="outline" onClick={() => creating.show()}>
                <FolderPlus />
                New Folder
              </Button>
              <Button onClick={() => uploading.show()}>
                <Upload />
                Upload Files
              </Button>
            </>
          )
        }
      />
      {isPhone ? (
        <ContentPhoneControls {...controls} onNewFolder={() => creating.show()} onUpload={() => uploading.show()} />
      ) : (
        <ContentDeskControls {...controls} />
      )}
      {failed && (
        <Card>
          <LoadFailed what="The library" error={failed.error} onRetry={failed.refetch} busy={failed.isFetching} />
        </Card>
      )}
      {isLoading && <LibrarySkeletonGrid />}
      {isEmpty && !failed && (
        <Card>
          <EmptyState
            icon={<Upload />}
            title="No files yet"
            description="Upload files or create folders to get started"
            action={{ label: 'Upload Files', onClick: () => uploading.show() }}
          />
        </Card>
      )}
      {isUnmatched && !failed && (
        <Card>
          <EmptyState
            icon={<SearchX />}
            title="No files match"
            hasActiveFilters
            onClearFilters={() => {
              // Either one alone may have emptied the list, so both are reset.
              setSearch('')
              setType('all')
            }}
          />
        </Card>
      )}
      <ContentList items={items} view={view} actions={actions} />

      <NewFolderDialog {...creating.props} parentFolderId={folderId} />
      <UploadFilesDialog {...uploading.props} folderId={folderId} />
      {renaming.subject && <RenameContentDialog {...renaming.props} item={renaming.subject} />}
      {deleting.subject && <DeleteContentDialog {...deleting.props} item={deleting.subject} />}
      <ContentFilePreview
        {...preview.props}
        file={previewed}
        onAssign={(file) => assigning.show({ type: 'file', id: file.id })}
      />
      {assigning.subject && <AssignContentDialog {...assigning.props} item={assigning.subject} />}
      {replacement.picker}
    </div>
  )
}

/** The same functions between renders, so that a letter in the search renders no card anew. */
function useContentActions(ofPage: Pick<ContentActions, 'open' | 'rename' | 'remove' | 'assign' | 'replace'>) {
  // The page's functions are read from the ref at the moment of the call. Taking them out of it
  // here, or listing them as dependencies, would either freeze old ones or change the actions at
  // every render.
  const latest = useLatest(ofPage)
  // Only mutate is taken from each mutation, because it keeps its identity between renders and the
  // object around it does not. The memo below relies on that.
  const { mutate: updateFolder } = useUpdateContentFolder()
  const { mutate: updateFile } = useUpdateContentFile()
  return useMemo(
    (): ContentActions => ({
      open: (item) => latest.current.open(item),
      rename: (item) => latest.current.rename(item),
      remove: (item) => latest.current.remove(item),
      assign: (item) => latest.current.assign(item),
      replace: (item) => latest.current.replace(item),
      download: (item) => item.type === 'file' && void downloadStoredFile(item),
      // The new value is whether the file is view-only now: a view-only file becomes downloadable,
      // and a downloadable one view-only.
      toggleDownload: (item) => updateFile({ id: item.id, allow_download: isViewOnly(item) }),
      // Sends the opposite of the value in the item as shown; an unset one becomes true. Folders
      // and files are saved through different mutations.
      toggleNewClients: ({ type, id, give_to_new_clients }) =>
        (type === 'folder' ? updateFolder : updateFile)({ id, give_to_new_clients: !give_to_new_clients }),
    }),
    [latest, updateFolder, updateFile],
  )
}

interface ContentListProps {
  items: LibraryItem[]
  view: ViewMode
  actions: ContentActions
}

/**
 * Folders and files share the list, so an id must be unique across both kinds. Defined outside the
 * component, it is the same function at every render.
 */
const keyOf = (item: LibraryItem) => item.id

function ContentList({ items, view, actions }: ContentListProps) {
  const isPhone = usePhoneLayout()
  // Depends on actions alone, which stay the same, so a new search or filter hands the grid an
  // unchanged render function.
  const renderCard = useCallback((item: LibraryItem) => <ContentItemCard item={item} actions={actions} />, [actions])
  const renderRow = useCallback((item: LibraryItem) => <ContentItemRow item={item} actions={actions} />, [actions])
  // The page shows its own messages for an empty list. This return has to stay below the hooks,
  // which React needs to run in the same order at each render.
  if (items.length === 0) return null
  if (view === 'cards') {
    return (
      <VirtualGrid
        items={items}
        minColumnWidth={isPhone ? 140 : 160}
        maxColumns={isPhone ? 2 : 6}
        rowHeight={122}
        getKey={keyOf}
        renderItem={renderCard}
        label="Files"
      />
    )
  }
  // Phones get no column titles and taller rows, 60 instead of 45.
  return (
    <div className="overflow-hidden rounded-card border border-border bg-card">
      {!isPhone && (
        <div
          className={`${CONTENT_COLUMNS} min-h-9 border-border border-b bg-muted/40 font-medium text-muted-foreground text-xs`}
        >
          <span>Name</span>
          <span>Type</span>
          <span>Size</span>
          <span>Date</span>
        </div>
      )}
      <VirtualList items={items} rowHeight={isPhone ? 60 : 45} getKey={keyOf} renderItem={renderRow} label="Files" />
    </div>
  )
}
