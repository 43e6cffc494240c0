import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { FoldSection } from '@/components/ui/FoldSection'
import { pluralize } from '@/lib/base/text'

interface ChangesFoldProps {
  label: string
  /** What is in force; while folded. Nothing until that is known. */
  summary: string | undefined
  /** The changes made inside, in words. */
  changes: string[]
  children: ReactNode
}

/** One folded section of the phase editor: it tells what is in force, or what changes. */
export function ChangesFold({ label, summary, changes, children }: ChangesFoldProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <FoldSection
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      label={label}
      summary={changes.length > 0 ? changes.join(' · ') : summary}
      badge={changes.length > 0 && <Badge variant="info">{pluralize(changes.length, 'change')}</Badge>}
    >
      {children}
    </FoldSection>
  )
}
