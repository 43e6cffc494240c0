/*
 * Shows an import in two dialogs, one with its progress while it runs and one with its result. The
 * state comes from the `foodImport` object that the caller holds; the one thing changed here is
 * `result`, which goes back to null to close the second dialog. `ResultBody` lays out the counts
 * and leaves the two breakdowns to `Breakdown`, while `SourceLabel` names the source in both
 * dialogs.
 */
import { CircleCheck, Database, FileSpreadsheet, TriangleAlert } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { Progress } from '@/components/ui/Progress'
import { Spinner } from '@/components/ui/Spinner'
import type { FoodImport, FoodImportResult } from '@/hooks/foods/useFoodImport'
import { formatNumber } from '@/lib/base/formats'
import { FOOD_SOURCE_LABELS, type FoodImportSource } from '@/lib/foods/import/sources'

/** How far an import has come, and what became of it. They outlast the menu that the import was started from. */
export function FoodImportDialogs({ foodImport }: { foodImport: FoodImport }) {
  // The progress dialog waits for a total above 0, so it stays shut while the number of foods
  // isn't known. It has no `onOpenChange`, so a press on Escape has nothing to set. The result
  // dialog is open as long as there is a result, and its content is rendered under the same
  // condition, because it reads from the result.
  const { isImporting, source, progress, percent, result, setResult } = foodImport
  return (
    <>
      {/* It closes with the end of the import, and not before. */}
      <Dialog open={isImporting && progress.total > 0}>
        <DialogContent hideClose className="max-w-md">
          <DialogHeader>
            <DialogTitle className="flex items-center gap-2">
              <Spinner />
              Importing Foods
            </DialogTitle>
            <DialogDescription>
              <SourceLabel source={source} />
            </DialogDescription>
          </DialogHeader>
          <Progress value={percent} aria-label="Import" className="h-2" />
          <p className="text-dense text-muted-foreground tabular-nums">
            Processing {progress.current.toLocaleString()} of {progress.total.toLocaleString()} foods ({percent}%)
          </p>
        </DialogContent>
      </Dialog>
      <Dialog open={result !== null} onOpenChange={() => setResult(null)}>
        {result && (
          <DialogContent className="max-w-lg">
            <DialogHeader>
              <DialogTitle className="flex items-center gap-2">
                <CircleCheck className="size-5 text-success" />
                Import Complete
              </DialogTitle>
              <DialogDescription>
                <SourceLabel source={result.source} /> (auto-detected)
              </DialogDescription>
            </DialogHeader>
            <ResultBody result={result} />
            <DialogFooter>
              <DialogClose asChild>
                <Button>Done</Button>
              </DialogClose>
            </DialogFooter>
          </DialogContent>
        )}
      </Dialog>
    </>
  )
}

function SourceLabel({ source }: { source: FoodImportSource }) {
  // Looks for "usda" anywhere in the id of the source, in lower case. A source without it gets the
  // icon of a spreadsheet.
  const Icon = source.includes('usda') ? Database : FileSpreadsheet
  return (
    <>
      <Icon aria-hidden className="mr-1.5 inline size-4 align-[-3px]" />
      {FOOD_SOURCE_LABELS[source]}
    </>
  )
}

/**
 * The height is limited and the body scrolls by itself, so long breakdowns don't push the "Done"
 * button out of reach.
 */
function ResultBody({ result }: { result: FoodImportResult }) {
  // `errors` gets no tile but a line of its own, which appears above 0. The tiles are shown for a
  // 0 too.
  const { inserted, replaced, merged, skipped, errors } = result.summary
  // The keys serve as labels and as React keys, and their order is the order on screen. The grid
  // has four columns, so one more tile would start a second row.
  const tiles = { New: inserted, Replaced: replaced, Merged: merged, Skipped: skipped }
  return (
    <div className="flex max-h-100 flex-col gap-4 overflow-y-auto text-dense">
      <dl className="grid grid-cols-4 gap-2">
        {Object.entries(tiles).map(([label, count]) => (
          <div key={label} className="flex flex-col-reverse rounded-control bg-muted p-2 text-center">
            <dt className="text-muted-foreground text-xs">{label}</dt>
            <dd className="font-semibold text-lg tabular-nums">{count.toLocaleString()}</dd>
          </div>
        ))}
      </dl>
      {replaced > 0 && (
        <p>
          <strong>{replaced.toLocaleString()}</strong> foods replaced due to higher quality data (better fiber, alcohol,
          or micronutrient completeness)
        </p>
      )}
      {errors > 0 && (
        <p className="flex items-center gap-1.5 text-destructive">
          <TriangleAlert aria-hidden className="size-4" />
          {errors.toLocaleString()} errors occurred
        </p>
      )}
      <Breakdown title="By Category" counts={result.categoryBreakdown} />
      <Breakdown title="By Macro Group" counts={result.macroGroupBreakdown} />
      <p className="text-muted-foreground text-xs">Completed in {formatNumber(result.seconds, 1)}s</p>
    </div>
  )
}

/**
 * Lists the counts from the largest down. Equal counts keep the order of the record, since the
 * sort is stable: { dairy: 3, meat: 12, fruit: 3 } gives meat, dairy, fruit.
 */
function Breakdown({ title, counts }: { title: string; counts: Record<string, number> }) {
  // `Object.entries` makes a new array, so sorting it in place leaves the result as it was.
  const rows = Object.entries(counts).sort(([, a], [, b]) => b - a)
  // Without this, an empty record would leave a heading with no rows under it.
  if (rows.length === 0) return null
  return (
    <section>
      <h4 className="mb-1 font-semibold">{title}</h4>
      <dl>
        {rows.map(([key, count]) => (
          <div key={key} className="flex justify-between gap-4 py-0.5">
            <dt className="text-muted-foreground capitalize">{key.replace('_', ' ')}</dt>
            <dd className="tabular-nums">{count.toLocaleString()}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
