/*
 * Draws a coloured box with an icon, a title and optional details, in a success or a destructive
 * tone.
 */
import { CircleAlert, CircleCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface AlertBoxProps {
  tone: 'success' | 'destructive'
  title: ReactNode
  children?: ReactNode
  className?: string
}

/** How something on the page ended. It stays, where a toast would go. */
export function AlertBox({ tone, title, children, className }: AlertBoxProps) {
  // The tone also picks the role: screen readers announce a "status" politely, when they are idle,
  // while an "alert" interrupts. The icon is hidden from them, so the title has to carry the
  // meaning.
  const isSuccess = tone === 'success'
  const Icon = isSuccess ? CircleCheck : CircleAlert
  return (
    <div
      role={isSuccess ? 'status' : 'alert'}
      className={cn(
        'flex gap-2 rounded-control px-3 py-2 text-dense',
        isSuccess ? 'bg-success/11' : 'bg-destructive/11',
        className,
      )}
    >
      <Icon aria-hidden className={cn('mt-0.5 size-4 shrink-0', isSuccess ? 'text-success' : 'text-destructive')} />
      <div className="wrap-anywhere min-w-0">
        <p className={cn('font-medium', isSuccess ? 'text-success' : 'text-destructive')}>{title}</p>
        {children}
      </div>
    </div>
  )
}
