/*
 * Takes one video file for a form, or shows the one already taken. The parent owns the file: it
 * comes in as `file` and leaves through `onChange`, while this component keeps only the still
 * picture made from it. A chosen file passes a type check, then an awaited duration check, and
 * goes up to the parent before its picture is made, so the card can appear first with an icon.
 */
import { Video, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { FileDrop } from '@/components/ui/files/FileDrop'
import { captureVideoThumbnail, isVideoWithinDurationLimit } from '@/hooks/exercises/videoFile'
import { toast } from '@/hooks/toast'
import { formatNumber } from '@/lib/base/formats'

/** A clip of up to a minute, dropped or chosen. */
export function VideoFileField({ file, onChange }: { file: File | null; onChange: (file: File | null) => void }) {
  // The file is stored beside its picture so that rendering can compare it with the current `file`
  // by identity; a URL alone couldn't tell which clip it belongs to.
  const [thumbnail, setThumbnail] = useState<{ file: File; url: string }>()

  // The cheap type check comes first, so the duration of something that is no video is never asked
  // for. Both refusals return before `onChange`, which leaves the parent's value as it was.
  async function take(chosen: File) {
    if (!chosen.type.startsWith('video/')) {
      return toast.error('Invalid file', { description: 'Please upload a video file (MP4 or MOV)' })
    }
    if (!(await isVideoWithinDurationLimit(chosen))) {
      return toast.error('Video too long', { description: 'Maximum video length is 60 seconds' })
    }
    onChange(chosen)
    setThumbnail({ file: chosen, url: await captureVideoThumbnail(chosen) })
  }

  if (file) {
    // The picture of a clip that was taken away meanwhile may still arrive.
    const picture = thumbnail?.file === file && thumbnail.url
    // Size is divided twice by 1024, so 3,145,728 bytes come to 3 before formatting. Removing
    // passes null up, and the drop area returns once the parent hands that null back as `file`.
    return (
      <div className="flex items-center gap-3 rounded-card border border-border p-2">
        <span className="flex h-12 w-16 shrink-0 items-center justify-center overflow-hidden rounded-control bg-muted text-muted-foreground">
          {picture ? <img src={picture} alt="" className="size-full object-cover" /> : <Video className="size-5" />}
        </span>
        <span className="min-w-0 flex-1 text-dense">
          <span className="block truncate font-medium">{file.name}</span>
          <span className="text-muted-foreground text-xs">{formatNumber(file.size / 1024 / 1024, 2)} MB</span>
        </span>
        <Button variant="ghost" size="icon-sm" aria-label="Remove video" onClick={() => onChange(null)}>
          <X />
        </Button>
      </div>
    )
  }
  return (
    <>
      <FileDrop
        label="Video file"
        accept="video/mp4,video/quicktime,video/mov"
        onFiles={([chosen]) => void take(chosen!)}
        className="border py-5"
      >
        <span className="text-dense">Drag & drop or click to browse</span>
        <span className="text-muted-foreground text-xs">MP4, MOV (max 60 sec)</span>
      </FileDrop>
      <p className="flex items-center gap-3 text-muted-foreground text-xs before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
        or YouTube
      </p>
    </>
  )
}
