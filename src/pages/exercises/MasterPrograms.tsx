/*
 * Queries the programs for the current organisation id and leaves their display, including errors
 * and retries, to TemplateLibrary with the settings in PROGRAM_TEMPLATES.
 */
import { useQuery } from '@tanstack/react-query'
import { PROGRAM_TEMPLATES } from '@/components/program/library/programTemplates'
import { TemplateLibrary } from '@/components/ui/library/TemplateLibrary'
import { useOrgId } from '@/hooks/core/useOrgId'
import { programsQuery } from '@/lib/program/cache'

export default function MasterPrograms() {
  const { data, error, refetch } = useQuery(programsQuery(useOrgId()))
  return <TemplateLibrary settings={PROGRAM_TEMPLATES} items={data} error={error} onRetry={refetch} />
}
