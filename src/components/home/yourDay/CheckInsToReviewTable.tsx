/*
 * Renders the submitted check-ins that wait for review as a client table, one row each, with sent
 * time, weight and sleep. It keeps no state: both row buttons pass the whole row to the parent,
 * which decides what reviewing or marking does. The figures are written twice per row, once in the
 * client cell's `narrow` slot and once in the cells carrying `WIDE_ONLY`, so a change to one
 * belongs in the other too.
 */
import { Check } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { TableCell } from '@/components/ui/Table'
import { formatHoursAgo } from '@/lib/home/reminders'
import type { PendingCheckIn } from '@/lib/home/yourDay'
import { ClientCell, ClientTable, ROW_BUTTONS, WIDE_ONLY } from '../kit/ClientTable'
import { HintTooltip } from '../kit/notes'

interface CheckInsToReviewTableProps {
  rows: PendingCheckIn[]
  onReview: (row: PendingCheckIn) => void
  onMarkReviewed: (row: PendingCheckIn) => void
  /** A mark is being saved. */
  marking: boolean
}

/**
 * Sleep is tested against null, so a value of 0 is still shown. A missing figure is left out of
 * the narrow text but becomes a dash in its cell, which keeps the columns aligned. `marking`
 * disables the mark button of every row, not just the one being saved.
 */
export const CheckInsToReviewTable = ({ rows, onReview, onMarkReviewed, marking }: CheckInsToReviewTableProps) => (
  <ClientTable rows={rows} getKey={(row) => row.id} columns={['Sent', 'Weight', 'Sleep']}>
    {(row) => (
      <>
        <ClientCell
          row={row}
          detail={row.form_name}
          narrow={
            <>
              <span>{formatHoursAgo(row.age_hours)}</span>
              {row.weight && <Weight weight={row.weight} />}
              {row.sleep != null && <span>Sleep: {row.sleep}</span>}
            </>
          }
        />
        <TableCell className={WIDE_ONLY}>{formatHoursAgo(row.age_hours)}</TableCell>
        <TableCell className={WIDE_ONLY}>{row.weight ? <Weight weight={row.weight} /> : '–'}</TableCell>
        <TableCell className={WIDE_ONLY}>
          <span className="tabular-nums">{row.sleep ?? '–'}</span>
        </TableCell>
        <TableCell className="pl-0">
          <span className={ROW_BUTTONS}>
            <HintTooltip label="Mark reviewed">
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Mark reviewed"
                disabled={marking}
                onClick={() => onMarkReviewed(row)}
                className="text-muted-foreground"
              >
                <Check />
              </Button>
            </HintTooltip>
            <Button variant="outline" size="sm" onClick={() => onReview(row)}>
              Review
            </Button>
          </span>
        </TableCell>
      </>
    )}
  </ClientTable>
)

/**
 * The unit falls back to kg. A delta of 0.5 on 80 reads "80 kg +0.5"; a negative one brings its
 * own minus, and 0 is shown without a sign.
 */
const Weight = ({ weight }: { weight: NonNullable<PendingCheckIn['weight']> }) => (
  <span className="tabular-nums">
    {weight.value} {weight.unit ?? 'kg'}
    {weight.delta !== null && (
      <span className="ml-1 text-muted-foreground text-xs">
        {weight.delta > 0 && '+'}
        {weight.delta}
      </span>
    )}
  </span>
)
