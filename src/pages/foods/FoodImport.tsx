/*
 * Gives the operator two tasks, importing the curated foods and recomputing their tags, each with
 * its own card, button and result. The hooks do the work and report it as a state, an outcome and
 * errors; TaskCard draws both from that common shape. A task starts from its button or from the
 * address: `auto=true` starts the import, and `recompute=true` lets the tags follow once the
 * import has succeeded.
 */
import { Database, Tags } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { OperatorOnly } from '@/components/core/OperatorOnly'
import { AlertBox } from '@/components/ui/AlertBox'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { PageHeader } from '@/components/ui/PageHeader'
import { Progress } from '@/components/ui/Progress'
import { type CatalogueTask, useCuratedImport, useTagRecompute } from '@/hooks/foods/useCatalogueTasks'

/** The operator fills the catalogue that every organisation sees, and brings its tags up to date. */
export default function FoodImport() {
  // CatalogueTasks can start an import merely by being rendered, so it must stay inside
  // OperatorOnly and its effect must not move up here.
  return (
    <OperatorOnly>
      <CatalogueTasks />
    </OperatorOnly>
  )
}

function CatalogueTasks() {
  const [query] = useSearchParams()
  const curated = useCuratedImport()
  const tags = useTagRecompute()

  // Without a dependency list this runs after every render and so notices each change of state;
  // the 'idle' tests keep a task that has begun from being started again. With
  // `?auto=true&recompute=true` the import starts first, nothing happens while it loads, and its
  // success starts the tags. If it fails, the tags stay idle. With `recompute=true` alone, they
  // wait for an import started by hand.
  useEffect(() => {
    if (query.get('auto') === 'true' && curated.state === 'idle') curated.start()
    if (query.get('recompute') === 'true' && curated.state === 'success' && tags.state === 'idle') tags.start()
  })

  // Until the number of listed foods is known, the description reads "Import the curated foods".
  // The bar needs both the loading state and a first progress report, while the button's label
  // already shows a percentage.
  return (
    <div className="flex flex-col gap-4">
      <PageHeader title="Food database import" subtitle="Import the curated food list and recompute food tags" />
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <TaskCard
          icon={<Database />}
          title="Import Curated Food Database"
          description={`Import ${curated.listedCount ?? 'the'} curated foods into the database`}
          task={curated}
          startLabel="Start Import"
          busyLabel="Importing..."
        >
          <p>This will:</p>
          <ul className="list-disc pl-5">
            <li>Parse the curated CSV file</li>
            <li>Apply category fixes</li>
            <li>Convert per-100g values to per-gram</li>
            <li>Import foods in batches of 50</li>
          </ul>
          <ImportLog lines={curated.log} />
        </TaskCard>
        <TaskCard
          icon={<Tags />}
          title="Recompute Food Tags"
          description="Calculate nutritional claims & dietary preference tags for all foods"
          task={tags}
          startLabel="Recompute All Tags"
          busyLabel={`Computing Tags... (${tags.percent}%)`}
        >
          <p>This will compute tags like:</p>
          <ul className="list-disc pl-5">
            <li>
              <strong>Nutritional:</strong> lean-protein, high-iron, high-calcium, low-sodium, low-calorie, etc.
            </li>
            <li>
              <strong>Dietary:</strong> pescatarian, plant-based, diabetic-friendly, pcos-friendly, low-fodmap, etc.
            </li>
          </ul>
          {tags.state === 'loading' && tags.progress && (
            <div>
              <p className="flex justify-between gap-3">
                <span className="truncate">{tags.progress.currentFood}</span>
                <span className="shrink-0 tabular-nums">
                  {tags.progress.current} / {tags.progress.total}
                </span>
              </p>
              <Progress value={tags.percent} aria-label="Tags" className="mt-1" />
            </div>
          )}
        </TaskCard>
      </div>
    </div>
  )
}

interface TaskCardProps {
  icon: ReactNode
  title: string
  description: string
  /**
   * What just one of the tasks has, such as the import's log or the tags' progress, is not read
   * from here; CatalogueTasks renders it and passes it in as children.
   */
  task: CatalogueTask
  /**
   * Also decides the look of the button: the exact text 'Start Import' gets the default variant,
   * and another label the secondary one.
   */
  startLabel: string
  busyLabel: string
  children: ReactNode
}

function TaskCard({ icon, title, description, task, startLabel, busyLabel, children }: TaskCardProps) {
  // `outcome` alone decides whether the result box appears, and `state` only colours it: green for
  // success, red for anything else. At most three errors are listed, so with five the last two are
  // left out. They stand inside the box and don't show without an outcome.
  const { state, start, outcome, errors } = task
  const isBusy = state === 'loading'
  return (
    <Card>
      <CardHeader>
        <CardTitle className="flex items-center gap-2 [&>svg]:size-4">
          {icon}
          {title}
        </CardTitle>
        <CardDescription>{description}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-3 text-dense">
        {children}
        {outcome && (
          <AlertBox tone={state === 'success' ? 'success' : 'destructive'} title={outcome.title}>
            {outcome.detail && <p>{outcome.detail}</p>}
            {errors.slice(0, 3).map((error) => (
              <p key={error}>• {error}</p>
            ))}
          </AlertBox>
        )}
        <Button variant={startLabel === 'Start Import' ? 'default' : 'secondary'} busy={isBusy} onClick={start}>
          {isBusy ? busyLabel : startLabel}
        </Button>
      </CardContent>
    </Card>
  )
}

/** Turned round, so that it stands at its newest line. */
const ImportLog = ({ lines }: { lines: string[] }) => (
  <div className="flex max-h-32 flex-col-reverse overflow-y-auto rounded-control bg-muted p-2 font-mono text-caption">
    <div>{lines.length > 0 ? lines.map((line, at) => <p key={at}>{line}</p>) : 'Waiting to start...'}</div>
  </div>
)
