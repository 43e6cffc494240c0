/*
 * Provides the card, field row, empty state and thumbnail that phone sheets are filled with. They
 * take their content as props and leave actions to the caller; only the thumbnail has state, the
 * address of a picture that failed to load.
 */
import { ImageIcon, X } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { cn } from '@/lib/base/classes'

/** Text fields inside phone sheets. */
export const SHEET_INPUT_CLASS =
  'h-10 w-full rounded-control border border-input bg-card px-3 text-base outline-none transition-[border-color,box-shadow] placeholder:text-muted-foreground focus-visible:border-field-focus focus-visible:ring-3 focus-visible:ring-field-halo'

export function SheetCard({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('rounded-card border border-border bg-card', className)} {...props} />
}

/** The empty state of a sheet; the children are its buttons. */
export function SheetSection({
  icon,
  title,
  text,
  children,
}: {
  icon: ReactNode
  title: ReactNode
  text?: ReactNode
  /**
   * Without buttons their box is left out as well, so no margin remains below the text.
   */
  children?: ReactNode
}) {
  return (
    <SheetCard className="flex flex-col items-center px-4 py-6 text-center">
      <span className="mb-3 flex size-11 items-center justify-center rounded-full bg-muted text-muted-foreground [&_svg]:size-5">
        {icon}
      </span>
      <p className="font-semibold text-roomy">{title}</p>
      {text && <p className="mt-1 max-w-72 text-balance text-muted-foreground text-sm">{text}</p>}
      {children && <div className="mt-4 flex flex-wrap justify-center gap-2">{children}</div>}
    </SheetCard>
  )
}

export interface SheetFieldRowProps {
  label: ReactNode
  hint?: ReactNode
  /** The controls, at the right. */
  children?: ReactNode
  className?: string
  /**
   * Its presence is what brings the remove button.
   */
  onRemove?: () => void
  /**
   * The button shows only a cross, so this is its name for screen readers. With several rows, a
   * label that names the field tells them apart.
   */
  removeLabel?: string
}

export function SheetFieldRow({
  label,
  hint,
  children,
  className,
  onRemove,
  removeLabel = 'Remove',
}: SheetFieldRowProps) {
  return (
    <div className={cn('flex min-h-12 items-center gap-3 py-1', className)}>
      <div className="min-w-0 flex-1">
        <div className="text-roomy leading-5">{label}</div>
        {hint && <div className="text-muted-foreground text-xs">{hint}</div>}
      </div>
      <div className="flex shrink-0 items-center gap-2">{children}</div>
      {onRemove && (
        <button
          type="button"
          aria-label={removeLabel}
          onClick={onRemove}
          className="-mr-2 flex size-11 shrink-0 items-center justify-center text-muted-foreground"
        >
          <X className="size-4.5" />
        </button>
      )}
    </div>
  )
}

/** A small picture, or a sign for one when there is none to show. */
export function SheetThumbnail({
  src,
  alt,
  fallback = <ImageIcon aria-hidden="true" className="size-4" />,
  className,
}: {
  /**
   * Null, undefined and an empty string all lead straight to the fallback.
   */
  src?: string | null
  /**
   * Reaches the picture only; the default fallback is hidden from screen readers, so nothing is
   * announced in its place.
   */
  alt: string
  fallback?: ReactNode
  className?: string
}) {
  // Keeps the failed address, not a flag, so a new `src` is tried without any reset. If "a.png"
  // fails, the fallback shows; when `src` becomes "b.png" the two differ and the picture loads.
  // Only the last failure is remembered: once "b.png" has failed too, "a.png" would be tried
  // again.
  const [brokenSrc, setBrokenSrc] = useState<string | null>(null)
  return (
    <span
      className={cn(
        'flex h-9 w-12 shrink-0 items-center justify-center overflow-hidden rounded-[6px] bg-muted text-muted-foreground',
        className,
      )}
    >
      {src && src !== brokenSrc ? (
        <img
          src={src}
          alt={alt}
          loading="lazy"
          decoding="async"
          className="size-full object-cover"
          onError={() => setBrokenSrc(src)}
        />
      ) : (
        fallback
      )}
    </span>
  )
}
