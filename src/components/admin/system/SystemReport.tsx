/*
 * Lays out one status snapshot of the server as a page of tiles, cards and tables. The snapshot
 * enters at the top component, which hands the whole of it or single branches of it to small
 * render functions, and nothing is fetched or kept here. Unknown values are mostly shown as a
 * dash, so that they can be told from a real zero. The column lists and the card wrapper are
 * constants declared further down, which works because they are read while rendering, after the
 * module has been evaluated.
 */
import type { ReactNode } from 'react'
import { Card, CardTitle } from '@/components/ui/Card'
import { formatAgo, formatDateTime, titleCase } from '@/lib/admin/format'
import type { SystemStatus } from '@/lib/admin/records'
import { cn } from '@/lib/base/classes'
import { formatBytes, formatNumber } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { StatTile, StatTiles } from '../kit/StatTile'

/**
 * The same command can be scheduled under two cron expressions, so the schedule table joins both
 * into its row key. With the command alone, such rows would share a key.
 */
export const SystemReport = ({ status }: { status: SystemStatus }) => (
  <>
    <SystemTiles status={status} />
    <div className="grid items-start gap-4 lg:grid-cols-3">
      <Build status={status} />
      <Integrations integrations={status.integrations} />
      <RowCounts counts={status.counts} />
    </div>
    <div className="grid items-start gap-4 lg:grid-cols-2">
      <Section title="Largest tables">
        <AdminTable dense columns={TABLES} rows={status.database.tables} rowKey={({ table }) => table} />
      </Section>
      <Section title="Scheduled commands">
        <AdminTable
          dense
          columns={SCHEDULE}
          rows={status.schedule}
          rowKey={({ command, expression }) => `${command}-${expression}`}
        />
      </Section>
    </div>
    <FailedJobs failures={status.queue.recent_failures} />
    <Section title="AI features">
      <ul className="flex flex-wrap gap-2">
        {status.ai_features.map(({ slug, name, active }) => (
          <li
            key={slug}
            className={cn(
              'rounded-full border px-2.5 py-0.5 text-xs',
              active ? 'border-success/50' : 'border-border text-muted-foreground',
            )}
          >
            {name}
          </li>
        ))}
      </ul>
    </Section>
  </>
)

/**
 * The min-w-0 lets a card shrink inside its grid column; without it a long unbroken command or
 * table name would push the column wider than its share.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <Card className="flex min-w-0 flex-col gap-3 p-4">
    <CardTitle>{title}</CardTitle>
    {children}
  </Card>
)

/**
 * Six hours in milliseconds, 21,600,000, the unit in which dates are subtracted below.
 */
const LONGEST_SILENCE_MS = 6 * 3_600_000
/**
 * The comparison is strict and runs on the rounded percentage: 85.4 rounds to 85 and stays
 * neutral, 85.5 rounds to 86 and warns.
 */
const FULL_PERCENT = 85

/**
 * A null date counts as not silent, so a system that has no event recorded gets the neutral tone
 * rather than a warning. An unreadable date parses to NaN, and a comparison with NaN is false, so
 * it does not warn either.
 */
const isSilent = (lastEvent: string | null) =>
  lastEvent !== null && Date.now() - Date.parse(lastEvent) > LONGEST_SILENCE_MS

/**
 * Failed jobs turn the tile red from the first one, whereas the heartbeat and the disk have
 * thresholds. The waiting jobs have no tone, however many there are.
 */
function SystemTiles({ status: { queue, database, disk } }: { status: SystemStatus }) {
  // The used share is derived from the free bytes: 60 free of 500 gives 1 - 0.12 = 0.88, so 88,
  // which is above the limit and warns. A total of zero would divide by zero, so it yields null,
  // and the tile then shows a dash without a warning.
  const used = disk.total_bytes ? Math.round((1 - disk.free_bytes / disk.total_bytes) * 100) : null
  return (
    <StatTiles className="md:grid-cols-4">
      <StatTile label="Queue" value={formatNumber(queue.jobs)} hint="jobs waiting" />
      <StatTile label="Failed jobs" value={formatNumber(queue.failed)} tone={queue.failed > 0 ? 'danger' : 'default'} />
      <StatTile
        label="Last system event"
        value={formatAgo(queue.last_system_event_at)}
        hint="scheduler heartbeat"
        tone={isSilent(queue.last_system_event_at) ? 'warning' : 'default'}
      />
      <StatTile label="Last AI call" value={formatAgo(queue.last_ai_call_at)} />
      <StatTile label="Database" value={formatBytes(database.size_bytes)} hint={database.driver} />
      <StatTile
        label="Disk used"
        value={used === null ? '-' : `${used}%`}
        hint={`${formatBytes(disk.free_bytes)} free of ${formatBytes(disk.total_bytes)}`}
        tone={used !== null && used > FULL_PERCENT ? 'warning' : 'default'}
      />
    </StatTiles>
  )
}

/**
 * Shows the facts that identify the running build as label and value pairs. The labels serve as
 * React keys, so a new fact needs a label that the others don't use, the database label included.
 */
function Build({ status: { app, database } }: { status: SystemStatus }) {
  // Only a server of that framework runs that database.
  const databaseLabel = app.laravel ? 'Postgres' : database.driver
  // The server text is cut at the first " on ": "A on B" is shown as "A". Text without that
  // separator stays whole, because split then returns it as the single element.
  const facts = [
    ['Git', app.git_sha],
    ['Frontend bundle', app.frontend_bundle],
    ['URL', app.url],
    ['Timezone', app.timezone],
    [databaseLabel, database.server.split(' on ')[0]],
  ] as const
  // An empty string and null both end up as a dash in the cell. The title attribute carries the
  // full value, since long ones are truncated on screen; null is turned into undefined there
  // because the attribute doesn't accept null.
  return (
    <Section title="Build">
      <dl className="flex flex-col gap-1.5 text-dense">
        {facts.map(([label, value]) => (
          <div key={label} className="flex justify-between gap-3">
            <dt className="shrink-0 text-muted-foreground">{label}</dt>
            <dd className="truncate font-mono text-xs" title={value ?? undefined}>
              {value || '-'}
            </dd>
          </div>
        ))}
      </dl>
    </Section>
  )
}

/**
 * The type of the value picks the display: a boolean says whether something is configured,
 * anything else is printed as text. The check must come before the dash fallback, or false would
 * be shown as a dash instead of "missing".
 */
const Integrations = ({ integrations }: Pick<SystemStatus, 'integrations'>) => (
  <Section title="Integrations">
    <dl className="flex flex-col gap-1.5 text-dense">
      {Object.entries(integrations).map(([key, value]) => (
        <div key={key} className="flex justify-between gap-3">
          <dt className="text-muted-foreground">{titleCase(key)}</dt>
          {typeof value === 'boolean' ? (
            <dd className={value ? 'text-success' : 'text-warning'}>{value ? 'configured' : 'missing'}</dd>
          ) : (
            <dd className="font-mono text-xs">{value || '-'}</dd>
          )}
        </div>
      ))}
    </dl>
  </Section>
)

/**
 * Null and zero differ here: null means there is no count and gives a dash, while 0 is formatted
 * as a number. A plain truthiness test would merge the two.
 */
const RowCounts = ({ counts }: Pick<SystemStatus, 'counts'>) => (
  <Section title="Row counts">
    <dl className="grid grid-cols-[auto_auto] gap-x-4 lg:max-xl:grid-cols-1 gap-y-1.5 text-dense">
      {Object.entries(counts).map(([key, count]) => (
        <div key={key} className="flex min-w-0 justify-between gap-2">
          <dt className="wrap-anywhere text-muted-foreground text-xs">{key}</dt>
          <dd className="tabular-nums">{count === null ? '-' : formatNumber(count)}</dd>
        </div>
      ))}
    </dl>
  </Section>
)

/**
 * The byte size goes through Number() first, so a size that arrives as a numeric string is
 * formatted like a number.
 */
const TABLES: AdminTableColumn<SystemStatus['database']['tables'][number]>[] = [
  { key: 'table', header: 'Table', cell: ({ table }) => <span className="font-mono text-xs">{table}</span> },
  { key: 'size', header: 'Size', align: 'right', cell: ({ bytes }) => formatBytes(Number(bytes)) },
  { key: 'rows', header: 'Rows (est.)', align: 'right', cell: ({ rows }) => formatNumber(rows) },
]

const SCHEDULE: AdminTableColumn<SystemStatus['schedule'][number]>[] = [
  {
    key: 'command',
    header: 'Command',
    mobileFull: true,
    // Cuts the command down to what follows "artisan": "php artisan queue:prune --hours=48"
    // becomes "queue:prune --hours=48". The match is greedy, so it reaches to the last separate
    // word "artisan" in the line. A command without that word is shown unchanged.
    cell: ({ command }) => <span className="font-mono text-xs">{command.replace(/^.*\bartisan\b\s*/, '')}</span>,
  },
  {
    key: 'cron',
    header: 'Cron',
    cell: ({ expression }) => (
      <span className="whitespace-nowrap font-mono text-muted-foreground text-xs">{expression}</span>
    ),
  },
  {
    key: 'last',
    header: 'Last run',
    // Shows how long ago the run was, not its date, so the text reflects the moment of rendering
    // and doesn't advance by itself.
    cell: ({ last_run_at }) => (
      <span className="whitespace-nowrap text-muted-foreground text-xs">{formatAgo(last_run_at)}</span>
    ),
  },
  {
    key: 'failures',
    header: 'Failed',
    align: 'right',
    // The default applies when the field is absent, so an entry without a failure count reads 0 in
    // the normal colour.
    cell: ({ failures = 0 }) => <span className={cn(failures > 0 && 'text-destructive')}>{failures}</span>,
  },
]

/**
 * With no failures the expression is false, which React renders as nothing, so the whole card
 * disappears. Testing the bare length instead would print a 0 on the page.
 */
const FailedJobs = ({ failures }: { failures: SystemStatus['queue']['recent_failures'] }) =>
  failures.length > 0 && (
    <Section title="Recent failed jobs">
      <ul className="divide-y divide-border">
        {failures.map(({ id, queue, failed_at, exception }) => (
          <li key={id} className="py-2 text-dense">
            <p className="font-semibold">
              {queue} · {formatDateTime(failed_at)}
            </p>
            <p className="break-all text-muted-foreground text-xs">{exception}</p>
          </li>
        ))}
      </ul>
    </Section>
  )
