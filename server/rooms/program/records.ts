/*
 * Declares the stored rows and collections of programs, their phases and their activities. Phases
 * and activities both hang directly on a program through `program_id`, so the parent of an
 * activity is the program and not its phase.
 */
import type { Program, ProgramActivity, ProgramPhase } from '@/lib/program/records'
import { collection, type Stored } from '../../store'

/**
 * Phases are left out because they are rows of their own.
 */
export type ProgramRow = Stored<Omit<Program, 'program_tags' | 'phases'>> & { created_by?: string | null }
export type ProgramPhaseRow = Stored<ProgramPhase> & { program_id: string }
export type ProgramActivityRow = Stored<ProgramActivity>

export const programs = collection<ProgramRow>('programs', { org: 'org_id', label: 'Program' })
export const programPhases = collection<ProgramPhaseRow>('program_phases', {
  org: 'org_id',
  parent: 'program_id',
  parentOf: () => programs,
  label: 'Phase',
})
export const programActivities = collection<ProgramActivityRow>('program_activities', {
  org: 'org_id',
  parent: 'program_id',
  parentOf: () => programs,
  label: 'Activity',
})
