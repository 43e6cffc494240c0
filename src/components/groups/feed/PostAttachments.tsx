/*
 * Shows the attachments of a post, choosing a form by type and by whether `webLink` accepts the
 * address. Photos and videos with a usable address are shown or played in place, and without one
 * they become a coloured tile with the file's name. A PDF becomes a row, and whatever is left a
 * link card. The icon table and the colour check are shared with the composer, whose chips look
 * the same before posting.
 */
import { FileText, Image, Link as LinkIcon, Video } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import { ATTACHMENT_PLACEHOLDER_COLORS } from '@/lib/groups/posts'
import type { PostAttachment } from '@/lib/groups/records'

/**
 * The keys are the attachment types. The composer's chips look up their icon here without a
 * fallback, so a new type needs an entry, or React would be handed undefined as a component.
 */
export const ATTACHMENT_ICONS = { photo: Image, video: Video, pdf: FileText, link: LinkIcon }

/** Only colours that we gave: a post's attachments can come from a client's app. */
export const placeholderStyle = ({ placeholderColor: color }: PostAttachment) =>
  color && ATTACHMENT_PLACEHOLDER_COLORS.includes(color) ? { backgroundColor: color } : undefined

/** What was attached to a post. Some posts tell only the names of their files. */
export function PostAttachments({ attachments }: { attachments: PostAttachment[] }) {
  // Two columns from the second attachment on: with three, the last stands alone in the left half
  // of the second row.
  return (
    <div className={cn('mt-3 grid gap-2', attachments.length > 1 && 'grid-cols-2')}>
      {attachments.map((attachment) => (
        <AttachmentBlock key={attachment.id} attachment={attachment} />
      ))}
    </div>
  )
}

function AttachmentBlock({ attachment }: { attachment: PostAttachment }) {
  const { type, filename, url, title, description } = attachment
  const Icon = ATTACHMENT_ICONS[type] ?? FileText
  // Only this checked address may go into `href` or `src`. The raw `url` appears below merely as
  // text.
  const file = webLink(url)
  if (type === 'photo' && file) {
    return (
      // It shows only the middle of a tall one.
      <a href={file} target="_blank" rel="noopener noreferrer">
        <img
          src={file}
          alt={filename ?? 'Photo'}
          loading="lazy"
          decoding="async"
          className="aspect-video w-full rounded-card bg-muted object-cover"
        />
      </a>
    )
  }
  if (type === 'video' && file) {
    return (
      // biome-ignore lint/a11y/useMediaCaption: people film these with their phones
      <video
        src={file}
        aria-label={filename}
        controls
        playsInline
        preload="metadata"
        className="aspect-video w-full rounded-card bg-black"
      />
    )
  }
  // Reached only without a usable address, since the branches above have returned otherwise. An
  // accepted placeholder colour is an inline style and so wins over `bg-muted`; a refused one
  // leaves the muted background.
  if (type === 'photo' || type === 'video') {
    return (
      <div
        className="flex aspect-video flex-col items-center justify-center gap-1 rounded-card bg-muted px-2 text-white"
        style={placeholderStyle(attachment)}
      >
        <Icon className="size-6" aria-hidden />
        {filename && <span className="max-w-full truncate text-xs">{filename}</span>}
      </div>
    )
  }
  // Without a usable address the anchor gets no `href`: the row still shows the name but leads
  // nowhere. `?? undefined` is there because `href` doesn't take null.
  if (type === 'pdf') {
    return (
      <a
        href={file ?? undefined}
        target="_blank"
        rel="noopener noreferrer"
        className="flex items-center gap-3 rounded-card border border-border p-3"
      >
        <FileText className="size-5 shrink-0 text-muted-foreground" aria-hidden />
        <div className="min-w-0">
          <p className="wrap-anywhere font-medium text-sm">{filename}</p>
          <p className="text-muted-foreground text-xs">PDF Document</p>
        </div>
      </a>
    )
  }
  // No type is tested here, so a stored type that none of the branches above knows also ends up as
  // a link card.
  return (
    <a
      href={file ?? undefined}
      target="_blank"
      rel="noopener noreferrer"
      className="block min-w-0 overflow-hidden rounded-card border border-border"
    >
      <div className="flex h-32 items-center justify-center bg-muted text-white" style={placeholderStyle(attachment)}>
        <LinkIcon className="size-6" aria-hidden />
      </div>
      <div className="p-3">
        <p className="font-medium text-sm">{title}</p>
        <p className="wrap-anywhere line-clamp-2 text-muted-foreground text-xs">{description}</p>
        {/* One that was typed here is its own description. */}
        {url !== description && <p className="truncate text-muted-foreground text-xs">{url}</p>}
      </div>
    </a>
  )
}
