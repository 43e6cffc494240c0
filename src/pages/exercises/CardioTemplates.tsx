/*
 * Loads the organisation's cardio templates and hands them, with any error and a way to retry, to
 * the shared TemplateLibrary, which CARDIO_TEMPLATES configures.
 */
import { useQuery } from '@tanstack/react-query'
import { CARDIO_TEMPLATES } from '@/components/exercises/templates/workoutTemplates'
import { TemplateLibrary } from '@/components/ui/library/TemplateLibrary'
import { useOrgId } from '@/hooks/core/useOrgId'
import { cardioTemplatesQuery } from '@/lib/workout/cache'

export default function CardioTemplates() {
  const { data, error, refetch } = useQuery(cardioTemplatesQuery(useOrgId()))
  return <TemplateLibrary settings={CARDIO_TEMPLATES} items={data} error={error} onRetry={refetch} />
}
