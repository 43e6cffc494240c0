/*
 * Edits a link held by the parent and derives its picture from the current text on each render.
 * Text from which `youtubeThumbnailUrl` gets no picture address shows just the input.
 */
import { useState } from 'react'
import { Input } from '@/components/ui/Input'
import { youtubeThumbnailUrl } from '@/lib/exercises/videoLinks'

/** A link to a video, with its picture as soon as it is recognised. */
export function YoutubeField({
  value,
  onChange,
  placeholder,
}: {
  value: string
  onChange: (link: string) => void
  placeholder: string
}) {
  // Holds the address that failed to load instead of a flag, so a different link gets its picture
  // tried without any reset. The "detected" text stays even when the picture is broken.
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
  const thumbnail = youtubeThumbnailUrl(value, 'hqdefault')
  return (
    <div className="flex flex-col gap-2">
      <Input
        type="url"
        aria-label="YouTube link"
        placeholder={placeholder}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      {thumbnail && (
        <div className="flex items-center gap-2 text-dense text-success">
          {thumbnail !== brokenUrl && (
            <img
              src={thumbnail}
              alt=""
              className="h-12 w-16 rounded-control object-cover"
              onError={() => setBrokenUrl(thumbnail)}
            />
          )}
          YouTube detected
        </div>
      )}
    </div>
  )
}
