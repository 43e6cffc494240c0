/*
 * Fetches the workout templates under the current organisation id; TemplateLibrary, set up by
 * WORKOUT_TEMPLATES, draws them and calls refetch when somebody retries after an error.
 */
import { useQuery } from '@tanstack/react-query'
import { WORKOUT_TEMPLATES } from '@/components/exercises/templates/workoutTemplates'
import { TemplateLibrary } from '@/components/ui/library/TemplateLibrary'
import { useOrgId } from '@/hooks/core/useOrgId'
import { workoutTemplatesQuery } from '@/lib/workout/cache'

export default function MasterWorkouts() {
  const { data, error, refetch } = useQuery(workoutTemplatesQuery(useOrgId()))
  return <TemplateLibrary settings={WORKOUT_TEMPLATES} items={data} error={error} onRetry={refetch} />
}
