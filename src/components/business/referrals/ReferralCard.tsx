import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { usePhoneLayout } from '@/hooks/layout'

interface ReferralCardProps {
  title: string
  description: string
  /** What the card adds: "New Offer", and "New offer" on a phone. */
  add: { label: string; phoneLabel: string; testId: string; disabled?: boolean; onClick: () => void }
  /** In place of the list when there is nothing. */
  empty: string
  isEmpty: boolean
  children: ReactNode
}

/** One of the three lists of the referral page, with the button that adds to it. */
export function ReferralCard({ title, description, add, empty, isEmpty, children }: ReferralCardProps) {
  const isPhone = usePhoneLayout()
  const content = isEmpty ? <p className="py-4 text-center text-dense text-muted-foreground">{empty}</p> : children
  return (
    <Card>
      <CardHeader className="flex-row items-start justify-between gap-3">
        <div>
          <CardTitle>{title}</CardTitle>
          <CardDescription>{description}</CardDescription>
        </div>
        {!isPhone && (
          <Button size="sm" disabled={add.disabled} onClick={add.onClick}>
            <Plus />
            {add.label}
          </Button>
        )}
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        {content}
        {isPhone && (
          <Button variant="outline" data-testid={add.testId} disabled={add.disabled} onClick={add.onClick}>
            <Plus />
            {add.phoneLabel}
          </Button>
        )}
      </CardContent>
    </Card>
  )
}

export const CodeChip = ({ code }: { code: string | undefined }) =>
  code ? <code className="wrap-anywhere rounded-[4px] bg-muted px-1.5 py-0.5 font-mono text-xs">{code}</code> : '-'
