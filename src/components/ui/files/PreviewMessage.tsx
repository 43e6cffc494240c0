/*
 * Fills the place of a preview with a centred message and a button that downloads the file
 * instead. `PreviewFailed` is that message with a fixed text.
 */
import { Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { downloadStoredFile } from '@/hooks/media/useStoredFile'
import type { PreviewFile } from '@/lib/media/previewKinds'
import { Button } from '../Button'

export const PreviewFailed = ({ file }: { file: PreviewFile }) => (
  <PreviewMessage file={file}>The preview could not be loaded.</PreviewMessage>
)

/** Says why there is nothing to see, and offers the file itself. */
export function PreviewMessage({ file, icon, children }: { file: PreviewFile; icon?: ReactNode; children: ReactNode }) {
  return (
    <Centred>
      {icon}
      <p className="text-muted-foreground text-sm">{children}</p>
      <Button variant="outline" onClick={() => downloadStoredFile(file)}>
        <Download />
        Download
      </Button>
    </Centred>
  )
}

/**
 * Takes the height left in a flex column; `FilePreviewPane` also puts its spinner and its media
 * elements in it.
 */
export const Centred = ({ children }: { children: ReactNode }) => (
  <div className="flex min-h-0 flex-1 flex-col items-center justify-center gap-3 bg-muted/50 p-4">{children}</div>
)
