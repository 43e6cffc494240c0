/*
 * Runs the operator's two long jobs on the platform's foods, the curated import and the
 * recomputing of tags, and keeps what a view needs to show of them. Both go through `useTask`,
 * which allows one run at a time and moves the state from loading to success or error. The jobs
 * turn a thrown error into a result with `errors`, so a run ends with an outcome either way.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { foodsChanged } from '@/lib/foods/cache'
import {
  fetchCuratedFoods,
  importCuratedFoods,
  recomputePlatformFoodTags,
  type TagRecomputeProgress,
} from './platformCatalogue'

/**
 * 'error' also stands for a run that did part of its work.
 */
type TaskState = 'idle' | 'loading' | 'success' | 'error'

/** What a finished run says of itself. */
interface Outcome {
  title: string
  detail?: string
}

interface RunResult {
  outcome: Outcome
  errors: string[]
}

/** Something that the operator starts, watches, and may start again. */
export interface CatalogueTask {
  state: TaskState
  start: () => void
  outcome: Outcome | null
  errors: string[]
}

/**
 * `run` must not reject: nothing here catches it, and the task would stay in 'loading' with its
 * lock held.
 */
function useTask(run: () => Promise<RunResult>): CatalogueTask {
  const [state, setState] = useState<TaskState>('idle')
  const [result, setResult] = useState<RunResult | null>(null)
  // A ref changes at once, whereas a second click before the next render would still see the old
  // state.
  const isRunning = useRef(false)

  async function start() {
    if (isRunning.current) return
    isRunning.current = true
    setState('loading')
    setResult(null)
    const finished = await run()
    // Also after a run with errors, since some foods may have been stored before or beside the
    // failure.
    foodsChanged()
    isRunning.current = false
    setResult(finished)
    setState(finished.errors.length > 0 ? 'error' : 'success')
  }

  return { state, start, outcome: result?.outcome ?? null, errors: result?.errors ?? [] }
}

const messageOf = (error: unknown) => (error instanceof Error && error.message) || 'Unknown error'

export function useCuratedImport() {
  // Lines of a repeated run are added below those of the earlier ones.
  const [log, setLog] = useState<string[]>([])
  const write = (line: string) => setLog((lines) => [...lines, line])
  // Serves only the count shown as `listedCount`; the import fetches the list for itself.
  const list = useQuery({ queryKey: ['curated-foods'], queryFn: fetchCuratedFoods, retry: 1 })

  const task = useTask(async () => {
    write('Starting import process...')
    write('Fetching CSV...')
    const result = await importCuratedFoods().catch((error) => ({
      importedCount: 0,
      knownCount: 0,
      errors: [messageOf(error)],
    }))
    const { importedCount, knownCount, errors } = result
    const known = knownCount > 0 ? `${knownCount} were in the catalogue already.` : undefined
    // If 1 of 120 missing foods is refused, the other 119 are stored, and the task still ends as
    // 'error' with "Imported: 119 foods".
    if (errors.length > 0) {
      write(`Failed! Errors: ${errors.join(', ')}`)
      const detail = `Imported: ${importedCount} foods`
      return { outcome: { title: 'Import completed with errors:', detail }, errors }
    }
    // `known` is undefined when no food was there before, and the filter then leaves it out.
    write([`Success! Imported ${importedCount} foods.`, known].filter(Boolean).join(' '))
    return { outcome: { title: `Successfully imported ${importedCount} foods!`, detail: known }, errors }
  })
  return { ...task, log, listedCount: list.data?.length }
}

export function useTagRecompute() {
  const [progress, setProgress] = useState<TagRecomputeProgress | null>(null)
  const task = useTask(async () => {
    setProgress(null)
    const { processedCount, updatedCount, errors } = await recomputePlatformFoodTags(setProgress).catch((error) => ({
      processedCount: 0,
      updatedCount: 0,
      errors: [messageOf(error)],
    }))
    if (errors.length > 0) {
      const detail = `Processed: ${processedCount}, Updated: ${updatedCount}`
      return { outcome: { title: 'Recompute completed with errors:', detail }, errors }
    }
    return { outcome: { title: `Processed ${processedCount} foods, updated ${updatedCount} with new tags!` }, errors }
  })
  // Progress is reported before a food is handled, so 100 appears while the last is still in work.
  // Food 3 of 8 gives 37.5, shown as 38.
  const percent = progress ? Math.round((progress.current / progress.total) * 100) : 0
  return { ...task, progress, percent }
}
