/*
 * Renders a static announcement page: a header above one card that lists planned offerings, each
 * marked with a badge. The page supplies the frame and the card maps a constant list of strings to
 * rows. Neither takes props, keeps state or reacts to input.
 */
import { ShoppingBag } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { PageHeader } from '@/components/ui/PageHeader'

/**
 * Each string is both the visible text and the React key of its row, so the entries must differ
 * from one another.
 */
const LINES = [
  'One-time programs & workout plans',
  'Subscription-based coaching packages',
  'Coaching calls & consultation bookings',
  'Ebooks, courses & digital downloads',
  'Automated onboarding with groups & programs',
  'Payment processing & invoicing',
]

/** Announces what is to come; nothing here does anything yet. */
export default function ProductsPage() {
  return (
    <div className="mx-auto flex w-full max-w-[1440px] flex-col gap-4">
      <PageHeader title="Products" />
      <ComingSoonCard />
    </div>
  )
}

/**
 * A function declaration is hoisted, so the page above can use it although it is defined later.
 */
function ComingSoonCard() {
  return (
    <Card className="flex flex-col items-center px-4 py-10 text-center">
      <div className="flex size-12 items-center justify-center rounded-panel bg-primary/8 text-primary">
        <ShoppingBag className="size-5.5" />
      </div>
      <h2 className="mt-4 font-semibold text-roomy">Products & Services: Coming Soon</h2>
      <p className="mt-1 max-w-md text-balance text-muted-foreground">
        Create and sell digital products, coaching packages, and subscription plans directly to your clients.
      </p>
      <ul className="mt-6 flex flex-col gap-2.5 text-left">
        {LINES.map((line) => (
          <li key={line} className="flex items-center gap-2.5">
            <Badge variant="outline">Soon</Badge>
            {line}
          </li>
        ))}
      </ul>
    </Card>
  )
}
