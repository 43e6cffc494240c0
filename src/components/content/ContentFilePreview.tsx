/*
 * Shows one library file in a side sheet: a preview, its details, a download switch, the clients
 * who have it, and buttons to download, assign or replace it. The sheet passes the file record
 * down, and each section loads or changes what it needs through its own hooks, so a slow or failed
 * section doesn't hold up the others. The preview and the buttons both ask for a signed link to
 * the file's storage path. Downloading and replacing start here, while assigning is handed to the
 * caller.
 */
import { format, parseISO } from 'date-fns'
import { Download, RefreshCw, UserPlus, X } from 'lucide-react'
import { useId, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { PdfPreview } from '@/components/ui/files/PdfPreview'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Sheet, SheetClose, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { Skeleton } from '@/components/ui/Skeleton'
import { Switch } from '@/components/ui/Switch'
import { useContentAssignmentsMutation, useUpdateContentFile } from '@/hooks/content/useContentChanges'
import { useContentRecipients, useContentSignedUrl } from '@/hooks/content/useContentLibrary'
import { useOrg } from '@/hooks/core/useOrg'
import { usePhoneLayout } from '@/hooks/layout'
import { downloadStoredFile } from '@/hooks/media/useStoredFile'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { type LibraryItem, typeLabelOf } from '@/lib/content/items'
import type { ContentFile } from '@/lib/content/records'
import { formatFileSize } from '@/lib/media/files'
import { ContentIcon } from './ContentIcon'
import { useFileReplacement } from './useFileReplacement'

interface ContentFilePreviewProps extends DialogProps {
  /** Nothing shows without one. */
  file: ContentFile | undefined
  /**
   * Gets the file as shown; the sheet doesn't close itself when calling this.
   */
  onAssign: (file: ContentFile) => void
}

/** A library file: what it looks like, who has it, and whether clients may save it. */
export function ContentFilePreview({ file, onAssign, ...dialog }: ContentFilePreviewProps) {
  const isPhone = usePhoneLayout()
  // Has to stay below the hook above: React needs the same hooks on each render, with or without a
  // file.
  if (!file) return null
  // The added `type` turns the plain record into the LibraryItem that the icon and the label
  // helper take.
  const item: LibraryItem = { type: 'file', ...file }
  return (
    <Sheet {...dialog}>
      <SheetContent
        aria-describedby={undefined}
        hideClose={isPhone}
        className="w-full pr-[max(1.5rem,var(--safe-right))] pl-[max(1.5rem,var(--safe-left))] sm:max-w-md phone:max-w-none"
      >
        <div className="flex items-center gap-2.5 pr-8 phone:pr-0">
          <ContentIcon item={item} />
          <SheetTitle title={file.name} className="min-w-0 flex-1 truncate">
            {file.name}
          </SheetTitle>
          {isPhone && (
            <SheetClose aria-label="Close" className="-mr-3 flex size-11 shrink-0 items-center justify-center">
              <X className="size-5" />
            </SheetClose>
          )}
        </div>
        <PreviewArea key={file.storage_path} file={file} />
        <dl className="grid grid-cols-[6rem_minmax(0,1fr)] items-center gap-y-2 text-sm [&_dt]:text-muted-foreground">
          <dt>Type</dt>
          <dd>
            <Badge>{typeLabelOf(item)}</Badge>
          </dd>
          <dt>Size</dt>
          <dd>{formatFileSize(file.file_size)}</dd>
          <dt>Uploaded</dt>
          <dd>{format(parseISO(file.created_at), 'MMM d, yyyy')}</dd>
          <dt>MIME</dt>
          <dd className="truncate" title={file.mime_type}>
            {file.mime_type}
          </dd>
        </dl>
        <DownloadSwitch file={file} />
        <Recipients file={file} />
        <FileButtons file={file} onAssign={onAssign} />
      </SheetContent>
    </Sheet>
  )
}

/**
 * Ends in one of three forms: the PDF viewer, an image or video, or an icon with a line of text.
 * The parent mounts it with the storage path as its key, so a new path starts with isBroken false
 * again; without that, one broken file would keep its successor from showing.
 */
function PreviewArea({ file }: { file: ContentFile }) {
  const link = useContentSignedUrl(file.storage_path)
  const [isBroken, setIsBroken] = useState(false)
  const item: LibraryItem = { type: 'file', ...file }
  // Other file types, and a file that failed to draw, fall through to the icon even when the link
  // is there.
  const isShown = ['image', 'video', 'pdf'].includes(file.file_type) && !isBroken

  // The viewer takes the file and not the link. The link is still waited for, so a file that can't
  // be found gets the message below in place of an empty viewer.
  if (link.data && isShown && file.file_type === 'pdf') {
    return (
      <div className="flex h-100 shrink-0 flex-col overflow-hidden rounded-card border border-border">
        <PdfPreview file={file} />
      </div>
    )
  }
  // An image takes both parts. A video takes the handler alone, because its address sits on the
  // inner source element; a failed source reports the error on itself and the event doesn't
  // bubble, so the handler is set on both elements.
  const source = { src: link.data, onError: () => setIsBroken(true) }
  // Used only while there is no link. Once there is one and the file still can't be drawn, the
  // text is "Preview not available".
  const missing = link.isError ? 'Preview unavailable: the file could not be found' : 'Loading preview...'
  return (
    <div className="flex min-h-50 shrink-0 flex-col items-center justify-center gap-3 overflow-hidden rounded-card bg-muted/60 p-2 text-muted-foreground text-sm">
      {link.data && isShown ? (
        file.file_type === 'image' ? (
          <img {...source} alt={file.name} className="max-h-100 max-w-full object-contain" />
        ) : (
          // biome-ignore lint/a11y/useMediaCaption: coaches film these themselves
          <video controls playsInline onError={source.onError} className="max-h-100 max-w-full">
            <source src={link.data} type={file.mime_type} onError={source.onError} />
          </video>
        )
      ) : (
        <>
          <ContentIcon item={item} className="size-12" />
          <p className="text-center">{link.data ? 'Preview not available' : missing}</p>
        </>
      )}
    </div>
  )
}

/**
 * Only an explicit false counts as off, so a record with no value shows as allowed. The switch has
 * no state of its own: it shows what the record says, moves when a changed record arrives, and is
 * disabled during the update so that a second flip can't overtake the first.
 */
function DownloadSwitch({ file }: { file: ContentFile }) {
  // Ties the label to the switch with an id that stays unique however many are on the page.
  const id = useId()
  const update = useUpdateContentFile()
  return (
    <div className="flex min-h-9 items-center justify-between gap-3">
      <Label htmlFor={id}>Allow download</Label>
      <Switch
        id={id}
        checked={file.allow_download !== false}
        disabled={update.isPending}
        onCheckedChange={(allow_download) => update.mutate({ id: file.id, allow_download })}
      />
    </div>
  )
}

/**
 * Loading, failure and list are told apart by the data: once the query is no longer pending,
 * missing recipients mean it failed. If a later refetch fails, the earlier list stays on screen.
 */
function Recipients({ file }: { file: ContentFile }) {
  const { data: recipients, error, isPending, isFetching, refetch } = useContentRecipients(file.id)
  const { permissions } = useOrg()
  // One mutation serves the whole list, so while one removal runs the remove buttons of all rows
  // are disabled.
  const change = useContentAssignmentsMutation()
  if (isPending) return <Skeleton className="h-10 w-full shrink-0" />
  if (!recipients) {
    return <LoadFailed inline what="Who has this file" error={error} onRetry={refetch} busy={isFetching} />
  }
  // Only a client given the file directly gets a remove button, since it works by deleting that
  // assignment. Someone who has it through a folder named "Week 1" is listed with "in Week 1" and
  // no button. The count in the heading is the number of rows received, which under the
  // restriction may be fewer than all who have the file.
  return (
    <section className="flex flex-col gap-1">
      <h3 className="font-semibold text-heading">
        {recipients.length > 0 ? `Shared with ${pluralize(recipients.length, 'client')}` : 'Not shared yet'}
      </h3>
      {permissions.restrict_to_assigned_clients && (
        <p className="text-muted-foreground text-xs">Only your own clients are listed. Others may have it, too.</p>
      )}
      <ul>
        {recipients.map(({ client_id, full_name, direct, via_folder, assignment_id }) => (
          <li key={client_id} className="group/recipient flex min-h-9 items-center gap-2 py-1 text-sm touch:min-h-11">
            <span className="wrap-anywhere min-w-0 flex-1">
              {full_name}
              {!direct && <span className="block text-muted-foreground text-xs">in {via_folder}</span>}
            </span>
            {direct && assignment_id && (
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={`Remove from ${full_name}`}
                disabled={change.isPending}
                className="text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover/recipient:opacity-100 touch:opacity-100"
                onClick={() => change.mutate({ removes: [assignment_id] })}
              >
                <X />
              </Button>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

function FileButtons({ file, onAssign }: Pick<ContentFilePreviewProps, 'onAssign'> & { file: ContentFile }) {
  // Used only to decide whether Download is enabled: it stays off while the link loads or if none
  // can be made. The click itself passes the file record, not this link.
  const link = useContentSignedUrl(file.storage_path)
  // `pick` starts a replacement for the given file, and `picker` is the hook's own element, which
  // has to be rendered along with the buttons.
  const { pick, picker, isReplacing } = useFileReplacement()
  return (
    // In reach however many clients have the file.
    <div
      data-pinned
      className="sticky -bottom-6 -mb-6 flex flex-wrap gap-2 bg-card py-3 pb-6 max-md:-bottom-5 max-md:-mb-5 max-md:pb-5"
    >
      <Button variant="outline" disabled={!link.data} onClick={() => downloadStoredFile(file)}>
        <Download />
        Download
      </Button>
      <Button variant="outline" onClick={() => onAssign(file)}>
        <UserPlus />
        Assign
      </Button>
      <Button variant="outline" busy={isReplacing} onClick={() => pick(file)}>
        <RefreshCw />
        Replace file
      </Button>
      {picker}
    </div>
  )
}
