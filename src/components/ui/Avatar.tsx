/*
 * Draws a round avatar from a picture or from initials. The colour is worked out from the name, so
 * a person looks the same wherever the same name is passed, with nothing stored.
 */
import { type ComponentProps, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { hashString } from '@/lib/base/names'
import { isStorageUrl } from '@/lib/media/files'

/** Colours of people without a picture. The order decides who gets which: don't change it. */
export const AVATAR_COLOR_CLASSES = [
  'bg-indigo-100 text-indigo-700 dark:bg-indigo-500/15 dark:text-indigo-300',
  'bg-pink-100 text-pink-700 dark:bg-pink-500/15 dark:text-pink-300',
  'bg-sky-100 text-sky-700 dark:bg-sky-500/15 dark:text-sky-300',
  'bg-emerald-100 text-emerald-700 dark:bg-emerald-500/15 dark:text-emerald-300',
  'bg-amber-100 text-amber-700 dark:bg-amber-500/15 dark:text-amber-300',
  'bg-teal-100 text-teal-700 dark:bg-teal-500/15 dark:text-teal-300',
]

const SIZES = {
  sm: 'size-7 text-micro',
  md: 'size-8 text-xs',
  lg: 'size-10 text-sm',
  xl: 'size-14 text-base',
}

export interface AvatarProps extends ComponentProps<'span'> {
  /**
   * Shown without a picture, and also the picture's alternative text and the source of the colour
   * when the name is empty.
   */
  initials: string
  name?: string | null
  src?: string | null
  size?: keyof typeof SIZES
}

/** A person: the picture when there is one that loads, else the initials on a colour of their own. */
export function Avatar({ initials, name, src, size = 'md', className, ...props }: AvatarProps) {
  // Remembers the address that failed, not a mere flag, so a new src gets its own try without a
  // reset.
  const [brokenSrc, setBrokenSrc] = useState<string | null>(null)
  // A storage address counts as no picture, so the initials appear and no request is made for it.
  const hasPicture = Boolean(src) && src !== brokenSrc && !isStorageUrl(src)
  // The remainder picks one of the six entries: a hash of 20 gives index 2, the sky colours.
  const color = AVATAR_COLOR_CLASSES[hashString(name || initials) % AVATAR_COLOR_CLASSES.length]
  return (
    <span
      className={cn(
        'inline-flex shrink-0 select-none items-center justify-center overflow-hidden rounded-full font-semibold',
        SIZES[size],
        !hasPicture && color,
        className,
      )}
      {...props}
    >
      {hasPicture ? (
        <img
          src={src!}
          alt={name || initials}
          loading="lazy"
          decoding="async"
          className="size-full object-cover"
          onError={() => setBrokenSrc(src!)}
        />
      ) : (
        initials
      )}
    </span>
  )
}
