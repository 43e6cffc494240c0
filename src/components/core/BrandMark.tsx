import { cn } from '@/lib/base/classes'

/** The product's mark: a K whose arm points up. It takes the organisation's colour. */
export function BrandMark({ className }: { className?: string }) {
  return (
    <svg viewBox="0 0 64 64" aria-hidden="true" className={cn('size-7 shrink-0', className)}>
      <rect width="64" height="64" rx="17" className="fill-primary" />
      <path
        d="M22 17v30m0-8 21-21M32.5 28.5 44 47"
        fill="none"
        stroke="white"
        strokeWidth="7"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  )
}
