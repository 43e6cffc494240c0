/*
 * Starts a run that photographs recipes, shows how far it is and lets it be stopped. The outer
 * component waits for an organisation id, and the inner one follows the run through
 * `useRecipePhotoRun`.
 */
import { Camera } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useRecipePhotoRun } from '@/hooks/meals/useRecipePhotoRun'
import type { RecipeImageJob } from '@/lib/nutrition/recipes'

/**
 * A running job with 3 of 12 done reads "Photographing 3/12". Otherwise the queue decides:
 * position 4 reads "Waiting for a slot (#4)", while position 1 or none reads "Starting".
 */
function labelOf({ status, queue_position, done = 0, total = 0 }: RecipeImageJob) {
  if (status === 'running') return `Photographing ${done}/${total}`
  return (queue_position ?? 0) > 1 ? `Waiting for a slot (#${queue_position})` : 'Starting'
}

/** Has photos made for all recipes without one. */
export function RecipePhotoBatchControl() {
  const orgId = useOrgId()
  return orgId ? <PhotoRun orgId={orgId} /> : null
}

/**
 * Split off so that the hook gets a real id and isn't called conditionally.
 */
function PhotoRun({ orgId }: { orgId: string }) {
  const { job, isActive, isStopping, start, stop } = useRecipePhotoRun(orgId)
  return (
    <div className="flex items-center gap-1">
      <Button variant="outline" busy={isActive} onClick={start}>
        <Camera />
        {isActive && job ? labelOf(job) : 'Photograph my recipes'}
      </Button>
      {isActive && (
        <Button variant="ghost" disabled={isStopping} onClick={stop}>
          {isStopping ? 'Stopping' : 'Stop'}
        </Button>
      )}
    </div>
  )
}
