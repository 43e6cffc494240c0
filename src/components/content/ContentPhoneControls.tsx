/*
 * Draws the phone controls of the content library: a search field, a row of chips, an upload
 * button and three sheets that slide up. Search text, folder, file type and view belong to the
 * parent and change only through its callbacks; the one state held here is which sheet is open. A
 * chip opens its sheet, and a choice in the folder or "more" sheet first closes that sheet and
 * then calls the parent. The type sheet reports its choice straight to the parent and closes
 * through its own open handler.
 */
import { Ellipsis, Folder, FolderPlus, House, LayoutGrid, List, ListFilter, Upload } from 'lucide-react'
import { useState } from 'react'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { ChoiceRow, ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { CONTENT_TYPE_FILTERS, type ContentTypeFilter } from '@/lib/content/items'
import type { ContentFolder } from '@/lib/content/records'

interface ContentPhoneControlsProps {
  search: string
  onSearchChange: (text: string) => void
  /** The folders on the way to the open one. */
  trail: ContentFolder[]
  /**
   * Null stands for the top level, shown as "My Files"; otherwise this is expected to be the id of
   * a folder in the trail, since the radio rows are checked by comparing against it.
   */
  folderId: string | null
  onOpenFolder: (folderId: string | null) => void
  type: ContentTypeFilter
  onTypeChange: (type: ContentTypeFilter) => void
  view: ViewMode
  onViewChange: (view: ViewMode) => void
  onNewFolder: () => void
  onUpload: () => void
}

export function ContentPhoneControls(props: ContentPhoneControlsProps) {
  const { search, onSearchChange, trail, folderId, onOpenFolder, type, onTypeChange, view, onViewChange } = props
  // One value for three sheets, so at most one of them can be open and opening another replaces
  // it. Null means none is open.
  const [sheet, setSheet] = useState<'folder' | 'type' | 'more' | null>(null)
  // The open folder is the last of the trail. While an id is set but the trail is still empty, the
  // plain word "Folder" stands in, so the chip is never blank.
  const folderLabel = folderId ? (trail.at(-1)?.name ?? 'Folder') : 'My Files'
  // The assertion relies on each possible filter value having an entry in the list; a value
  // without one would fail on the next line.
  const chosen = CONTENT_TYPE_FILTERS.find(({ value }) => value === type)!
  const typeLabel = chosen.longLabel ?? chosen.label
  // Ties one sheet to the shared state: with 'type' it is open only while the state is 'type',
  // opening writes that name and closing writes null.
  const sheetProps = (name: typeof sheet) => ({
    open: sheet === name,
    onOpenChange: (open: boolean) => setSheet(open ? name : null),
  })
  // Returns a click handler instead of acting at once, so it can be called while rendering. The
  // sheet is closed before the action runs.
  const closeFor = (action: () => void) => () => {
    setSheet(null)
    action()
  }

  return (
    <div className="flex flex-col gap-3">
      <MobileSearchField placeholder="Search files..." value={search} onChange={onSearchChange} />
      <ChipRow
        trailing={
          <Chip variant="icon" icon={<Ellipsis />} aria-label="More actions" onClick={() => setSheet('more')} />
        }
      >
        <Chip
          icon={folderId ? <Folder /> : <House />}
          aria-label={`Folder: ${folderLabel}. Change folder`}
          onClick={() => setSheet('folder')}
        >
          {folderLabel}
        </Chip>
        <Chip
          icon={<ListFilter />}
          dot={type !== 'all'}
          aria-label={`File type: ${typeLabel}`}
          onClick={() => setSheet('type')}
        >
          {typeLabel}
        </Chip>
      </ChipRow>
      <FloatingActionButton label="Upload files" icon={<Upload />} onClick={props.onUpload} />

      <BottomSheet {...sheetProps('folder')} title="Folder" subtitle="Jump to a folder of the path">
        <div role="radiogroup" aria-label="Folder">
          <ChoiceRow
            item={{ value: '', label: 'My Files', icon: <House /> }}
            checked={!folderId}
            onClick={closeFor(() => onOpenFolder(null))}
          />
          {trail.map(({ id, name }) => (
            <ChoiceRow
              key={id}
              item={{ value: id, label: name, icon: <Folder /> }}
              checked={id === folderId}
              onClick={closeFor(() => onOpenFolder(id))}
            />
          ))}
        </div>
      </BottomSheet>
      <ChoiceSheet
        {...sheetProps('type')}
        title="File type"
        options={CONTENT_TYPE_FILTERS.map(({ value, label, longLabel }) => ({ value, label: longLabel ?? label }))}
        value={type}
        onChange={(next) => onTypeChange(next as ContentTypeFilter)}
      />
      <BottomSheet {...sheetProps('more')} title="Content library">
        <SheetRow
          icon={<FolderPlus />}
          label="New folder"
          sublabel={folderId ? `Inside ${folderLabel}` : 'In My Files'}
          onClick={closeFor(props.onNewFolder)}
        />
        <SheetSectionLabel>View</SheetSectionLabel>
        <div role="radiogroup" aria-label="View">
          <ChoiceRow
            item={{ value: 'cards', label: 'Cards', icon: <LayoutGrid /> }}
            checked={view === 'cards'}
            onClick={closeFor(() => onViewChange('cards'))}
          />
          <ChoiceRow
            item={{ value: 'list', label: 'List', icon: <List /> }}
            checked={view === 'list'}
            onClick={closeFor(() => onViewChange('list'))}
          />
        </div>
      </BottomSheet>
    </div>
  )
}
