import type { ReactNode } from 'react'

/** A record's fields to read, one below the other. */
export const Facts = ({ facts }: { facts: Record<string, ReactNode> }) => (
  <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1.5 text-dense phone:text-sm">
    {Object.entries(facts).map(([label, value]) => (
      <div key={label} className="contents">
        <dt className="text-muted-foreground">{label}</dt>
        <dd className="wrap-anywhere text-right">{value || '—'}</dd>
      </div>
    ))}
  </dl>
)
