/*
 * Lists the files shared in a group and lets a coach add and delete them. An upload starts at a
 * visible button that opens a hidden file input; the chosen file then goes to the upload mutation.
 * Members get the same list without these controls. Deleting is a plain button on wide screens and
 * an entry in a menu on phones, and both call the same mutation with the id of the resource.
 */
import { FileText, FolderOpen, Trash2, Upload } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDeleteGroupResource, useGroupResources, useUploadGroupResource } from '@/hooks/groups/useGroupFiles'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { GroupResource } from '@/lib/groups/records'

/** "PDF • 2 KB" */
const detailsOf = ({ file_type, file_size }: GroupResource) =>
  `${file_type} • ${file_size ? `${Math.round(file_size / 1024)} KB` : ''}`.trimEnd()

interface ResourcesDialogProps extends DialogProps {
  groupId: string
  /**
   * Decides whether the upload button and the delete controls are drawn.
   */
  isCoach: boolean
}

/** The files that a group's coach shares with its members. */
export function ResourcesDialog({ groupId, isCoach, ...dialog }: ResourcesDialogProps) {
  const isPhone = usePhoneLayout()
  // `resources` is checked for being there, apart from the error: the failure notice shows only
  // when there is no list at all, and a list already loaded stays in view.
  const { data: resources, error, isPending, isFetching, refetch } = useGroupResources(groupId)
  // Its isPending keeps the upload button busy until the request has ended.
  const upload = useUploadGroupResource(groupId)
  const remove = useDeleteGroupResource(groupId)
  // Points at the hidden input, so that the styled button can pass its click on and open the
  // browser's file picker.
  const picker = useRef<HTMLInputElement>(null)

  function handleFile(file: File | undefined) {
    // There is no file when the selection was emptied, and then neither an upload nor a message
    // should start.
    if (!file) return
    // Not awaited, so the message below appears right away. It reports that the upload has begun,
    // not that it has finished.
    upload.mutate(file)
    toast.success('Uploading resource...')
  }

  return (
    <Dialog {...dialog}>
      <DialogContent hideClose aria-describedby={undefined} className={cn(BARRED_DIALOG_CLASS, 'max-w-md')}>
        <DialogBar icon={<FolderOpen />} title="Resources" />
        <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto p-5 phone:p-4">
          {isCoach && (
            <Button className="shrink-0" busy={upload.isPending} onClick={() => picker.current?.click()}>
              <Upload />
              Upload Resource
            </Button>
          )}
          <input
            ref={picker}
            type="file"
            hidden
            aria-label="File to share"
            onChange={(event) => {
              // Has to be read before the next line, because clearing the value of a file input
              // empties its file list as well.
              const file = event.target.files?.[0]
              // Without this, picking the same file a second time would leave the value unchanged
              // and the browser would fire no change event, so a failed upload could not be
              // repeated with that file.
              event.target.value = ''
              handleFile(file)
            }}
          />
          {isPending && <Skeleton className="h-24 w-full" />}
          {!isPending && !resources && (
            <LoadFailed what="The resources" error={error} onRetry={refetch} busy={isFetching} />
          )}
          {resources?.length === 0 && (
            <p className="py-8 text-center text-muted-foreground text-sm">No resources shared yet</p>
          )}
          <ul className="flex flex-col gap-1">
            {resources?.map((resource) => (
              <li key={resource.id} className="flex min-h-12 items-center gap-3 rounded-control px-2 py-1">
                <FileText className="size-5 shrink-0 text-muted-foreground" aria-hidden />
                <div className="min-w-0 flex-1">
                  <p className="wrap-anywhere font-medium text-sm">{resource.name}</p>
                  <p className="text-muted-foreground text-xs">{detailsOf(resource)}</p>
                </div>
                {isCoach &&
                  (isPhone ? (
                    <ItemActionsMenu
                      itemName={resource.name}
                      actions={[
                        {
                          label: 'Delete resource',
                          sublabel: 'Members no longer see it',
                          icon: <Trash2 />,
                          destructive: true,
                          // The same call as the button for wide screens below, so a change to how
                          // deleting works belongs in both places.
                          onClick: () => remove.mutate(resource.id),
                        },
                      ]}
                    />
                  ) : (
                    <Button
                      variant="ghost"
                      size="icon-sm"
                      aria-label={`Delete ${resource.name}`}
                      className="text-muted-foreground"
                      onClick={() => remove.mutate(resource.id)}
                    >
                      <Trash2 />
                    </Button>
                  ))}
              </li>
            ))}
          </ul>
        </div>
      </DialogContent>
    </Dialog>
  )
}
