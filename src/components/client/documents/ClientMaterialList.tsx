/*
 * Lists the library files and folders assigned to a client and lets them be removed or added to.
 * Assignments are reduced to flat items, which a desk or phone list then shows. Both lists hand an
 * assignment's id back for removal and open the same add dialog, whose code is imported on demand.
 * The mutation and the dialog state live in the parent, so the two lists stay free of data access.
 */
import { Folder, FolderHeart, Plus, Trash2, X } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import {
  MobileList,
  MobileListAddRow,
  MobileListEmpty,
  MobileListIcon,
  MobileListRow,
} from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useRemoveContentAssignments } from '@/hooks/content/useContentChanges'
import { useClientContentAssignments } from '@/hooks/content/useContentLibrary'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { ContentAssignment } from '@/lib/content/records'
import { fileTypeIcon } from './fileIcons'

/**
 * The dynamic import keeps the dialog out of this module's own bundle. It needs a Suspense
 * boundary where it is rendered.
 */
const AddFromLibraryDialog = preloadable(async () => (await import('./AddFromLibraryDialog')).AddFromLibraryDialog)

interface Material {
  /** Of the assignment. */
  id: string
  /**
   * The file's name comes first, then the folder's, and '' if neither has one.
   */
  name: string
  /**
   * True when the assignment has no file. If both were present, it would count as a file.
   */
  isFolder: boolean
  /**
   * Undefined for a folder, whose icon doesn't depend on it.
   */
  fileType?: string
  /** Every client gets it from the day they are added. */
  isForEveryone: boolean
}

/** A file or folder that was removed from the library leaves its assignment without either. */
const materialOf = ({ id, file, folder }: ContentAssignment): Material[] =>
  file || folder
    ? [
        {
          id,
          name: file?.name ?? folder?.name ?? '',
          isFolder: !file,
          fileType: file?.file_type,
          isForEveryone: Boolean(file?.give_to_new_clients || folder?.give_to_new_clients),
        },
      ]
    : []

/** What a client was given from the content library. */
export function ClientMaterialList({ clientId }: { clientId: string }) {
  const isPhone = usePhoneLayout()
  const assignments = useClientContentAssignments(clientId)
  const remove = useRemoveContentAssignments()
  const library = useDialog()
  // As a transition, the update lets React keep the present screen while the dialog's code is
  // still loading.
  const addFromLibrary = () => startTransition(() => library.show())
  const List = isPhone ? PhoneMaterial : DeskMaterial

  // The desk has its add button in the heading, whereas the phone list ends with an add row. The
  // list appears only once there is data, so an empty client and a failed load are told apart. The
  // dialog isn't mounted before its first opening, and its Suspense has no fallback, so nothing
  // takes its place meanwhile.
  return (
    <section aria-label="Material">
      {isPhone ? (
        <div className="flex min-h-11 items-center gap-2">
          <ToneIcon tone="weight" size="sm">
            <FolderHeart />
          </ToneIcon>
          <h4 className="font-semibold text-heading">Material</h4>
        </div>
      ) : (
        <div className="flex items-center gap-2">
          <FolderHeart className="size-4 text-muted-foreground" aria-hidden="true" />
          <h4 className="flex-1 font-semibold text-dense">Material</h4>
          <Button variant="ghost" size="sm" onClick={addFromLibrary}>
            <Plus />
            Add from library
          </Button>
        </div>
      )}
      {assignments.isLoading && <Spinner label="Loading" className="my-2 text-muted-foreground" />}
      {assignments.isLoadingError && <LoadFailed inline what="The material" onRetry={assignments.refetch} />}
      {assignments.data && (
        <List
          items={assignments.data.flatMap(materialOf)}
          isRemoving={remove.isPending}
          onRemove={(id) => remove.mutate(id)}
          onAdd={addFromLibrary}
        />
      )}
      <Suspense>{library.wasOpened && <AddFromLibraryDialog {...library.props} clientId={clientId} />}</Suspense>
    </section>
  )
}

/**
 * Both layouts take the same props so that the parent can swap them. The id passed to onRemove is
 * the assignment's, not that of the file or folder.
 */
interface MaterialProps {
  items: Material[]
  isRemoving: boolean
  onRemove: (id: string) => void
  onAdd: () => void
}

/**
 * Removes on a single click, without a sheet in between. Adding is left to the button in the
 * parent's heading.
 */
function DeskMaterial({ items, onRemove }: MaterialProps) {
  if (items.length === 0) return <p className="text-muted-foreground text-sm italic">No material yet</p>
  return (
    <ul>
      {items.map(({ id, name, isFolder, fileType, isForEveryone }) => {
        const Icon = isFolder ? Folder : fileTypeIcon(fileType)
        // The remove button is made transparent rather than taken out, so it can still be reached
        // by keyboard and appears on focus. Touch screens have no hover, so there it stays
        // visible.
        return (
          <li
            key={id}
            className="group flex min-h-9 items-center gap-2 rounded-control px-2 text-dense hover:bg-accent/40"
          >
            <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
            <span className="wrap-anywhere min-w-0 flex-1">{name}</span>
            {isForEveryone && <Badge>every new client</Badge>}
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove ${name}`}
              title="Remove"
              onClick={() => onRemove(id)}
              className="text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
            >
              <X />
            </Button>
          </li>
        )
      })}
    </ul>
  )
}

/**
 * A tap on a row doesn't remove anything; it opens one shared sheet with that item as its subject,
 * and the removal is confirmed there.
 */
function PhoneMaterial({ items, isRemoving, onRemove, onAdd }: MaterialProps) {
  const actions = useDialog<Material>()
  // No item has been picked before the first tap, hence the optional access in the sheet below.
  const chosen = actions.subject
  return (
    <>
      <MobileList>
        {items.length === 0 && <MobileListEmpty>No material yet</MobileListEmpty>}
        {items.map((item) => (
          <MobileListRow
            key={item.id}
            icon={<MaterialIcon item={item} />}
            label={item.name}
            sublabel={sublabelOf(item)}
            onClick={() => actions.show(item)}
          />
        ))}
        <MobileListAddRow label="Add from library" onClick={onAdd} />
      </MobileList>
      <BottomSheet
        {...actions.props}
        title={chosen?.name}
        subtitle={chosen?.isForEveryone ? 'Given to every new client' : 'From your content library'}
      >
        <SheetRow
          icon={<Trash2 />}
          destructive
          label="Remove from this client"
          sublabel="The file stays in the library"
          disabled={isRemoving}
          onClick={() => {
            // The sheet is closed first, but chosen was read during this render, so the id is
            // still at hand for the removal.
            actions.close()
            if (chosen) onRemove(chosen.id)
          }}
        />
      </BottomSheet>
    </>
  )
}

function MaterialIcon({ item }: { item: Material }) {
  const Icon = fileTypeIcon(item.fileType)
  // Files and folders get different wrappers: a plain list icon for a file, a toned circle for a
  // folder.
  if (!item.isFolder) {
    return (
      <MobileListIcon>
        <Icon />
      </MobileListIcon>
    )
  }
  return (
    <ToneIcon tone="weight" shape="circle">
      <Folder />
    </ToneIcon>
  )
}

/**
 * Being for everyone outranks the kind: a folder given to all new clients reads "Given to every
 * new client", not "Folder from the library".
 */
function sublabelOf({ isForEveryone, isFolder }: Material) {
  if (isForEveryone) return 'Given to every new client'
  return isFolder ? 'Folder from the library' : 'From the library'
}
