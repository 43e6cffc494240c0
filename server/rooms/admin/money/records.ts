import { collection, type Row } from '../../../store'

/*
 * What a payment service would tell. None is connected, so only the demonstration writes these records; every figure is
 * computed from them.
 */

/** What an account pays for the application. */
export interface Subscription extends Row {
  org_id: string
  provider: string
  customer_id: string | null
  plan: string
  /** For a month, in euros. */
  monthly_amount: number
  started_at: string
  ended_at: string | null
}
export const subscriptions = collection<Subscription>('platform_subscriptions', { org: 'org_id', day: 'started_at' })

export const TRANSACTION_KINDS = ['subscription', 'refund', 'adjustment', 'credit_note'] as const
export const TRANSACTION_STATUSES = ['paid', 'pending', 'failed', 'refunded', 'void'] as const

export interface Transaction extends Row {
  org_id: string
  paid_at: string
  kind: (typeof TRANSACTION_KINDS)[number]
  description: string | null
  /** Negative for money going back. */
  amount: number
  currency: string
  status: (typeof TRANSACTION_STATUSES)[number]
  provider: string
  provider_ref: string | null
  recorded_by: string | null
}
export const transactions = collection<Transaction>('platform_transactions', { org: 'org_id', day: 'paid_at' })

/** A coach's own account at the payment service, under the organisation's id: their clients pay into it. */
export interface ConnectedAccount extends Row {
  stripe_account_id: string
  stripe_account_type: 'express' | 'custom' | 'standard'
  onboarding_status: string
  charges_enabled: boolean
}
export const connectedAccounts = collection<ConnectedAccount>('connected_accounts', { key: 'stripe_account_id' })

export interface ClientPayment extends Row {
  org_id: string
  paid_at: string
  amount_minor: number
  currency: string
  status: 'succeeded' | 'failed' | 'refunded'
}
export const clientPayments = collection<ClientPayment>('client_payments', { org: 'org_id', day: 'paid_at' })
