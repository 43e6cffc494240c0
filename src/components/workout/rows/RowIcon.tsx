import type { LucideIcon, LucideProps } from 'lucide-react'
import { memo } from 'react'

/** An icon that is rendered once: a row has a dozen, and is rendered again with every key typed in it. */
export const RowIcon = memo(function RowIcon({ icon: Icon, ...props }: LucideProps & { icon: LucideIcon }) {
  return <Icon aria-hidden {...props} />
})
