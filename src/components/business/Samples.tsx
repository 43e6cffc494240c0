import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'

/** A name in a list, marked when its record is a sample. */
export const SampleMark = ({ when, children }: { when: boolean; children: ReactNode }) =>
  when ? (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
      <span className="min-w-0">{children}</span>
      <Badge variant="outline">Sample</Badge>
    </span>
  ) : (
    children
  )

/** Beside or above figures that are made of samples. */
export const SampleFigures = ({ when = true }: { when?: boolean }) =>
  when && (
    <Badge variant="outline" className="self-start">
      Sample figures
    </Badge>
  )
