/*
 * Draws a fixed sample of a subscription: its name, price, state, next payment and card, with
 * buttons for pausing, cancelling, refunding and reminding. Nothing is fetched or changed: the
 * figures come from one constant, and each button or reminder ends in an info toast made by the
 * same helper. The client id is accepted but not read, so every client shows the same plan.
 */
import { ChevronDown } from 'lucide-react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { toast } from '@/hooks/toast'

/** Shown until coaches can bill their clients from here. */
const SAMPLE_BILLING_PLAN = {
  name: 'Monthly Subscription',
  amount: '$249.00',
  status: 'active' as const,
  nextPayment: 'Aug 1, 2026',
  method: '•••• 4242',
}

/**
 * The Record type asks for a tone for each of the four states, so a state added to the union does
 * not compile until it has one.
 */
const STATUS_TONES: Record<'active' | 'paused' | 'overdue' | 'cancelled', BadgeVariant> = {
  active: 'success',
  paused: 'warning',
  overdue: 'danger',
  cancelled: 'neutral',
}

/**
 * Each text serves as React key, as label and as title of the toast, so the texts must differ from
 * one another.
 */
const REMINDERS = ['Payment reminder', 'Overdue notice', 'Renewal reminder', 'Custom reminder']

const COMING_SOON = 'This feature is coming soon.'

/**
 * Returns a handler instead of showing the toast, so it can be called while rendering:
 * comingSoon('Pause subscription') only builds the function that a later click runs.
 */
const comingSoon =
  (title: string, description = COMING_SOON) =>
  () =>
    void toast.info(title, { description })

/** A sample of the coach's billing of a client. */
export function ClientPaymentPanel(_: { clientId: string }) {
  const { name, amount, status, nextPayment, method } = SAMPLE_BILLING_PLAN
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <p className="min-w-0 flex-1 basis-40 font-medium text-sm">{name}</p>
        <Badge variant={STATUS_TONES[status]} className="capitalize">
          {status}
        </Badge>
        <Badge>Online</Badge>
        <Badge variant="outline">Sample</Badge>
        <p className="basis-full text-muted-foreground text-sm">{amount}/month</p>
      </div>
      <dl className="grid grid-cols-[1fr_auto] gap-y-1 text-dense">
        <dt className="text-muted-foreground">Next payment</dt>
        <dd>{nextPayment}</dd>
        <dt className="text-muted-foreground">Payment method</dt>
        <dd>{method}</dd>
      </dl>
      <div className="flex flex-wrap gap-2">
        <Button variant="outline" size="sm" onClick={comingSoon('Pause subscription')}>
          Pause
        </Button>
        <Button variant="outline" size="sm" onClick={comingSoon('Cancel subscription')}>
          Cancel
        </Button>
        <Button variant="outline" size="sm" onClick={comingSoon('Process refund')}>
          Refund
        </Button>
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <Button variant="outline" size="sm">
              Reminders
              <ChevronDown />
            </Button>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="start">
            {REMINDERS.map((reminder) => (
              <DropdownMenuItem key={reminder} onSelect={comingSoon(reminder, `Nothing was sent. ${COMING_SOON}`)}>
                {reminder}
              </DropdownMenuItem>
            ))}
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
    </div>
  )
}
