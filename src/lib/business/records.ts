/** Dates are ISO texts; read them with `momentOf`. Amounts are plain numbers in the coach's currency. */

/** For a select whose labels are its values. */
export const asOptions = <Value extends string>(values: readonly Value[]) =>
  values.map((value) => ({ value, label: value }))

export const LEAD_STATUSES = ['New', 'Contacted', 'Call booked', 'No show', 'Won', 'Lost'] as const
export const CALL_OUTCOMES = ['Qualified', 'Not qualified', 'Think about it', 'Follow-up', 'Won', 'Lost'] as const
export const LEAD_SOURCES = ['Website', 'Instagram', 'Referral', 'Facebook', 'Google Ads', 'Other'] as const
export const REMINDER_CHANNELS = ['Call', 'SMS', 'Email', 'In-app'] as const
export const REMINDER_TEMPLATES = ['Quick follow-up', 'Rebook call', 'Checking in'] as const
export const PAYMENT_METHODS = ['Card', 'Bank transfer', 'Cash', 'Other'] as const
export const EXPENSE_CATEGORIES = ['Ads', 'Software', 'Equipment', 'Accountant', 'Other'] as const

export type LeadStatus = (typeof LEAD_STATUSES)[number]
export type CallOutcome = (typeof CALL_OUTCOMES)[number]
export type ReminderChannel = (typeof REMINDER_CHANNELS)[number]
export type ReminderTemplate = (typeof REMINDER_TEMPLATES)[number]
export type PaymentMethod = (typeof PAYMENT_METHODS)[number]
export type PaymentStatus = 'Success' | 'Pending' | 'Failed'
export type SubscriptionStatus = 'Active' | 'Paused' | 'Past due' | 'Cancelled'
export type RecurringFrequency = 'weekly' | 'monthly' | 'quarterly' | 'yearly'

/** What a lead form can ask besides name and e-mail. */
export type LeadFormFields = Record<'phone' | 'goal' | 'experience' | 'availability' | 'source', boolean>

/** A public form that prospects apply with. */
export interface DemoLeadForm {
  id: string
  name: string
  status: 'active' | 'paused'
  /** Counted by itself: sample forms begin with a number and no leads. */
  submissions: number
  createdAt: string
  fields: LeadFormFields
  ctaLabel: string
  successMessage: string
}

export interface DemoLead {
  id: string
  name: string
  email: string
  phone: string
  /** One of `LEAD_SOURCES`, or the name of the form it came through. */
  source: string
  status: LeadStatus
  callOutcome?: CallOutcome
  notes: string
  nextStep: string
  formId?: string
  createdAt: string
  updatedAt: string
}

export interface DemoReminder {
  id: string
  leadId: string
  dueDate: string
  channel: ReminderChannel
  template: ReminderTemplate
  note?: string
  completed: boolean
  completedAt?: string
  createdAt: string
}

export interface DemoProduct {
  id: string
  name: string
  type: 'subscription' | 'one-off'
  price: number
  billingInterval?: string
  autoCharge?: boolean
  description: string
  active: boolean
  createdAt: string
}

/** A client's payment plan with the coach. */
export interface DemoClientSubscription {
  id: string
  clientName: string
  clientEmail: string
  /** Empty for none. */
  productId: string
  billingType: 'Auto' | 'Manual'
  status: SubscriptionStatus
  nextBillingDate: string
  lastPaymentStatus: PaymentStatus
  notes: string
  createdAt: string
  scheduledPauseDate?: string
  pauseStartDate?: string
  pauseEndDate?: string
  scheduledCancelDate?: string
  cancelAtPeriodEnd?: boolean
}

export interface DemoTransaction {
  id: string
  date: string
  clientName: string
  amount: number
  method: PaymentMethod
  type: 'Subscription' | 'One-off'
  status: PaymentStatus
  note: string
  subscriptionId?: string
  createdAt: string
}

export interface DemoExpense {
  id: string
  date: string
  /** One of `EXPENSE_CATEGORIES`, or the coach's own. */
  category: string
  amount: number
  note: string
  isRecurring?: boolean
  recurringFrequency?: RecurringFrequency
  /** The attached file as a data URL. */
  invoiceFile?: string
  invoiceFileName?: string
  createdAt: string
}

export interface DemoWeeklyStats {
  week: string
  revenue: number
  expenses: number
}
