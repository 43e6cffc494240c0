/*
 * Lets an operator page through the platform's exercises, narrowed by a status filter and a name
 * search, one row component for each exercise. The filter, typed text and page live in
 * useCatalogueReview, and the controls here only call its setters. It returns two results: `known`
 * feeds the header and the numbers on the filter buttons, while `review` feeds the rows and the
 * page line. Either may still be empty while the other is there, so each part of the page tests
 * its own.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { OperatorOnly } from '@/components/core/OperatorOnly'
import { MuscleWikiReviewRow } from '@/components/exercises/review/MuscleWikiReviewRow'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { PageHeader } from '@/components/ui/PageHeader'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { useCatalogueReview } from '@/hooks/exercises/useCatalogueReview'
import { cn } from '@/lib/base/classes'
import { type CatalogueReview, REVIEW_FILTERS } from '@/lib/exercises/review/records'

const SEARCH = 'Αναζήτηση στις δικές μας…'

/** The operator matches the platform's exercises with clips that show them. */
export default function MuscleWikiReview() {
  // The hook that loads the data is called in Review and not here, so it runs only once
  // OperatorOnly renders its children. Called at this level it would run for everybody who opens
  // the page.
  return (
    <OperatorOnly>
      <Review />
    </OperatorOnly>
  )
}

function Review() {
  // What isn't named here stays together in `pager`: page, pages, setPage and refetch.
  const { typed, setTyped, filter, setFilter, known, review, isWaiting, isFailed, ...pager } = useCatalogueReview()
  const top = useRef<HTMLDivElement>(null)

  // The buttons stand below the rows, so without the scroll a new page would begin at its end. The
  // page is not checked here: the buttons are disabled at page 1 and at the last page, which keeps
  // `page` within 1 to `pages`.
  function turnTo(page: number) {
    pager.setPage(page)
    top.current?.scrollIntoView()
  }

  // The spinner shows only while there are no rows at all. Once a review has arrived, a later wait
  // keeps the old rows in place, dimmed and marked busy, so the page doesn't jump. The failure
  // notice is tested apart from the rows and can stand above them.
  return (
    <div lang="el" ref={top} className="flex flex-col gap-4">
      <PageHeader
        title="Βίντεο αναφοράς ανά άσκηση"
        subtitle={known ? summaryOf(known) : 'Φόρτωση…'}
        actions={
          <SearchField
            className="w-72 max-w-full max-md:w-screen"
            placeholder={SEARCH}
            value={typed}
            onChange={setTyped}
          />
        }
      />

      <div className="flex flex-wrap items-center gap-2">
        {REVIEW_FILTERS.map(({ value, label, hint, isSubset }) => (
          <Button
            key={value}
            size="sm"
            variant={value === filter ? 'default' : 'outline'}
            aria-pressed={value === filter}
            title={hint}
            className={cn('border tabular-nums', isSubset && 'border-muted-foreground/50 border-dashed')}
            onClick={() => setFilter(value)}
          >
            {label} ({known?.counts[value] ?? '…'})
          </Button>
        ))}
        <p className="text-muted-foreground text-xs">
          Κατέβασμα = 1 + κλιπ κλήσεις στο MuscleWiki (συνήθως 5). Η αναζήτηση ονομάτων είναι τοπική, δωρεάν.
        </p>
      </div>

      {isFailed && (
        <Notice>
          Δεν φορτώθηκε η λίστα.
          <Button variant="outline" size="sm" onClick={() => pager.refetch()}>
            Δοκίμασε ξανά
          </Button>
        </Notice>
      )}
      {!review && isWaiting && <Spinner label="Φόρτωση…" className="mx-auto my-16 size-6 text-muted-foreground" />}
      {review && (
        <div aria-busy={isWaiting} className={cn('flex flex-col gap-3 transition-opacity', isWaiting && 'opacity-60')}>
          {review.exercises.length === 0 && <Notice>Τίποτα σε αυτό το φίλτρο.</Notice>}
          {review.exercises.map((row) => (
            <MuscleWikiReviewRow key={row.id} row={row} />
          ))}
        </div>
      )}

      {review && pager.pages > 1 && (
        <nav
          data-pinned
          className="flex items-center justify-center gap-3 pb-4 text-dense text-muted-foreground tabular-nums"
        >
          <Button
            variant="outline"
            size="icon"
            aria-label="Προηγούμενη σελίδα"
            disabled={pager.page <= 1}
            onClick={() => turnTo(pager.page - 1)}
          >
            <ChevronLeft />
          </Button>
          Σελίδα {pager.page} από {pager.pages} · {review.total} ασκήσεις
          <Button
            variant="outline"
            size="icon"
            aria-label="Επόμενη σελίδα"
            disabled={pager.page >= pager.pages}
            onClick={() => turnTo(pager.page + 1)}
          >
            <ChevronRight />
          </Button>
        </nav>
      )}
    </div>
  )
}

/**
 * The YouTube count may be absent and then reads 0. With all 120, approved 40, rejected 10 and
 * pending 70, the line begins "120 ασκήσεις πλατφόρμας · 40 εγκεκριμένες (0 με link YouTube)".
 */
const summaryOf = ({ counts, catalog_size }: CatalogueReview) =>
  `${counts.all} ασκήσεις πλατφόρμας · ${counts.approved} εγκεκριμένες (${counts.youtube ?? 0} με link YouTube) · ${counts.rejected} απορριφθείσες · ${counts.pending} εκκρεμούν · κατάλογος MuscleWiki ${catalog_size} ονόματα`

const Notice = ({ children }: { children: ReactNode }) => (
  <Card className="flex flex-col items-center gap-3 px-4 py-12 text-muted-foreground text-sm">{children}</Card>
)
