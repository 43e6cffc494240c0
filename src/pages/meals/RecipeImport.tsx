/*
 * Lets an operator load the curated recipe document into the recipes that are shared by
 * organisations. A click hands the whole document to importCuratedRecipes, which reports through
 * the progress setter while it runs and resolves with one result. The busy flag, the progress and
 * the result live in one component; the result goes down to a card with the totals, the errors and
 * the outcome of single recipes. A new run clears the former progress and result before it starts,
 * so the card never mixes two runs.
 */
import { ArrowLeft, CircleCheck, CircleX, Download } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { OperatorOnly } from '@/components/core/OperatorOnly'
import { AlertBox } from '@/components/ui/AlertBox'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { PageHeader } from '@/components/ui/PageHeader'
import { Progress } from '@/components/ui/Progress'
import { CURATED_RECIPES } from '@/data/meals/curatedRecipes'
import {
  type ImportedRecipe,
  type ImportProgress,
  importCuratedRecipes,
  type RecipeImportResult,
} from '@/hooks/meals/importCuratedRecipes'
import { toast } from '@/hooks/toast'
import { parseRecipeDocument } from '@/lib/meals/curated/parseRecipes'
import { recipesChanged } from '@/lib/nutrition/cache'

/**
 * Parsed once, when the module is loaded, so that rendering the subtitle again doesn't parse the
 * document again. The import gets the raw document and not this parsed form.
 */
const RECIPE_COUNT = parseRecipeDocument(CURATED_RECIPES).length

/** The operator fills the recipes that every organisation sees. */
export default function RecipeImport() {
  return (
    <OperatorOnly>
      <ImportRecipes />
    </OperatorOnly>
  )
}

/**
 * Kept apart from the page so that its state comes into being only when OperatorOnly renders its
 * children.
 */
function ImportRecipes() {
  const navigate = useNavigate()
  const [isBusy, setIsBusy] = useState(false)
  const [progress, setProgress] = useState<ImportProgress | null>(null)
  const [result, setResult] = useState<RecipeImportResult | null>(null)
  // Stays 0 until the first report has come in. Position 1 of 3 gives 33, position 2 of 3 gives
  // 67.
  const percent = progress ? Math.round((progress.position / progress.total) * 100) : 0

  async function start() {
    setIsBusy(true)
    setProgress(null)
    setResult(null)
    // The state setter itself is the callback, so each report renders the bar anew while this
    // function still waits.
    const outcome = await importCuratedRecipes(CURATED_RECIPES, setProgress)
    // Not awaited: the result is shown without waiting for it. It runs whatever the outcome is,
    // because an import with errors may still have added recipes.
    void recipesChanged()
    setResult(outcome)
    setIsBusy(false)
    // The failure message carries the errors themselves, since a run can add some recipes and
    // still count as failed.
    if (outcome.success) toast.success(`Successfully imported ${outcome.recipesImported} recipes!`)
    else toast.error(`Import completed with errors: ${outcome.errors.join(', ')}`)
  }

  return (
    <div className="flex max-w-3xl flex-col gap-4">
      <div>
        <Button variant="ghost" size="sm" className="-ml-2" onClick={() => navigate(-1)}>
          <ArrowLeft />
          Back
        </Button>
        <PageHeader
          title="Recipe Import"
          subtitle={`Import ${RECIPE_COUNT} bodybuilding-friendly recipes from the curated document`}
        />
      </div>
      <Card>
        <CardHeader>
          <CardTitle>Import Recipes</CardTitle>
          <CardDescription>
            This will import recipes from the curated document, matching ingredients to the food library. Recipes that
            already exist will be skipped.
          </CardDescription>
        </CardHeader>
        <CardContent className="flex flex-col gap-3">
          <Button size="lg" busy={isBusy} onClick={start}>
            <Download />
            {isBusy ? 'Importing...' : 'Start Import'}
          </Button>
          {isBusy && (
            <div className="flex flex-col gap-1.5 text-muted-foreground text-xs">
              <Progress value={percent} aria-label="Import" />
              {progress && (
                <p>
                  Processing: {progress.title} ({percent}%)
                </p>
              )}
            </div>
          )}
        </CardContent>
      </Card>
      {result && <ImportResults result={result} />}
    </div>
  )
}

/**
 * Upper limit for the rows in the result card; the rest is given as a number.
 */
const MOST_LISTED = 50

/**
 * The errors and the recipe list are left out when they are empty, so a run without either shows
 * just the two totals. The rows can use their position as key because the list isn't reordered
 * while it is shown.
 */
function ImportResults({ result }: { result: RecipeImportResult }) {
  const { success, recipesImported, recipesSkipped, errors, details } = result
  // With 120 details, 50 are listed and the last line says 70 more. With 50 or fewer this is zero
  // or negative, and that line is left out.
  const left = details.length - MOST_LISTED
  return (
    <Card>
      <CardHeader>
        <CardTitle className="flex items-center gap-2">
          {success ? <CircleCheck className="size-5 text-success" /> : <CircleX className="size-5 text-destructive" />}
          Import Results
        </CardTitle>
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        <div className="flex gap-2">
          <Badge variant="success">{recipesImported} Imported</Badge>
          <Badge>{recipesSkipped} Skipped</Badge>
        </div>
        {errors.length > 0 && (
          <AlertBox tone="destructive" title="Errors:">
            <ul className="list-disc pl-5">
              {errors.map((error) => (
                <li key={error}>{error}</li>
              ))}
            </ul>
          </AlertBox>
        )}
        {details.length > 0 && (
          <ul aria-label="Recipes" className="max-h-96 divide-y divide-border overflow-y-auto rounded-card border">
            {details.slice(0, MOST_LISTED).map((recipe, at) => (
              <RecipeOutcome key={at} recipe={recipe} />
            ))}
            {left > 0 && <li className="px-3 py-2 text-muted-foreground text-dense">... and {left} more</li>}
          </ul>
        )}
      </CardContent>
    </Card>
  )
}

/**
 * The literal types are kept so that the values fit the variants of the badge. A new status needs
 * an entry here, or the lookup in RecipeOutcome no longer type-checks.
 */
const STATUS_VARIANTS = { imported: 'success', skipped: 'neutral', failed: 'danger' } as const

/**
 * A long name wraps, while a long reason is cut off in one line and can be read in full in its
 * title.
 */
const RecipeOutcome = ({ recipe: { name, status, reason } }: { recipe: ImportedRecipe }) => (
  <li className={status === 'imported' ? 'bg-success/5' : undefined}>
    <div className="flex items-center gap-3 px-3 py-2">
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block text-dense">{name}</span>
        {reason && (
          <span title={reason} className="block truncate text-muted-foreground text-xs">
            {reason}
          </span>
        )}
      </span>
      <Badge variant={STATUS_VARIANTS[status]}>{status}</Badge>
    </div>
  </li>
)
