/*
 * Lists a client's profile values as a definition list. They come from the client record passed
 * in, except the weight, which is queried by client id, so only that entry has a loading and a
 * failed state. Fact shows "Not set" for a falsy value, which lets the expressions here
 * short-circuit with && and leave missing values to it.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { Skeleton } from '@/components/ui/Skeleton'
import { clientLocalDate } from '@/lib/base/clientDates'
import { activityLevelLabel, ageOn, genderLabel } from '@/lib/client/profile'
import type { Client } from '@/lib/client/records'
import { latestWeightQuery } from '@/lib/metrics/cache'

/** The client's profile, as the client or the coach filled it in. */
export function ClientFacts({ client }: { client: Client }) {
  const weight = useQuery(latestWeightQuery(client.id))
  // isLoadingError is set only when there is no earlier result, so a failed refetch keeps the last
  // weight on screen. The != null test lets 0 through; a value of 82.5 without a unit reads "82.5
  // kg", and no value gives false, hence "Not set".
  const weightText = weight.isLoadingError
    ? 'Could not be loaded'
    : weight.data?.value != null && `${weight.data.value} ${weight.data.unit ?? 'kg'}`
  return (
    <Card>
      <CardHeader>
        <CardTitle>Profile</CardTitle>
      </CardHeader>
      <CardContent>
        <dl className="grid grid-cols-[repeat(auto-fill,minmax(max(8rem,30%),1fr))] gap-x-4 gap-y-3">
          <Fact label="Email" className="col-span-full">
            {client.email && (
              <a className="finger-margin relative inline-block" href={`mailto:${client.email}`}>
                {client.email}
              </a>
            )}
          </Fact>
          <Fact label="Phone">
            {client.phone && (
              <a className="finger-margin relative inline-block" href={`tel:${client.phone}`}>
                {client.phone}
              </a>
            )}
          </Fact>
          <Fact label="Age">
            {client.date_of_birth && `${ageOn(client.date_of_birth, clientLocalDate(client.timezone))} yrs`}
          </Fact>
          <Fact label="Gender">{genderLabel(client.gender)}</Fact>
          <Fact label="Height">{client.height_cm && `${Number(client.height_cm)} cm`}</Fact>
          <Fact label="Weight">{weight.isPending ? <Skeleton className="h-4 w-14" /> : weightText}</Fact>
          <Fact label="Activity">{activityLevelLabel(client.activity_level)}</Fact>
        </dl>
      </CardContent>
    </Card>
  )
}

/**
 * The || treats null, false, an empty string and the number 0 alike as missing. Measurements
 * therefore arrive as text with their unit.
 */
function Fact({ label, className, children }: { label: string; className?: string; children: ReactNode }) {
  return (
    <div className={className}>
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="mt-0.5 break-words text-dense [&_a]:hover:underline">
        {children || <span className="text-muted-foreground italic">Not set</span>}
      </dd>
    </div>
  )
}
