/*
 * Renders a static announcement page: a badge, a heading, a short pitch and a grid of feature
 * cards. The cards come from one constant list that is mapped to markup on each render. The page
 * takes no props, keeps no state and attaches no handlers, so adding or rewording a card means
 * changing the list and nothing else.
 */
import { Bell, Flag, LayoutTemplate, type LucideIcon, Tag, Trophy, Zap } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'

/**
 * Icon is capitalised because the page renders it as a component; JSX would treat a lowercase name
 * as an HTML tag. The title doubles as the React key, so two entries must not share one. The cards
 * appear in the order of this list.
 */
const FEATURES: { Icon: LucideIcon; title: string; text: string }[] = [
  { Icon: Tag, title: 'Tag-Based Actions', text: 'Add tag → assign program automatically' },
  { Icon: Bell, title: 'Scheduled Reminders', text: 'Check-in reminders and follow-ups on autopilot' },
  { Icon: Flag, title: 'Goal-Based Templates', text: 'Auto-assign templates based on client goals' },
  { Icon: Trophy, title: 'Milestone Alerts', text: 'Trigger notifications on achievements' },
  { Icon: LayoutTemplate, title: 'Workflow Templates', text: 'Pre-built scenarios for common coaching flows' },
]

/** Announces what is to come; nothing here does anything yet. */
export default function AutomationsPage() {
  // The badge is positioned against the relative wrapper around the icon. Without that wrapper it
  // would be placed against some ancestor further out and leave the icon's corner.
  return (
    <div className="mx-auto flex min-h-[60vh] w-full max-w-4xl flex-col items-center justify-center py-8 text-center">
      <div className="relative">
        <div className="flex size-16 items-center justify-center rounded-2xl bg-linear-to-br from-primary/20 to-primary/5 text-primary">
          <Zap className="size-7" />
        </div>
        <Badge variant="default" className="absolute -top-2 left-full -ml-4">
          Coming Soon
        </Badge>
      </div>
      <h1 className="mt-5 font-semibold text-title">Automations</h1>
      <p className="mt-1.5 max-w-lg text-balance text-muted-foreground">
        Automate your coaching workflows with triggers, conditions, and actions. Save time and deliver a consistent
        client experience.
      </p>
      <ul className="mt-8 grid w-full gap-3 text-left sm:grid-cols-2 lg:grid-cols-3">
        {FEATURES.map(({ Icon, title, text }) => (
          <li key={title}>
            <Card className="h-full p-4">
              <Icon className="size-4.5 text-muted-foreground" />
              <p className="mt-3 font-semibold text-heading">{title}</p>
              <p className="mt-0.5 text-dense text-muted-foreground">{text}</p>
            </Card>
          </li>
        ))}
      </ul>
    </div>
  )
}
