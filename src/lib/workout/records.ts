import type { ContentRevision } from '@/lib/base/revisions'
import type { LibraryExercise } from '@/lib/exercises/records'
import type { Tag } from '@/lib/tags/records'

export type WorkoutType = 'structured' | 'cardio' | 'pdf' | 'interval'
export type TimedProtocol = 'general' | 'amrap' | 'emom' | 'fortime' | 'tabata'

/** One exercise of a workout. Prescriptions are texts, so that ranges and words stay as typed. */
export interface ExerciseRow {
  id: string
  orderIndex: number
  /** Empty for a slot without an exercise. */
  exerciseId: string
  exercise?: LibraryExercise
  rowKind?: 'standard' | 'cardio'
  recipe?: string
  setsCount?: number
  sets: { id: string; reps?: string; load?: string }[]
  metric1Type: string
  metric1Value: string
  metric2Type: string
  metric2Value: string
  hiddenMetric2?: boolean
  metric3Type?: string
  metric3Value?: string
  hiddenMetric3?: boolean
  restTime: string
  hiddenRest?: boolean
  tempo: string
  coachNotesClientVisible: string
  /** What an imported program calls the exercise. The notes begin with it, until another exercise takes its place. */
  ownName?: string
  intensifier?: { type: string; instructions?: string; protocolFields?: Record<string, unknown> }
  alternatives: { id: string }[]
  swaps: { libraryDefaults: string[]; overrides: string[]; effectiveList: string[] }
  timed?: { rounds?: number; workSec?: number; restSec?: number; reps?: string; hiddenReps?: boolean }
  /** The row that this one was copied from: the server gives it the same values for single weeks. */
  copiedFrom?: string
}

export interface ExerciseGroup {
  id: string
  type: 'single' | 'superset' | 'rest'
  orderIndex: number
  exercises: ExerciseRow[]
  restSeconds?: number
  timedRounds?: number
}

/** The settings of all protocols, so that switching between them loses nothing. */
export interface TimedSettings {
  general: { rounds: number }
  amrap: { cap: number; cycles: number; restAfter?: number }
  fortime: { rounds: number; cap?: number }
  emom: { interval: number; total: number; restAfter?: number }
  tabata: { work: number; rest: number }
}

export interface WorkoutSection {
  id: string
  name: string
  instructionsText: string
  orderIndex: number
  isCollapsedUI?: boolean
  groups: ExerciseGroup[]
  isTimed: boolean
  timedSchemaVersion?: 2
  timedProtocol?: TimedProtocol
  timedSettings?: TimedSettings
  countOnVolume?: boolean
}

/** A workout in an editor: the stored document together with its name. */
export interface EditorWorkout {
  id: string
  name: string
  notes: string
  sections: WorkoutSection[]
  volumeTrackingEnabled?: boolean
}

/** The part of a section template that makes it a timed section; null for a plain one. */
export type SectionTimedJson = Required<
  Pick<WorkoutSection, 'timedSchemaVersion' | 'timedProtocol' | 'timedSettings'>
> & { isTimed: true }

export interface WorkoutContent {
  notes: string
  sections: WorkoutSection[]
  volumeTrackingEnabled?: boolean
}

/** The clients who have a library workout on their calendar, and so get what is changed in it. */
export interface WorkoutReach {
  names: string[]
  /** Whom the reader doesn't see. */
  others: number
}

/** A stored workout: of the library, of a program's phase, or of a client's plan. */
export interface WorkoutSession extends ContentRevision {
  id: string
  org_id: string
  name: string
  workout_type: WorkoutType
  content_json: WorkoutContent | null
  estimated_minutes: number | null
  /** The phase of a program or of a client's plan; none for a library workout. */
  program_phase_id: string | null
  /** Cardio workouts of a client's plan belong to no phase. */
  client_plan_id?: string | null
  order_index?: number | null
  day_of_week?: number | null
  is_optional?: boolean
  tags_json?: string[] | null
  workout_session_tags?: WorkoutSessionTag[]
  /** What it asked for before it was changed, the oldest first. */
  earlier_contents?: EarlierContent[]
  created_at: string
}

export interface EarlierContent {
  /** The moment of the change. */
  until: string
  content_json: WorkoutContent | null
}

/** What a workout asked for at a moment. */
export const contentAt = (
  { content_json, earlier_contents = [] }: Pick<WorkoutSession, 'content_json' | 'earlier_contents'>,
  moment: string,
): WorkoutContent | null => (earlier_contents.find(({ until }) => moment < until) ?? { content_json }).content_json

export interface WorkoutSessionTag {
  tag: Pick<Tag, 'id' | 'name' | 'color'> | null
}

export const tagsOfWorkout = ({ workout_session_tags }: Pick<WorkoutSession, 'workout_session_tags'>) =>
  (workout_session_tags ?? []).flatMap(({ tag }) => tag ?? [])

/** One section that is kept to be put into workouts. */
export interface SectionTemplate extends ContentRevision {
  id: string
  org_id: string
  name: string
  instructions_text: string | null
  groups_json: ExerciseGroup[] | null
  timed_json: Partial<SectionTimedJson> | null
  /** As `countOnVolume` of a section. */
  count_on_volume?: boolean | null
  /** Tags of the category "section". */
  tag_ids: string[]
  created_at: string
}

export type NewSectionTemplate = Pick<
  SectionTemplate,
  'org_id' | 'name' | 'instructions_text' | 'groups_json' | 'timed_json' | 'count_on_volume'
> &
  ContentRevision & { id?: string }

export type NewWorkoutSession = Pick<WorkoutSession, 'org_id' | 'name'> & Partial<WorkoutSession>

/** An older record of one exercise, still kept beside a workout's content. */
export interface WorkoutSessionExercise {
  id?: string
  org_id: string
  exercise_id: string
  order_index: number
  section_name: string | null
  prescription_json: unknown
}
