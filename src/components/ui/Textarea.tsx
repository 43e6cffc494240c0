import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { FIELD_CLASS } from './Input'

export function Textarea({ className, ...props }: ComponentProps<'textarea'>) {
  return (
    <textarea
      className={cn(FIELD_CLASS, 'flex min-h-20 w-full px-3 py-2 text-sm phone:text-base', className)}
      {...props}
    />
  )
}
