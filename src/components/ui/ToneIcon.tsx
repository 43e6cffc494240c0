/*
 * Draws a small span that centres the icon given as its child. The size picks box, corner and
 * glyph from one table, and the tone picks background and text colour from two others.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { TONE_SOFT_BG_CLASSES, TONE_TEXT_CLASSES, type Tone } from './tones'

/**
 * The nested svg is sized from here, so a caller passes an icon without a size.
 */
export const TONE_ICON_SIZES = {
  xs: 'size-6 rounded-[6px] [&_svg]:size-3.5',
  sm: 'size-7 rounded-[6px] [&_svg]:size-4',
  md: 'size-9 rounded-control [&_svg]:size-4.5',
  lg: 'size-11 rounded-card [&_svg]:size-5',
}

export interface ToneIconProps extends ComponentProps<'span'> {
  tone: Tone
  size?: keyof typeof TONE_ICON_SIZES
  shape?: 'square' | 'circle'
}

/** A small tile that shows an icon in the colour of its area of coaching. */
export function ToneIcon({ tone, size = 'md', shape = 'square', className, ...props }: ToneIconProps) {
  return (
    <span
      className={cn(
        'inline-flex shrink-0 items-center justify-center',
        TONE_ICON_SIZES[size],
        TONE_SOFT_BG_CLASSES[tone],
        TONE_TEXT_CLASSES[tone],
        shape === 'circle' && 'rounded-full',
        className,
      )}
      {...props}
    />
  )
}
