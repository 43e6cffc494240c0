/*
 * Renders library pieces, tag inputs, file previews and bulk actions around a handful of fixed
 * records. The cards feed one selection, keyed by name, and the bulk bar takes its count from
 * there. Cards and bar both write the same dialog state, which decides whether the tag dialog or
 * the assign dialog is open. The remaining card actions only raise a toast. The file sample keeps
 * its own state and hands its files to the previews through the query cache.
 */
import { useQueryClient } from '@tanstack/react-query'
import { ClipboardList, Dumbbell } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '@/components/ui/Dialog'
import { BarButton, BarText, FloatingBar } from '@/components/ui/FloatingBar'
import { FilePreviewNavigator } from '@/components/ui/files/FilePreviewNavigator'
import { ActiveFilterChips } from '@/components/ui/library/ActiveFilterChips'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import { BulkActionBar } from '@/components/ui/library/BulkActionBar'
import type { FilterSection } from '@/components/ui/library/filterSections'
import { LibraryFilterPopover } from '@/components/ui/library/LibraryFilterPopover'
import { LIBRARY_GRID_CLASS, LibrarySkeletonGrid } from '@/components/ui/library/LibrarySkeletonGrid'
import { LibraryToolbar } from '@/components/ui/library/LibraryToolbar'
import { TemplateCard } from '@/components/ui/library/TemplateCard'
import { BulkTagDialog } from '@/components/ui/tags/BulkTagDialog'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { toast } from '@/hooks/toast'
import { useListSelection } from '@/hooks/useListSelection'
import type { PreviewFile } from '@/lib/media/previewKinds'
import { KitPart } from './KitPart'

/**
 * One tag has no colour on purpose of the data shape: its null becomes undefined when the filter
 * options are built below.
 */
const TAGS = [
  { id: 't1', name: 'Strength', color: 'bg-blue-500' },
  { id: 't2', name: 'Hypertrophy', color: 'bg-purple-500' },
  { id: 't3', name: 'Home', color: null },
  { id: 't4', name: 'Beginner', color: 'bg-lime-500' },
  { id: 't5', name: 'Short', color: 'bg-teal-500' },
]
/**
 * Each name is also the React key and the selection key of its card, so no two may be equal. The
 * position picks the variant: place 1 gets the other icon and a badge, place 3 a picture, odd
 * places a description.
 */
const NAMES = ['Push day', 'Pull day', 'Full body with a rather long name that needs the room', 'Legs', 'Conditioning']

/**
 * Takes the title now and gives back a click handler, so it can be called while rendering without
 * raising a toast. The void drops whatever the toast call returns.
 */
const say = (title: string) => () => void toast.info(title)

export function KitLibrary() {
  const [search, setSearch] = useState('')
  const [view, setView] = useState<ViewMode>('cards')
  // The id 'gone' matches no entry in TAGS, so the popover and the chips receive a selected value
  // that has no option.
  const [tagFilter, setTagFilter] = useState(['t1', 'gone'])
  // Both tag inputs, the one on the page and the one in the dialog, read and write this list, so a
  // choice in one shows in the other.
  const [tagIds, setTagIds] = useState<string[]>([])
  // One value instead of two booleans, so the tag and assign dialogs can never be open together.
  const [dialog, setDialog] = useState<'tags' | 'assign' | null>(null)
  const selection = useListSelection(NAMES)
  // The popover, the toolbar and the chips all get this same array, which keeps them in step after
  // a toggle. The goal section has no options and covers the empty case.
  const sections: FilterSection[] = [
    {
      id: 'tags',
      label: 'Tags',
      options: TAGS.map((tag) => ({ value: tag.id, label: tag.name, swatchClass: tag.color ?? undefined })),
      selected: tagFilter,
      // Works on the latest ids and returns a new array. From t1 and gone, toggling t1 leaves
      // gone, and toggling t2 after that gives gone and t2.
      onToggle: (id) => setTagFilter((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id])),
    },
    { id: 'goal', label: 'Goal', options: [], selected: [], onToggle: () => {} },
  ]
  // Turns the shared state into the open and onOpenChange props of one dialog. With 'assign'
  // stored, the props for 'tags' say closed and those for 'assign' say open.
  const dialogState = (name: typeof dialog) => ({
    open: dialog === name,
    // Closing stores null whichever dialog asks for it, and opening one replaces the other.
    onOpenChange: (open: boolean) => setDialog(open ? name : null),
  })

  return (
    <>
      <LibraryToolbar
        searchValue={search}
        onSearchChange={setSearch}
        viewMode={view}
        onViewModeChange={setView}
        filters={<LibraryFilterPopover sections={sections} />}
        filterSections={sections}
        chips={<ActiveFilterChips sections={sections} />}
      />
      <div className={LIBRARY_GRID_CLASS}>
        {NAMES.map((name, at) => (
          <TemplateCard
            key={name}
            icon={at === 1 ? ClipboardList : Dumbbell}
            name={name}
            description={at % 2 ? 'Four exercises for the upper body, with supersets at the end and a long rest' : null}
            imageUrl={at === 3 ? '/icons/icon-512.png' : null}
            typeBadge={at === 1 ? 'cardio' : undefined}
            stats={[{ icon: Dumbbell, label: '6 exercises' }, { label: '~45 min' }]}
            tags={TAGS.slice(0, at + 1)}
            selectable
            selected={selection.isSelected(name)}
            onSelectedChange={() => selection.toggle(name)}
            onClick={say(`Opened ${name}`)}
            onEdit={say('Edit')}
            onDuplicate={say('Duplicate')}
            onAssign={() => setDialog('assign')}
            onDelete={say('Deleted')}
          />
        ))}
      </div>
      <LibrarySkeletonGrid count={5} />
      <KitPart title="Tags of a record">
        <SmartTagsInput className="w-full max-w-md" category="workout" selectedTagIds={tagIds} onChange={setTagIds} />
        <Dialog>
          <DialogTrigger asChild>
            <Button variant="outline">In a dialog</Button>
          </DialogTrigger>
          <DialogContent aria-describedby={undefined}>
            <DialogTitle>Tags</DialogTitle>
            <SmartTagsInput category="workout" selectedTagIds={tagIds} onChange={setTagIds} />
          </DialogContent>
        </Dialog>
      </KitPart>
      <KitPart title="A bar inside a card or a dialog">
        <FloatingBar inline role="status">
          <BarText>Anna Keller hidden for today.</BarText>
          <BarButton onClick={say('Shown again')}>Undo</BarButton>
        </FloatingBar>
      </KitPart>
      <KitPart title="Previews of files">
        <PreviewSample />
      </KitPart>
      <BulkActionBar
        count={selection.selectedCount}
        totalCount={NAMES.length}
        entityLabel="workout"
        onClear={selection.clear}
        onSelectAll={selection.toggleAll}
        onDuplicate={say('Duplicated')}
        onEditTags={() => setDialog('tags')}
        onAssign={() => setDialog('assign')}
        onArchive={say('Archived')}
        onDelete={say('Deleted')}
      />
      <BulkTagDialog
        {...dialogState('tags')}
        right={null}
        tags={TAGS}
        count={selection.selectedCount}
        entityLabel="workout"
        onApply={async () => {}}
      />
      <AssignToClientsModal
        {...dialogState('assign')}
        right={null}
        description="The clients get their own copy."
        itemNames={['Push', 'Pull']}
        showDate
        onAssign={async (ids) => ids.map(() => ({ success: true }))}
      />
    </>
  )
}

/** Files of this computer stand in for stored ones: they are put where the previews look first. */
function PreviewSample() {
  const cache = useQueryClient()
  const [files, setFiles] = useState<PreviewFile[]>([])
  // Null means that no preview is open; a number is a place in files.
  const [index, setIndex] = useState<number | null>(null)

  // The file name serves as id, as storage path and as the last part of the cache key, so names
  // within one choice have to differ. A new choice replaces the earlier list.
  function handleChoose(chosen: File[]) {
    // The object URL lets the browser show the file without an upload. It is in the cache before
    // React renders the new list, under the same name that becomes storage_path.
    for (const file of chosen) cache.setQueryData(['client-file-signed-url', file.name], URL.createObjectURL(file))
    setFiles(chosen.map(({ name, type }) => ({ id: name, name, mime_type: type, storage_path: name })))
    // Opens the first chosen file at once; React batches this with the new list into one render.
    setIndex(0)
  }

  // The input's FileList is spread into a real array, with null read as no files. The button opens
  // the first file again after the preview was closed.
  return (
    <>
      <input
        type="file"
        multiple
        aria-label="Files"
        onChange={(event) => handleChoose([...(event.target.files ?? [])])}
      />
      <Button variant="outline" disabled={files.length === 0} onClick={() => setIndex(0)}>
        Show
      </Button>
      <FilePreviewNavigator files={files} index={index} onIndexChange={setIndex} />
    </>
  )
}
