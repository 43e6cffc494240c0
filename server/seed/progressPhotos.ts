import { shiftIsoDate } from '@/lib/base/dates'
import type { ProgressPhotoMark } from '@/lib/progress/photos/marks'
import { PLATFORM_ORG_ID } from '../accounts'
import { formSubmissions, poses } from '../rooms/forms/records'
import { mediaEntries } from '../rooms/progress/mediaEntries'
import { photoMarks } from '../rooms/progress/photoContext'
import type { SeededPerson } from './clients'
import { drawFigure, type FigurePose } from './figures'
import { makePicture } from './madeFiles'
import type { Person } from './people'
import { coloursOf } from './portraits'
import type { Practice } from './practice'

/** From slim to stout, each taken from another distance and place. */
const STAGES = [
  { girth: 0.98, size: 0.9, place: 0 },
  { girth: 1.1, size: 0.76, place: 0.05 },
  { girth: 1.22, size: 0.86, place: -0.04 },
  { girth: 1.36, size: 0.72, place: 0.02 },
  { girth: 1.5, size: 0.82, place: -0.02 },
]

/** Drawn once for everybody, and then coloured. */
const figures = new Map<string, ReturnType<typeof drawFigure>>()

/** A progress photo of a person. A higher stage is a stouter one. */
export function makePhoto(person: Person, pose: FigurePose, stage: number, isFlexed = false): Uint8Array {
  const isWoman = person.gender === 'female'
  const key = [isWoman, pose, stage, isFlexed].join()
  const paint = figures.get(key) ?? drawFigure({ pose, isWoman, isFlexed, ...STAGES[stage]! })
  figures.set(key, paint)
  return paint(coloursOf(person))
}

interface PhotoPose {
  id: string | null
  shows: FigurePose
  isFlexed?: boolean
}

interface Album {
  /** Whose photos they are: the first client that fits. */
  whose: (person: SeededPerson) => boolean
  days: number
  /** Weeks from one day with photos to the next. */
  apart: number
  /** Stages at the beginning and the end. */
  from: number
  to: number
  /** Among the days, from the newest on: where the coach set marks. */
  marks?: [day: number, kind: ProgressPhotoMark['kind']][]
  /** After the last day on which the client logged anything. */
  sentLater?: number
  /** What is odd about these photos. Returning nothing leaves the slot empty. */
  change?: (photo: Photo, day: number) => Photo | null
}

interface Photo {
  pose_id: string | null
  storage_path: string
}

const unchanged = (photo: Photo): Photo | null => photo

/** Months of photos for clients of every kind, and those that clients sent with their check-ins. */
export function seedProgressPhotos(practice: Practice) {
  const { store, orgId, files } = practice
  const platform = store.list(poses, { org_id: PLATFORM_ORG_ID }, { order: 'order_index' })
  const own = store.insert(poses, {
    org_id: orgId,
    name: 'Most muscular',
    description: 'Lean forward, fists together in front of the belly.',
    category: 'custom',
    is_system: false,
    order_index: 100,
  })
  const shown = (name: string) =>
    (['front', 'side', 'back'] as const).find((pose) => name.toLowerCase().startsWith(pose))
  const allPoses = [...platform, own].map(
    ({ id, name }): PhotoPose => ({ id, shows: shown(name) ?? 'front', isFlexed: !name.endsWith('relaxed') }),
  )
  const relaxed = allPoses.filter(({ isFlexed }) => !isFlexed)
  const save = (name: string, bytes: Uint8Array) =>
    files.publicUrl(files.save(store, { name, type: 'image/png', bytes }, { org_id: orgId, folder: 'progress' }))

  const is = (aim: string, story: string) => (one: SeededPerson) =>
    one.aim === aim && one.story === story && !one.programOnly && one.weeks >= 10
  const emptyRoom = () => save('empty room.png', makePicture(360, 480, [214, 208, 198], [150, 142, 134]))
  const albums: Album[] = [
    {
      whose: is('fat_loss', 'thriving'),
      days: 8,
      apart: 3,
      from: 4,
      to: 0,
      marks: [
        [7, 'favourite'],
        [3, 'favourite'],
        [5, 'pin'],
      ],
      // Nobody was there to take the picture from behind.
      change: (photo, day) => (day === 1 && photo.pose_id === relaxed[2]?.id ? null : photo),
    },
    { whose: is('contest_prep', 'thriving'), days: 5, apart: 4, from: 3, to: 0 },
    {
      whose: is('fat_loss', 'steady'),
      days: 6,
      apart: 4,
      from: 4,
      to: 2,
      change: (photo, day) => {
        if (day === 0 && photo.pose_id === relaxed[1]?.id) return { ...photo, pose_id: null }
        // Uploaded to a storage that is gone.
        const lost = 'https://old.file-storage.invalid/storage/v1/object/public/progress/back.jpg'
        return day === 2 && photo.pose_id === relaxed[2]?.id ? { ...photo, storage_path: lost } : photo
      },
    },
    // On holiday he stands on no scale.
    { whose: is('maintenance', 'paused'), days: 4, apart: 5, from: 1, to: 1, sentLater: 12 },
    {
      whose: is('health', 'steady'),
      days: 4,
      apart: 5,
      from: 4,
      to: 3,
      change: (photo, day) =>
        day === 1 && photo.pose_id === relaxed[0]?.id ? { ...photo, storage_path: emptyRoom() } : photo,
    },
    { whose: is('gaining', 'thriving'), days: 5, apart: 3, from: 0, to: 1 },
  ]

  for (const { whose, days, apart, from, to, marks = [], sentLater = 0, change = unchanged } of albums) {
    const person = practice.people.find(whose)
    if (!person) continue
    const client = { org_id: orgId, client_id: person.clientId }
    // Today's would be from the future when the practice is made before dawn.
    const dayOf = (back: number) => shiftIsoDate(person.lastDay, sentLater - 1 - 7 * apart * back)
    for (let back = days - 1; back >= 0; back--) {
      const day = dayOf(back)
      if (day < person.startDay) continue
      const stage = Math.round(to + ((from - to) * back) / (days - 1))
      for (const { id, shows, isFlexed } of person.aim === 'contest_prep' ? allPoses : relaxed) {
        const storage_path = save(`${shows}.png`, makePhoto(person, shows, stage, isFlexed))
        const photo = change({ pose_id: id, storage_path }, back)
        if (photo) addPhoto(practice, person, day, photo)
      }
    }
    for (const [back, kind] of marks) store.insert(photoMarks, { ...client, recorded_date: dayOf(back), kind })
  }
  for (const person of practice.people) addCheckInPhotos(practice, person, relaxed)
}

function addPhoto({ store, orgId }: Practice, person: SeededPerson, day: string, photo: Photo, sentWith?: string) {
  store.insert(mediaEntries, {
    org_id: orgId,
    client_id: person.clientId,
    media_type: 'photo',
    recorded_date: day,
    source_type: sentWith ? 'check_in' : 'manual',
    source_id: sentWith ?? null,
    created_at: `${day}T07:00:00.000Z`,
    ...photo,
  })
}

/** A check-in asks for the poses in their order. */
function addCheckInPhotos(practice: Practice, person: SeededPerson, asked: PhotoPose[]) {
  for (const { id, submitted_at, responses_json } of practice.store.list(formSubmissions, {
    client_id: person.clientId,
  })) {
    const photos = (responses_json.field_photos ?? []) as { url: string }[]
    photos.forEach(({ url }, index) => {
      const photo = { pose_id: asked[index]?.id ?? null, storage_path: url }
      addPhoto(practice, person, submitted_at.slice(0, 10), photo, id)
    })
  }
}
