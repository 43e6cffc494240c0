/*
 * Declares the shapes that the admin console reads and sends: accounts, members, audit events,
 * users, money and system state. Apart from two constant lists nothing here exists at run time, so
 * a reply that differs from its interface compiles and only shows up where it is used. `AuditMeta`
 * builds on `PageMeta`, and the finance summary and the overview share `RecurringRevenue`. The tax
 * profile inside an account view comes from the tax records through a type-only import, which adds
 * no module dependency when the code runs.
 */
import type { StoredTaxProfile } from './tax/records'

/** The reply of a list: a page of rows, and how many match in all. */
export interface PageMeta {
  /**
   * Counts the matches and not the rows received, so the number of pages is `total / per_page`
   * rounded up: 45 matches at 20 a page make 3 pages.
   */
  total: number
  per_page: number
}

/**
 * A row mixes currencies: `mrr` is in euros and `ai_cost_mtd` in dollars, so one must be converted
 * before they are compared or subtracted.
 */
export interface AdminAccountRow {
  id: string
  name: string
  slug: string
  status: string
  is_internal: boolean
  owner_email?: string | null
  /** In euros. */
  mrr: number
  clients_active: number
  members: number
  /** In US dollars. */
  ai_cost_mtd: number
  ai_calls_mtd: number
  /**
   * A plain string, as is `tin_match_status`, and not the unions of the tax records, so the
   * compiler won't catch a misspelt value in a comparison.
   */
  tax_form_type?: string | null
  tin_match_status?: string | null
  last_activity_at?: string | null
  created_at: string
}

export interface NewAccount {
  name: string
  owner_name: string
  email: string
  country?: string
  password?: string
  note?: string
  send_welcome: boolean
  is_internal: boolean
}

export interface OpenedAccount {
  org: { id: string; name: string }
  owner: { name: string; email: string }
  /** Missing when the address had a login already. */
  temp_password?: string
  welcome_sent: boolean
}

export interface AdminMember {
  id: string
  name: string
  email: string
  role: string
  is_super_admin: boolean
  last_activity_at?: string | null
}

export interface AdminAccountNote {
  id: string
  body: string
  pinned: boolean
  author_name?: string | null
  created_at: string
}

export interface AuditEvent {
  id: string
  created_at: string
  /** "admin" marks what an operator did in the console. */
  origin: string
  /** Nothing means the system itself. */
  actor_name: string | null
  org_id: string | null
  org_name: string | null
  action: string
  entity_type: string
  entity_id: string | null
  /**
   * `unknown` makes a reader check the shape before touching a field; nothing here promises an
   * object, and the value may be missing altogether.
   */
  before?: unknown
  after?: unknown
  meta?: unknown
}

export interface AuditMeta extends PageMeta {
  origins: { origin: string; n: number }[]
  actions: { action: string; n: number }[]
}

export interface AdminAccountView {
  org: {
    id: string
    name: string
    slug: string
    status: string
    is_internal: boolean
    created_at: string
    account_source: string
    suspended_at?: string | null
    suspended_reason?: string | null
    owner_id: string
    billing_email: string | null
    country: string | null
    subdomain: string | null
    custom_domain: string | null
    custom_domain_status: string | null
  }
  subscription: { mrr: number }
  /** Counts by name; only `clients_by_status` is a table of its own. */
  usage: Record<string, number | null | Record<string, number>>
  members: AdminMember[]
  ai: { last_30d: { cost_usd: number; calls: number; failures: number } }
  /**
   * Besides missing fields, `connect` and `client_payments` can be null, so both need a check
   * before they are read. Sums named `minor` are in the smallest unit of their currency: 12345 in
   * euros is 123.45, but a currency without decimals must not be divided by 100.
   */
  stripe: {
    customer_id?: string | null
    dashboard_customer_url?: string | null
    connect?: { stripe_account_id: string; onboarding_status: string } | null
    /** The sum is in euros; payments in other currencies are told apart. */
    client_payments?: { n: number; succeeded_minor: number; others?: { currency: string; minor: number }[] } | null
  }
  branding: { brand_name: string | null }
  impersonations: { id: string; admin_name: string; target_name: string; started_at: string; reason?: string }[]
  notes: AdminAccountNote[]
  audit: AuditEvent[]
  /**
   * Null is a normal value here: `profileValues` accepts it and then fills the form from the
   * account's name and country.
   */
  tax_profile: StoredTaxProfile | null
}

export interface AdminUserRow {
  id: string
  name: string
  email: string
  is_super_admin: boolean
  /**
   * Like `roles`, this is one text and not an array, so it can be shown as it is but would have to
   * be split before anything is counted.
   */
  memberships: string | null
  roles: string | null
  ai_cost_mtd: number
  last_activity_at: string | null
  created_at: string
}

/**
 * Used as a nested object under the key `mrr`, so the figure itself is read as `summary.mrr.mrr`.
 */
interface RecurringRevenue {
  mrr: number
  arr: number
  arpa: number
  paying_accounts: number
}

export interface FinanceSummary {
  mrr: RecurringRevenue
  /**
   * Brings its counts along with the rate, which the 90-day figure does not.
   */
  churn_30d: { rate: number; cancelled: number; active_at_start: number }
  churn_90d: { rate: number }
  revenue: {
    collected_mtd: number
    collected_prev_month: number
    collected_ytd: number
    refunds_ytd: number
    pending: number
  }
  ai: { mtd: { cost_usd: number }; ytd: { cost_usd: number } }
  /**
   * The two arrays carry their own labels and nothing ties their lengths together, so match points
   * by `label` and not by index.
   */
  series: {
    mrr: { label: string; mrr: number; new: number; churned: number }[]
    revenue: { label: string; subscriptions: number }[]
  }
  top_accounts: { id: string; name: string; mrr: number }[]
}

/**
 * `as const` keeps the literal values for deriving a union, while the array stays usable at run
 * time. `FinanceTransaction.kind` is a plain string, so passing it to `includes` on this list
 * needs a cast.
 */
export const TRANSACTION_KINDS = ['subscription', 'refund', 'adjustment', 'credit_note'] as const
export const TRANSACTION_STATUSES = ['paid', 'pending', 'failed', 'refunded', 'void'] as const

export interface FinanceTransaction {
  id: string
  /**
   * Never null by its type, though the statuses include pending and failed; read `status` to learn
   * whether money arrived.
   */
  paid_at: string
  org_id: string
  org_name: string
  is_internal: boolean
  kind: string
  description: string | null
  /** Negative for money going back. */
  amount: number
  /**
   * Belongs to the single row, so amounts may be added up only among rows of the same currency.
   */
  currency: string
  status: string
  provider: string
  provider_ref: string | null
  recorded_by_name: string | null
}

export interface AdminOverview {
  mrr: RecurringRevenue
  accounts: { active: number; suspended: number; new_30d: number; new_prev_30d: number }
  churn: { rate: number; cancelled: number; churned_mrr: number }
  revenue: { collected_mtd: number; collected_prev_month: number; collected_ytd: number }
  ai: {
    mtd: { cost_usd: number; calls: number; failure_rate: number }
    prev_month: { cost_usd: number }
    failures_24h: number
  }
  users: { coaches: number; total: number; active_7d: number }
  clients: { active: number; total: number }
  series: {
    mrr: { label: string; mrr: number }[]
    signups: { label: string; signups: number }[]
    ai_cost: { label: string; cost_usd: number }[]
    revenue: { label: string; subscriptions: number }[]
  }
  lists: {
    latest_accounts: {
      id: string
      name: string
      owner_email: string | null
      created_at: string
      is_internal: boolean
    }[]
    top_ai: { id: string; name: string; calls: number; cost_usd: number }[]
    recent_admin_activity: {
      id: string
      actor_name: string | null
      action: string
      org_name: string | null
      created_at: string
    }[]
  }
  system: {
    queue_jobs: number
    failed_jobs: number
    stripe_configured: boolean
    /**
     * Keyed by provider. A provider that isn't in the table reads as undefined at run time, even
     * where the type says boolean.
     */
    ai_providers: Record<string, boolean>
  }
}

export interface SystemStatus {
  app: {
    runtime?: string
    laravel?: string
    php?: string
    env: string
    debug: boolean
    git_sha?: string | null
    frontend_bundle?: string | null
    url: string
    timezone: string
  }
  queue: {
    jobs: number
    failed: number
    last_system_event_at: string | null
    last_ai_call_at: string | null
    recent_failures: { id: string; queue: string; failed_at: string; exception: string }[]
  }
  database: {
    size_bytes: number
    driver: string
    server: string
    /**
     * `bytes` can arrive as text, so put it through `Number` before adding: 100 + '200' gives
     * '100200', not 300.
     */
    tables: { table: string; bytes: number | string; rows: number }[]
  }
  /**
   * Used space is the difference of the two: 100 in all with 30 free means 70 used.
   */
  disk: { total_bytes: number; free_bytes: number }
  /**
   * A value can be a flag, a text or null. A bare truth test counts every non-empty text as on,
   * even 'false'.
   */
  integrations: Record<string, boolean | string | null>
  counts: Record<string, number | null>
  schedule: { command: string; expression: string; last_run_at?: string | null; failures?: number }[]
  ai_features: { slug: string; name: string; active: boolean }[]
}
