import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import { resolveGroupCover } from '@/lib/groups/covers'
import type { Group } from '@/lib/groups/records'

interface GroupCoverProps extends ComponentProps<'span'> {
  group: Partial<Pick<Group, 'id' | 'name' | 'cover_image_url'>>
}

/** A surface painted with a group's picture or gradient; the children stand on it. */
export function GroupCover({ group, className, children, style, ...props }: GroupCoverProps) {
  const cover = resolveGroupCover(group)
  const src = cover.isImage ? webLink(cover.value) : null
  return (
    <span
      className={cn('relative block overflow-hidden bg-muted', className)}
      style={{ ...style, ...(!cover.isImage && { backgroundImage: cover.value }) }}
      {...props}
    >
      {src && (
        <img
          key={src}
          src={src}
          alt=""
          decoding="async"
          // A picture that is gone from the web leaves a plain surface.
          onError={({ currentTarget }) => {
            currentTarget.hidden = true
          }}
          className="absolute inset-0 size-full object-cover"
        />
      )}
      {children}
    </span>
  )
}
