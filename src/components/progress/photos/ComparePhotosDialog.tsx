/*
 * Holds the compare settings and opens the comparison once two things are there: the marks of the
 * client and the separately loaded code of the view. One loading dialog stands in for both waits,
 * so the user sees no change between them.
 */
import { Suspense, useState } from 'react'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { preloadable } from '@/components/ui/preloadable'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { CompareSettings } from '@/hooks/progress/photos/useCompare'
import { useProgressPhotoContext } from '@/hooks/progress/photos/useProgressPhotoContext'
import type { DialogProps } from '@/hooks/useDialog'
import type { ProgressPhotoSet } from '@/lib/progress/photos/photoSets'

export interface ComparePhotosDialogProps extends DialogProps {
  /** Of one client, in any order. */
  photoSets: ProgressPhotoSet[]
}

const CompareView = preloadable(async () => (await import('./CompareView')).CompareView)

/** Compares a client's progress photos across dates. */
export function ComparePhotosDialog(props: ComparePhotosDialogProps) {
  // Kept out here and not in Opened, so the settings outlast whatever is reset in there. They last
  // as long as this component stays mounted.
  const [settings, setSettings] = useState<CompareSettings>({ lines: false, hideFace: false, background: 0, sizes: {} })
  return <Opened {...props} settings={settings} onSettings={setSettings} />
}

export interface CompareViewProps extends ComparePhotosDialogProps {
  settings: CompareSettings
  onSettings: (change: (last: CompareSettings) => CompareSettings) => void
}

const Opened = resetOnClose((props: CompareViewProps) => {
  // The coach's marks say which days are compared first.
  const marks = useProgressPhotoContext(props.photoSets[0]?.clientId ?? '')
  // It can be closed too, so nobody is held up by a slow load.
  const loading = <LoadingDialog title="Compare progress photos" onClose={() => props.onOpenChange(false)} />
  return marks.isLoading ? (
    loading
  ) : (
    <Suspense fallback={loading}>
      <CompareView {...props} />
    </Suspense>
  )
})
