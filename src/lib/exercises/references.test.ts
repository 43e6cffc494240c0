/*
 * Checks which picture and which video an exercise shows when several sources compete, and how
 * equipment and movement patterns are presented. The sources are the organisation's own link, the
 * reference clips, the stored image and the platform's link.
 */
import { expect, it } from 'vitest'
import { equipmentIconKind } from './equipmentIconKind'
import type { MergedExercise } from './records'
import { exerciseThumbnailUrl, exerciseVideo, formatMovementPattern, type PlatformReference } from './references'

/**
 * The cast lets a case name just the fields that matter to it; the others are undefined at run
 * time.
 */
const exercise = (fields: Partial<MergedExercise>) => fields as MergedExercise
const clip = (gender: string, angle: string, poster: string | null) => ({ url: `${gender}.mp4`, poster, gender, angle })
const reference = (...videos: PlatformReference['videos']) => [
  { source_id: 1, source_name: 'Squat', steps: [], videos },
]

const own = 'https://youtu.be/own_video_1'
const platform = 'https://youtu.be/platform_01'
const picture = (id: string) => `https://img.youtube.com/vi/${id}/mqdefault.jpg`

// Rows give competing sources at once, so that the order of preference shows. A male side view is
// chosen before its poster is looked at: where it has none, the female clip's 'f' is not tried and
// the stored image 'i' follows.
it.each<[string, Partial<MergedExercise>, PlatformReference[], string | null]>([
  [
    'own video',
    { override_youtube_url: own, image_url: 'i' },
    reference(clip('male', 'side', 'p')),
    picture('own_video_1'),
  ],
  ['male side view', { image_url: 'i' }, reference(clip('female', 'side', 'f'), clip('male', 'side', 'm')), 'm'],
  ['first poster', { image_url: 'i' }, reference(clip('female', 'side', null), clip('female', 'front', 'f')), 'f'],
  [
    'no poster of the side view',
    { image_url: 'i' },
    reference(clip('female', 'side', 'f'), clip('male', 'side', null)),
    'i',
  ],
  ['platform video', { youtube_url: platform }, [], picture('platform_01')],
  ['nothing', {}, [], null],
])('picture: %s', (_title, fields, references, expected) => {
  expect(exerciseThumbnailUrl(exercise(fields), references)).toBe(expected)
})

it('plays the own link, else the references, else the link of the platform, and no script', () => {
  const references = reference(clip('male', 'side', null))
  // A merged exercise carries its own link in both fields, as the override's link also replaces
  // youtube_url.
  const both = { override_youtube_url: own, youtube_url: own }
  expect(exerciseVideo(exercise(both), references)).toEqual({ link: own })
  // The same platform link loses to the references here and is played in the next check, where
  // there are none.
  expect(exerciseVideo(exercise({ youtube_url: platform }), references)).toBe('references')
  expect(exerciseVideo(exercise({ youtube_url: platform }))).toEqual({ link: platform })
  // A link that can't be opened as a video page gives null, so there is nothing to click.
  expect(exerciseVideo(exercise({ youtube_url: 'javascript:alert(1)' }))).toBeNull()
})

it.each([
  ['EZ Bar', 'bodyweight'],
  ['Rowing Machine', 'machine'],
  ['Jump Rope', 'band'],
  ['Foam Roller', 'mobility'],
  ['Weight Plate', 'machine'],
  ['Trap Bar', 'barbell'],
  [null, 'bodyweight'],
])('%s shows the %s icon', (equipment, kind) => {
  expect(equipmentIconKind(equipment)).toBe(kind)
})

it('words movement patterns', () => {
  expect(formatMovementPattern('vertical-push')).toBe('Vertical Push')
  expect(formatMovementPattern(null)).toBe('-')
})
