import { type ReactNode, useId } from 'react'
import { Card } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'

/** Shows what stands on a card only for the pointer or keyboard that is there; fingers always see it. */
export const ON_CARD_HOVER_CLASS =
  'opacity-0 transition-opacity focus-within:opacity-100 focus-visible:opacity-100 group-hover:opacity-100 data-[state=open]:opacity-100 touch:opacity-100'

/** Cards side by side, as many as have room. `columns` are grid classes. */
export const CardGrid = ({ columns, children }: { columns: string; children: ReactNode }) => (
  <ul className={cn('grid gap-3', columns)}>{children}</ul>
)

interface ItemCardProps {
  title: ReactNode
  /** At the top right. */
  actions: ReactNode
  /** Below the title. */
  children?: ReactNode
  /** At the foot of the card. */
  footer?: ReactNode
}

export function ItemCard({ title, actions, children, footer }: ItemCardProps) {
  const titleId = useId()
  return (
    <Card role="group" aria-labelledby={titleId} className="group h-full">
      <div className="flex h-full flex-col gap-2 p-4">
        <div className="flex items-start gap-2">
          <div
            id={titleId}
            className="wrap-anywhere min-w-0 flex-1 font-semibold text-heading leading-5 phone:text-roomy"
          >
            {title}
          </div>
          <div className="-mt-1 -mr-1.5 flex shrink-0 items-center touch:has-[button]:-my-3">{actions}</div>
        </div>
        {children}
        {footer && <div className="mt-auto flex flex-wrap items-center gap-1.5 pt-1">{footer}</div>}
      </div>
    </Card>
  )
}
