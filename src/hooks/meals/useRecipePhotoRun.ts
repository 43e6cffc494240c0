import { useCallback, useEffect, useState } from 'react'
import { toast } from '@/hooks/toast'
import { reportFailure } from '@/lib/core/failures'
import {
  cancelRecipeImageJob,
  fetchRecipeImageJob,
  fetchRecipeImageJobStatus,
  generateRecipeImages,
} from '@/lib/nutrition/api'
import { recipesChanged } from '@/lib/nutrition/cache'
import type { RecipeImageJob } from '@/lib/nutrition/recipes'

const ASK_EVERY_MS = 4000
/** Long enough to read why nothing was photographed. */
const FAILURE_SHOWN_MS = 12_000

const isActive = (job: RecipeImageJob | null): job is RecipeImageJob =>
  job?.status === 'queued' || job?.status === 'running'

/** Says how a run ended. */
function reportEnd({ status, done = 0, failed = 0, error }: RecipeImageJob) {
  const counts = `${done} photographed${failed > 0 ? `, ${failed} failed` : ''}`
  const text = `${counts}.${status === 'cancelled' ? ' Stopped.' : ''}`
  if (status !== 'failed' && !(done === 0 && error)) toast.success(text)
  else toast.error(text, { description: error ?? undefined, duration: FAILURE_SHOWN_MS })
}

/** The run in which the server makes photos for all recipes without one: to start, follow and stop. */
export function useRecipePhotoRun(orgId: string) {
  const [job, setJob] = useState<RecipeImageJob | null>(null)
  const [isStopping, setIsStopping] = useState(false)

  const take = useCallback((next: RecipeImageJob, before: RecipeImageJob | null) => {
    setJob(next)
    if (next.done !== before?.done || !isActive(next)) void recipesChanged()
    if (!isActive(next)) reportEnd(next)
  }, [])

  // A run that was started earlier goes on while nobody looks.
  useEffect(() => {
    let isShown = true
    setJob(null)
    const resume = (latest: RecipeImageJob | null) => isShown && setJob((current) => current ?? latest)
    fetchRecipeImageJobStatus(orgId).then(resume, () => {})
    return () => {
      isShown = false
    }
  }, [orgId])

  useEffect(() => {
    if (!isActive(job)) return
    let isShown = true
    let timer = setTimeout(ask, ASK_EVERY_MS)
    async function ask() {
      try {
        const next = await fetchRecipeImageJob(job!.id)
        if (isShown) take(next, job)
      } catch {
        // The run goes on, whatever became of one request.
        if (isShown) timer = setTimeout(ask, ASK_EVERY_MS)
      }
    }
    return () => {
      isShown = false
      clearTimeout(timer)
    }
  }, [job, take])

  async function start() {
    try {
      take(await generateRecipeImages(orgId), null)
    } catch (error) {
      reportFailure(error, { failed: 'Could not start the run.' })
    }
  }

  async function stop() {
    if (!job) return
    setIsStopping(true)
    try {
      const stopped = await cancelRecipeImageJob(job.id, orgId)
      toast.success('Stopping after the current photo.')
      // One that still waited for its turn has ended by this.
      if (isActive(stopped)) setJob(stopped)
      else take(stopped, job)
    } catch (error) {
      reportFailure(error, { failed: 'Could not stop the run.' })
    }
    setIsStopping(false)
  }

  return { job, isActive: isActive(job), isStopping, start, stop }
}
