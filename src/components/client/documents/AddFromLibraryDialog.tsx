/*
 * Lets library folders and files be ticked and given to one client in a single save. The last
 * entry of a breadcrumb trail is the open folder and decides what is queried, until a search text
 * replaces the folder view with matching files. Ticked ids are kept apart from the trail, so a
 * choice outlives moving between folders and searching. The client's existing assignments are
 * loaded too, so that what they already have shows a check mark instead of a checkbox. Nothing is
 * sent before the form is submitted.
 */
import { Check, ChevronRight, Folder, House } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { useContentAssignmentsMutation } from '@/hooks/content/useContentChanges'
import { useClientContentAssignments, useContentFiles, useContentFolders } from '@/hooks/content/useContentLibrary'
import { useDebounced } from '@/hooks/useDebounced'
import type { DialogProps } from '@/hooks/useDialog'
import type { ContentFile, ContentFolder } from '@/lib/content/records'
import { formatFileSize } from '@/lib/media/files'
import { fileTypeIcon } from './fileIcons'

interface AddFromLibraryDialogProps extends DialogProps {
  clientId: string
}

/**
 * Builds a new array on both paths, because React would not see a change made inside the old one.
 * flip(['a', 'b'], 'a') gives ['b'], and flip(['b'], 'a') gives ['b', 'a'].
 */
const flip = (ids: readonly string[], id: string) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id])

/** Gives a client files and whole folders of the content library. */
export const AddFromLibraryDialog = resetOnClose(function LibraryPicker({
  clientId,
  ...dialog
}: AddFromLibraryDialogProps) {
  const [search, setSearch] = useState('')
  // The path from the library's root to the open folder. The root itself has no entry, so an empty
  // trail means the root.
  const [trail, setTrail] = useState<Pick<ContentFolder, 'id' | 'name'>[]>([])
  // Folders and files are ticked in separate lists because the save sends their ids under
  // different keys.
  const [folderIds, setFolderIds] = useState<readonly string[]>([])
  const [fileIds, setFileIds] = useState<readonly string[]>([])

  // The query text lags the typing by 300 ms, whereas isSearching reads the field directly. The
  // view therefore switches at the first letter, and the request follows later.
  const searched = useDebounced(search.trim(), 300)
  const isSearching = search.trim() !== ''
  // On an empty trail at(-1) is undefined, which becomes null and stands for the root.
  const openFolderId = trail.at(-1)?.id ?? null
  const folders = useContentFolders(openFolderId)
  // A search drops the open folder and sends only the text. Clearing the field sends '' at once,
  // even while the delayed value still holds the old words.
  const files = useContentFiles(isSearching ? null : openFolderId, isSearching ? searched : '')
  const given = useClientContentAssignments(clientId)
  const give = useContentAssignmentsMutation()

  // Folder ids and file ids share this set. An assignment with neither id falls through to [] and
  // adds nothing.
  const givenIds = new Set((given.data ?? []).flatMap((one) => one.content_folder_id ?? one.content_file_id ?? []))
  // Whoever has a folder has everything in it.
  const isInGiven = trail.some(({ id }) => givenIds.has(id) || folderIds.includes(id))
  // A search lists files only, though the folders of the open folder stay queried behind it.
  const shownFolders = isSearching ? [] : (folders.data ?? [])
  const shownFiles = files.data ?? []
  const count = folderIds.length + fileIds.length

  // The last condition covers the delay: with "plan" typed and "pla" still the delayed value, the
  // spinner shows instead of hits for the older text.
  const isWaiting =
    folders.isLoading || files.isLoading || given.isLoading || (isSearching && searched !== search.trim())
  // Only the first failed query is kept, and a retry refetches just that one. If a second one
  // failed as well, its failure shows once the first has recovered.
  const failed = [folders, files, given].find((query) => query.isLoadingError)
  // Waiting and failure are ruled out first, otherwise the empty message would appear before the
  // lists are known.
  const isEmpty = !isWaiting && !failed && shownFolders.length + shownFiles.length === 0

  // Sends both kinds in one call, each entry with exactly one content id. One folder and two files
  // make three adds, matching the "Give 3" on the button. The promise is returned so that the form
  // can follow the outcome.
  const save = () =>
    give.mutateAsync({
      adds: [
        ...folderIds.map((id) => ({ content_folder_id: id, target_id: clientId })),
        ...fileIds.map((id) => ({ content_file_id: id, target_id: clientId })),
      ],
    })

  // The breadcrumb is hidden during a search but the trail is kept, so clearing the search leads
  // back to the same folder. A crumb keeps everything up to itself: in A > B > C, clicking B (at
  // 1) slices to A > B. Search hits may lie outside the open folder, which is why isInGiven counts
  // for files only when no search is on.
  return (
    <FormDialog
      {...dialog}
      title="Add from library"
      isDirty={count > 0}
      discardWords={{ title: 'Discard your choice?', description: 'The files you ticked have not been given yet.' }}
      canSubmit={count > 0}
      right="can_manage_clients"
      onSubmit={save}
      submitLabel={count > 0 ? `Give ${count}` : 'Give'}
      busyLabel="Giving..."
    >
      <SearchField value={search} onChange={setSearch} placeholder="Search files..." />
      {!isSearching && (
        <nav aria-label="Folders" className="-my-2 flex flex-wrap items-center text-dense">
          <Button variant="ghost" size="icon-sm" aria-label="Library" onClick={() => setTrail([])}>
            <House />
          </Button>
          {trail.map((folder, at) => (
            <span key={folder.id} className="flex min-w-0 items-center">
              <ChevronRight className="size-3.5 shrink-0 text-muted-foreground" aria-hidden="true" />
              <button
                type="button"
                onClick={() => setTrail(trail.slice(0, at + 1))}
                className="wrap-anywhere rounded-[4px] px-1 py-0.5 text-left hover:bg-accent touch:min-h-11"
              >
                {folder.name}
              </button>
            </span>
          ))}
        </nav>
      )}
      <div className="h-80 overflow-y-auto phone:h-[45dvh]">
        {isWaiting && <Spinner label="Loading" className="mx-auto my-8 block text-muted-foreground" />}
        {failed && <LoadFailed what="The library" onRetry={failed.refetch} />}
        {isEmpty && (
          <p className="py-8 text-center text-muted-foreground text-sm">
            {isSearching ? 'No files match your search' : 'This folder is empty'}
          </p>
        )}
        {!isWaiting && !failed && (
          <ul>
            {shownFolders.map((folder) => (
              <FolderRow
                key={folder.id}
                folder={folder}
                isGiven={isInGiven || givenIds.has(folder.id)}
                isChosen={folderIds.includes(folder.id)}
                onToggle={() => setFolderIds(flip(folderIds, folder.id))}
                onOpen={() => setTrail([...trail, { id: folder.id, name: folder.name }])}
              />
            ))}
            {shownFiles.map((file) => (
              <FileRow
                key={file.id}
                file={file}
                isGiven={givenIds.has(file.id) || (!isSearching && isInGiven)}
                isChosen={fileIds.includes(file.id)}
                onToggle={() => setFileIds(flip(fileIds, file.id))}
              />
            ))}
          </ul>
        )}
      </div>
    </FormDialog>
  )
})

/**
 * isGiven wins over isChosen: a given row has no checkbox, so onToggle can't be reached from it.
 */
interface RowProps {
  isGiven: boolean
  isChosen: boolean
  onToggle: () => void
}

const ROW_CLASS = 'flex min-h-10 items-center gap-2.5 rounded-control px-2 text-dense hover:bg-accent/40 touch:min-h-12'

/**
 * Takes the checkbox's place. The role and label let a screen reader announce the icon as "Given".
 */
const Given = () => <Check role="img" aria-label="Given" className="size-4 shrink-0 text-success" />

/**
 * Ticking and opening are separate controls, so a folder can be looked into without being chosen,
 * and also when it was given already.
 */
function FolderRow({
  folder,
  isGiven,
  isChosen,
  onToggle,
  onOpen,
}: RowProps & { folder: ContentFolder; onOpen: () => void }) {
  return (
    <li className={ROW_CLASS}>
      {isGiven ? (
        <Given />
      ) : (
        <Checkbox aria-label={`Give ${folder.name}`} checked={isChosen} onCheckedChange={onToggle} />
      )}
      <button type="button" onClick={onOpen} className="flex min-w-0 flex-1 items-center gap-2 self-stretch text-left">
        <Folder className="size-4 shrink-0 text-tone-weight" aria-hidden="true" />
        <span className="wrap-anywhere flex-1">{folder.name}</span>
        <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
      </button>
    </li>
  )
}

function FileRow({ file, isGiven, isChosen, onToggle }: RowProps & { file: ContentFile }) {
  const Icon = fileTypeIcon(file.file_type)
  const content: ReactNode = (
    <>
      <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
      <span className="wrap-anywhere min-w-0 flex-1">{file.name}</span>
      <span className="shrink-0 text-muted-foreground text-xs tabular-nums">{formatFileSize(file.file_size)}</span>
    </>
  )
  // A given file has nothing to toggle, so its row is plain text and not a label.
  if (isGiven) {
    return (
      <li className={ROW_CLASS}>
        <Given />
        {content}
      </li>
    )
  }
  // The label spans the row, so a click on the name or size ticks the box too, and the text names
  // the checkbox.
  return (
    <li>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the checkbox is inside */}
      <label className={ROW_CLASS}>
        <Checkbox checked={isChosen} onCheckedChange={onToggle} />
        {content}
      </label>
    </li>
  )
}
