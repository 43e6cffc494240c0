/*
 * Shows sample leads by stage: a row with a count for each stage in the widget, and the full lists
 * in the large view. Both go through `LEAD_STAGES` for the order and `leadsIn` for the content, so
 * counts and lists match. Nothing is loaded, which is why there is no loading or error state here.
 */
import { Hourglass, type LucideIcon, PhoneCall, Sparkles, UserCheck } from 'lucide-react'
import { useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { LEAD_STAGES, LEADS_MOCK_NOTE, type LeadStage, SAMPLE_LEADS } from '@/data/home/sampleLeads'
import { initialsOf } from '@/lib/base/names'
import { AvatarStack } from '../kit/AvatarStack'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { ListFrame } from '../kit/ListFrame'
import { MetricRow } from '../kit/MetricRow'
import { SectionLabel } from '../kit/SectionLabel'
import { WidgetFooter } from '../kit/WidgetFooter'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

/**
 * Keyed by stage, so a stage added to `LeadStage` does not compile until it has an icon here.
 */
const STAGE_ICONS: Record<LeadStage, LucideIcon> = {
  new: Sparkles,
  waiting: Hourglass,
  call: PhoneCall,
  won: UserCheck,
}

/**
 * Keeps the order of `SAMPLE_LEADS` within a stage and gives an empty list for a stage without
 * leads.
 */
const leadsIn = (stage: LeadStage) => SAMPLE_LEADS.filter((lead) => lead.stage === stage)

export function LeadsWidget({ chrome }: DashboardWidgetProps) {
  // The stage that was clicked is not remembered: the rows and the footer open the same complete
  // list.
  const [isLarge, setIsLarge] = useState(false)
  const open = () => setIsLarge(true)
  return (
    <DashboardWidgetFrame
      type="leads"
      title="Leads"
      icon={WIDGET_ICONS.leads}
      subtitle="New enquiries and where they stand"
      badge={<Badge className="border border-warning/40 bg-transparent text-warning">Mock data</Badge>}
      goTo={{ to: '/business/leads', label: 'Go to Leads' }}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={setIsLarge}
      maximizedMeta={LEADS_MOCK_NOTE}
      maximizedContent={<LeadList />}
    >
      <ListFrame columns={2}>
        {LEAD_STAGES.map(({ key, label, short, tone }) => {
          // Filtered once per row, because the tone, the value, the dimming and the faces all need
          // it. A stage with no leads still gets its row, with the value 0, dimmed and in the
          // neutral tone. The sample leads are shown by name alone, so the name also serves as the
          // `client_id` that the avatar stack takes.
          const leads = leadsIn(key)
          return (
            <MetricRow
              key={key}
              icon={STAGE_ICONS[key]}
              tone={leads.length > 0 ? tone : 'neutral'}
              label={short}
              title={label}
              value={leads.length}
              dim={leads.length === 0}
              people={
                <AvatarStack max={3} people={leads.map(({ name }) => ({ client_id: name, client_name: name }))} />
              }
              onClick={open}
            />
          )
        })}
      </ListFrame>
      <WidgetFooter action="View leads" onAction={open} />
    </DashboardWidgetFrame>
  )
}

/**
 * Every stage gets a section, so an empty one shows its heading with the count 0. The rows are
 * keyed by name, which therefore has to be unique within a stage. The "Client" badge depends on
 * the section's stage, so it appears on won leads only.
 */
const LeadList = () => (
  <div className="flex flex-col gap-5">
    {LEAD_STAGES.map(({ key, label }) => (
      <section key={key}>
        <SectionLabel count={leadsIn(key).length}>{label}</SectionLabel>
        <ul className="mt-2 divide-y divide-border rounded-card border border-border">
          {leadsIn(key).map(({ name, source, when }) => (
            <li key={name} className="flex min-h-12 items-center gap-3 px-3 py-2 text-dense">
              <Avatar name={name} initials={initialsOf(name, '?')} />
              <span className="min-w-0 flex-1">
                <span className="flex flex-wrap items-center gap-x-2">
                  <span className="wrap-anywhere font-medium">{name}</span>
                  {key === 'won' && <Badge variant="success">Client</Badge>}
                </span>
                <span className="block text-muted-foreground text-xs">{source}</span>
              </span>
              <span className="w-28 shrink-0 text-right text-muted-foreground">{when}</span>
            </li>
          ))}
        </ul>
      </section>
    ))}
    <p className="text-muted-foreground text-xs">Nothing here is saved or sent.</p>
  </div>
)
