/*
 * Describes two libraries, workouts and cardio, that hold the same kind of record. The cardio
 * settings start as a copy of the workout settings and replace texts, paths, icon and filters,
 * while card, columns, server calls, preview and assign dialog stay shared. A change to one of
 * those shared parts therefore reaches both libraries.
 */
import { Dumbbell, HeartPulse } from 'lucide-react'
import { createdColumn, tagsColumn, tagsFilter } from '@/components/ui/library/columns'
import type { LibrarySettings } from '@/components/ui/library/settings'
import { preloadable } from '@/components/ui/preloadable'
import { pluralize } from '@/lib/base/text'
import {
  bulkDeleteWorkoutSessions,
  bulkTagWorkoutSessions,
  deleteWorkoutSession,
  duplicateWorkoutSession,
} from '@/lib/workout/api'
import { libraryWorkoutsChanged } from '@/lib/workout/cache'
import { tagsOfWorkout, type WorkoutSession } from '@/lib/workout/records'
import { ScheduleWorkoutsDialog } from './ScheduleWorkoutsDialog'

/**
 * For mode 'add' with 2 tags and 3 workouts this gives "Added 2 tags on 3 workouts", provided
 * pluralize appends a plain s.
 */
const tagged = (mode: 'add' | 'remove', tagCount: number, itemCount: number) =>
  `${mode === 'add' ? 'Added' : 'Removed'} ${pluralize(tagCount, 'tag')} on ${pluralize(itemCount, 'workout')}`

export const WORKOUT_TEMPLATES: LibrarySettings<WorkoutSession> = {
  title: 'Workout Templates',
  subtitle: 'Create and manage reusable workout templates for your clients',
  viewKey: 'master-workouts-view',
  newPath: '/workout/new/structured',
  right: 'can_edit_training',
  // The path carries no query of its own, which lets the cardio settings append theirs with a
  // question mark.
  editPath: (id) => `/workout/edit/${encodeURIComponent(id)}`,
  words: {
    item: 'workout',
    Item: 'Workout',
    newItem: 'New Workout',
    nameTitle: 'Workout Name',
    search: 'Search workouts...',
    selectAll: 'Select all workouts',
    deleted: 'Workout deleted successfully',
    tagged,
    noMatch: { title: 'No workouts match your filters', description: 'Try adjusting your search or tag filters' },
    empty: { title: 'No workouts yet', description: 'Create your first workout template to get started' },
  },

  icon: Dumbbell,
  card: (workout) => {
    // Missing content and missing sections both count as 0, and the figure is then left off the
    // card instead of reading "0 sections".
    const sectionCount = workout.content_json?.sections?.length ?? 0
    // Null means that there is no estimate. An estimate of 0 is a number like others and reads "~0
    // min".
    const minutes = workout.estimated_minutes
    return {
      stats: [
        ...(sectionCount > 0 ? [{ label: pluralize(sectionCount, 'section') }] : []),
        { label: minutes === null ? 'Duration TBD' : `~${minutes} min` },
      ],
      tags: tagsOfWorkout(workout),
    }
  },
  columns: [
    tagsColumn(tagsOfWorkout),
    {
      key: 'duration',
      title: 'Duration',
      className: 'w-28',
      // Workouts without an estimate sort as 0 minutes, so in ascending order they come before one
      // of 5 minutes, although their cell shows a dash.
      compare: (a, b) => (a.estimated_minutes ?? 0) - (b.estimated_minutes ?? 0),
      cell: ({ estimated_minutes }) => (estimated_minutes === null ? '-' : `${estimated_minutes} min`),
    },
    createdColumn,
  ],
  filters: [tagsFilter(tagsOfWorkout, 'No tags used in workouts yet')],

  calls: {
    // Wrapped so that the id alone is passed on, whatever further arguments the caller gives.
    duplicate: (id) => duplicateWorkoutSession(id),
    remove: deleteWorkoutSession,
    removeMany: bulkDeleteWorkoutSessions,
    tagMany: bulkTagWorkoutSessions,
    changed: libraryWorkoutsChanged,
  },
  tagCategory: 'workout',
  Preview: preloadable(async () => (await import('./WorkoutTemplatePreview')).default),
  Assign: ScheduleWorkoutsDialog,
}

/**
 * The spread must come first, or it would overwrite the cardio values. It is shallow: words is
 * replaced as a whole, so a text such as "deleted" isn't inherited and has to be repeated here if
 * cardio is to have it.
 */
export const CARDIO_TEMPLATES: LibrarySettings<WorkoutSession> = {
  ...WORKOUT_TEMPLATES,
  title: 'Cardio Templates',
  subtitle: 'Create and manage reusable cardio programs',
  viewKey: 'cardio-templates-view',
  // The editor stores the type that its URL names.
  newPath: '/workout/new/structured?type=cardio',
  // Builds on the workout path, so the id is already encoded: "a b" becomes
  // "/workout/edit/a%20b?type=cardio".
  editPath: (id) => `${WORKOUT_TEMPLATES.editPath(id)}?type=cardio`,
  words: {
    item: 'template',
    Item: 'Cardio template',
    newItem: 'New Cardio Program',
    nameTitle: 'Name',
    search: 'Search cardio templates...',
    selectAll: 'Select all',
    // Takes no notice of mode or counts, unlike the message for workouts.
    tagged: () => 'Tags updated',
    noMatch: { title: 'No matching cardio templates', description: 'Try adjusting your search or filters' },
    empty: { title: 'No cardio templates yet', description: 'Create your first cardio program template' },
  },
  icon: HeartPulse,
  iconColorClass: 'bg-success/11 text-success',
  filters: [tagsFilter(tagsOfWorkout, 'No tags used in cardio templates yet')],
}
