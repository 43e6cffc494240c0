/*
 * Ties the shared tag hook to a program: where its tags are read, saved and refreshed.
 */
import { useTagIds } from '@/hooks/tags/useTagIds'
import { saveProgramTags } from '@/lib/program/api'
import { programTagsChanged, programTagsQuery } from '@/lib/program/cache'

export const useProgramTags = (programId?: string | null) =>
  useTagIds({ query: programTagsQuery(programId ?? ''), save: saveProgramTags, changed: programTagsChanged })
