/*
 * Gives each status of leads, calls, payments and subscriptions the tone of its badge. The
 * `Record` types make the compiler demand a tone for every status, so a new one must be added here
 * too.
 */
import type { CallOutcome, LeadStatus, PaymentStatus, SubscriptionStatus } from './records'

/** The variants of `Badge` that statuses wear. */
export type StatusTone = 'success' | 'warning' | 'danger' | 'info' | 'neutral'

export const leadStatusTones: Record<LeadStatus, StatusTone> = {
  New: 'info',
  Contacted: 'warning',
  'Call booked': 'info',
  'No show': 'warning',
  Won: 'success',
  Lost: 'danger',
}

export const callOutcomeTones: Record<CallOutcome, StatusTone> = {
  Qualified: 'success',
  'Not qualified': 'danger',
  'Think about it': 'warning',
  'Follow-up': 'info',
  Won: 'success',
  Lost: 'danger',
}

export const PAYMENT_STATUS_TONES: Record<PaymentStatus, StatusTone> = {
  Success: 'success',
  Failed: 'danger',
  Pending: 'warning',
}

/**
 * "Cancelled" and "Past due" share a tone, so only the label tells them apart.
 */
export const SUBSCRIPTION_STATUS_TONES: Record<SubscriptionStatus, StatusTone> = {
  Active: 'success',
  Paused: 'warning',
  Cancelled: 'danger',
  'Past due': 'danger',
}
