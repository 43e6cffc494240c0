import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { Card } from './Card'

/** The card that holds the content of a page. */
export function PageContainer({ className, ...props }: ComponentProps<'div'>) {
  return <Card className={cn('p-4 md:p-6', className)} {...props} />
}
