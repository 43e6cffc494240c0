/*
 * Builds the operator's review page from the store: it joins the platform's exercises with their
 * decisions, linked videos and suggested catalogue entries. State and filter membership are worked
 * out for all unarchived exercises, because the counts need them; only then are filter, search and
 * page applied. Pulled entries are loaded just for the rows shown. The matcher is kept between
 * calls, since building it and matching every name is the costly part.
 */
import { groupBy } from '@/lib/base/objects'
import type { CatalogueReview, CatalogueReviewRow, ReviewFilter } from '@/lib/exercises/review/records'
import { compareNames, matchesExerciseSearch } from '@/lib/exercises/search'
import { PLATFORM_ORG_ID } from '../../../accounts'
import type { Store } from '../../../store'
import { type ExerciseRow, exercises } from '../records'
import { createMatcher } from './matcher'
import { catalogueDecisions, catalogueEntries, catalogueNames, NAMES_ID, type VideoLink, videoLinks } from './records'
import { shownVideo } from './youtube'

/**
 * Keyed by store, so that each store matches against its own names.
 */
const matchers = new WeakMap<Store, { readAt?: string; matchesOf: ReturnType<typeof createMatcher> }>()

/** The names of the catalogue and their matcher, which is made anew when the names were read again. */
function catalogueOf(store: Store) {
  const { names, read_at: readAt } = store.get(catalogueNames, NAMES_ID) ?? { names: [] }
  let matcher = matchers.get(store)
  // The time of reading serves as the version: names changed without a new read_at would go on
  // being matched by the old matcher. Before any names are stored both sides are undefined, and
  // the empty matcher is reused.
  if (!matcher || matcher.readAt !== readAt) {
    matcher = { readAt, matchesOf: createMatcher(names) }
    matchers.set(store, matcher)
  }
  return { size: names.length, matchesOf: matcher.matchesOf }
}

export interface ReviewQuestion {
  filter: ReviewFilter
  search: string
  page: number
  perPage: number
}

/** One page of the platform's exercises with all that could show how they are done. */
export function reviewOf(store: Store, { filter, search, page, perPage }: ReviewQuestion): CatalogueReview {
  const catalogue = catalogueOf(store)
  const decisions = groupBy(store.list(catalogueDecisions), (decision) => decision.exercise_id)
  const links = groupBy(store.list(videoLinks), (link) => link.exercise_id)

  const reviewed = store
    .list(exercises, { org_id: PLATFORM_ORG_ID })
    .filter((exercise) => !exercise.is_archived)
    .sort(compareNames)
    .map((exercise) => {
      const taken = decisions.get(exercise.id) ?? []
      const matches = catalogue.matchesOf([exercise.name, ...(exercise.aliases_json ?? [])])
      const state = stateOf(taken, links.get(exercise.id))
      const isPending = state === 'pending'
      // The filters overlap. An exercise with only weak matches is pending, but neither matched
      // nor unmatched.
      const belongs: Record<ReviewFilter, boolean> = {
        all: true,
        pending: isPending,
        matched: isPending && matches.some(({ confidence }) => confidence !== 'weak'),
        unmatched: isPending && matches.length === 0,
        approved: state === 'approved',
        rejected: state === 'rejected',
      }
      // Decided entries come first and stay listed even if the names no longer match; the set
      // drops those that are also suggested.
      const entryIds = [...new Set([...taken.map(({ mw_id }) => mw_id), ...matches.map(({ id }) => id)])]
      return { exercise, taken, matches, entryIds, state, belongs }
    })

  const wanted = reviewed.filter(
    ({ exercise, belongs }) =>
      belongs[filter] && matchesExerciseSearch(search, exercise.name, exercise.aliases_json ?? []),
  )
  // Deciding on the last exercise of the last page leaves the page before as the last one.
  const start = Math.min(page - 1, Math.max(0, Math.ceil(wanted.length / perPage) - 1)) * perPage
  const shown = wanted.slice(start, start + perPage)
  const ids = shown.flatMap(({ entryIds }) => entryIds)
  const pulled = new Map(store.list(catalogueEntries, { id: ids }).map((entry) => [entry.id, entry]))
  // Counts ignore the search and the page, unlike the total, which follows both filter and search.
  const count = (name: ReviewFilter) => reviewed.filter(({ belongs }) => belongs[name]).length

  return {
    exercises: shown.map(
      ({ exercise, taken, matches, entryIds, state }): CatalogueReviewRow => ({
        id: exercise.id,
        name: exercise.name,
        muscle: muscleOf(exercise),
        equipment: exercise.equipment_json ?? [],
        state,
        decisions: taken.map(({ mw_id, mw_name, status }) => ({ mw_id, mw_name, status })),
        suggestions: matches.map((match) => ({ ...match, pulled: pulled.has(match.id) })),
        references: entryIds.flatMap((id) => {
          // An entry not pulled yet becomes an empty array, which flatMap leaves out.
          const entry = pulled.get(id)
          return entry ?? []
        }),
        youtube: (links.get(exercise.id) ?? []).map(shownVideo),
      }),
    ),
    total: wanted.length,
    per_page: perPage,
    counts: {
      all: count('all'),
      pending: count('pending'),
      matched: count('matched'),
      unmatched: count('unmatched'),
      approved: count('approved'),
      rejected: count('rejected'),
      youtube: reviewed.filter(({ exercise }) => links.has(exercise.id)).length,
    },
    catalog_size: catalogue.size,
  }
}

const muscleOf = (exercise: ExerciseRow) => exercise.primary_muscles_json?.[0] ?? exercise.primary_muscle ?? null

/** A linked video shows the exercise as well as an approved entry does. */
function stateOf(decisions: { status: string }[], links: VideoLink[] = []): CatalogueReviewRow['state'] {
  // One approval outweighs any number of rejections, so rejected means that there are decisions,
  // none of them an approval, and no linked video.
  if (links.length > 0 || decisions.some(({ status }) => status === 'approved')) return 'approved'
  return decisions.length > 0 ? 'rejected' : 'pending'
}
