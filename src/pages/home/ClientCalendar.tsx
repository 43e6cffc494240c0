/*
 * Renders a fixed, centred card whose one action is a router link to `/clients`; it loads no data
 * and keeps no state.
 */
import { CalendarDays } from 'lucide-react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'

/** Each client's calendar stands on the client's own page: this one leads there. */
export default function ClientCalendar() {
  // `asChild` follows the Radix convention: the link itself takes the button's looks, which avoids
  // an anchor nested in a button element.
  return (
    <div className="grid min-h-[60vh] place-items-center">
      <Card className="flex w-full max-w-md flex-col items-center gap-2 px-6 py-10 text-center">
        <span className="mb-1 grid size-12 place-items-center rounded-panel bg-primary/8 text-primary">
          <CalendarDays className="size-5.5" aria-hidden />
        </span>
        <h1 className="font-semibold text-roomy">Client Calendar</h1>
        <p className="text-muted-foreground text-sm">Schedule workouts and view client training calendars</p>
        <Button asChild className="mt-3">
          <Link to="/clients">View Clients</Link>
        </Button>
      </Card>
    </div>
  )
}
