/**
 * Supplies invented enquiries and the stages they are sorted into. Each lead carries the key of
 * its stage, and LEAD_STAGES gives that key its labels and tone. A column is thus found by
 * comparing the two: 'waiting' matches two of the eleven leads.
 */
export type LeadStage = 'new' | 'waiting' | 'call' | 'won'

export interface SampleLead {
  name: string
  source: string
  stage: LeadStage
  /**
   * Ready-made text that can't be sorted or compared as a time; its wording depends on the stage.
   */
  when: string
}

const lead = (stage: LeadStage, name: string, source: string, when: string): SampleLead => ({
  name,
  source,
  stage,
  when,
})

/** Made-up enquiries, until leads are kept by the application. */
export const SAMPLE_LEADS: SampleLead[] = [
  lead('new', 'Iris Falk', 'Instagram', 'Today'),
  lead('new', 'Dominik Hale', 'Website form', 'Yesterday'),
  lead('new', 'Areti Vlachou', 'Referral', '3 days ago'),
  lead('waiting', 'Noah Lindqvist', 'Instagram', 'Waiting 2 days'),
  lead('waiting', 'Carmen Ibarra', 'Website form', 'Waiting 1 day'),
  lead('call', 'Jasper Quinn', 'Instagram', 'Call Tue 18:00'),
  lead('call', 'Selma Roth', 'Referral', 'Call Wed 12:30'),
  lead('won', 'Pavlos Remis', 'Instagram', 'This month'),
  lead('won', 'Greta Amsel', 'Website form', 'This month'),
  lead('won', 'Tariq Osman', 'Referral', 'This month'),
  lead('won', 'Wanda Pohl', 'Instagram', 'This month'),
]

/**
 * The satisfies clause rejects an unknown key but doesn't notice a stage left out, so a new
 * LeadStage needs its row here too.
 */
export const LEAD_STAGES = [
  { key: 'new', label: 'New this week', short: 'New this week', tone: 'info' },
  { key: 'waiting', label: 'Waiting for your reply', short: 'Awaiting reply', tone: 'warning' },
  { key: 'call', label: 'Calls booked', short: 'Calls booked', tone: 'primary' },
  { key: 'won', label: 'Became clients (month)', short: 'Won this month', tone: 'success' },
] as const satisfies { key: LeadStage; label: string; short: string; tone: string }[]

export const LEADS_MOCK_NOTE = 'Mock data until we decide how leads are handled by the app'
