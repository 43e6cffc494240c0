/*
 * Holds the state that the desk and phone layouts share: one document browser, the preview
 * position, the new folder dialog and a hidden file input. The layouts only report what was asked
 * for through callbacks, and this component carries it out. The given library material is listed
 * separately below.
 */
import { Suspense, useRef, useState } from 'react'
import { FilePreviewNavigator } from '@/components/ui/files/FilePreviewNavigator'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Separator } from '@/components/ui/Separator'
import { useClientDocumentBrowser } from '@/hooks/client/useClientDocumentBrowser'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { ClientMaterialList } from './ClientMaterialList'
import { DeskFiles } from './DeskFiles'
import { NewFolderDialog } from './NewFolderDialog'
import { PhoneFiles } from './PhoneFiles'

/** The files stored for one client, in folders, and below them what the client was given from the library. */
export function ClientFilesBrowser({ clientId, orgId }: { clientId: string; orgId: string }) {
  const isPhone = usePhoneLayout()
  const browser = useClientDocumentBrowser(clientId, orgId)
  // A position in browser.files, or null while no file has been picked. It comes from indexOf,
  // which compares by identity, so a layout must hand back the very object from that list and not
  // a copy.
  const [previewAt, setPreviewAt] = useState<number | null>(null)
  const newFolder = useDialog()
  // The input stays hidden, and a layout's upload button opens the file chooser by clicking it
  // through this ref.
  const picker = useRef<HTMLInputElement>(null)
  const Files = isPhone ? PhoneFiles : DeskFiles

  return (
    <div className="flex flex-col gap-3">
      <Files
        browser={browser}
        onOpenFile={(file) => setPreviewAt(browser.files.indexOf(file))}
        onNewFolder={() => newFolder.show()}
        onUpload={() => picker.current?.click()}
      />
      {browser.isFailed && <LoadFailed inline what="The files" onRetry={browser.reload} />}
      <Separator />
      <ClientMaterialList clientId={clientId} />

      <input
        ref={picker}
        type="file"
        multiple
        hidden
        aria-label="Files to upload"
        onChange={(event) => {
          // The FileList is copied into an array before the value is cleared, since clearing
          // empties the input's selection. A null list becomes an empty array.
          browser.upload([...(event.target.files ?? [])])
          // The same file can be chosen again.
          event.target.value = ''
        }}
      />
      <NewFolderDialog {...newFolder.props} onCreate={browser.createFolder} />
      <Suspense>
        <FilePreviewNavigator files={browser.files} index={previewAt} onIndexChange={setPreviewAt} />
      </Suspense>
    </div>
  )
}
