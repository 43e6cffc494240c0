/*
 * Holds the state of a comparison of two days and derives from it all that the view and the export
 * show. The picked days lead to two photo sets, these to the poses they offer, and the current
 * pose to one photo per side. Photos without an analysis go to the background runner; its results
 * come back through the photo sets and supply the landmarks for aligning. Zoom is shared by both
 * sides, while each side has its own move. The export gets the same days, texts and moves, but for
 * every pose.
 */
import { useMemo, useState } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { shownDifference } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import {
  alignmentLandmarks,
  clampCompareZoom,
  DEFAULT_PHOTO_SIZE,
  type Frame,
  findAlignment,
  NO_PAN,
  type PanOffset,
  type PhotoSize,
  placePhoto,
} from '@/lib/progress/photos/alignment'
import type { CompareSideData } from '@/lib/progress/photos/beforeAfter'
import {
  defaultComparePair,
  favouriteDays,
  type PhotoDateContext,
  pinnedDay,
  quickComparePairs,
} from '@/lib/progress/photos/marks'
import {
  isPhotoShowable,
  type ProgressPhoto,
  type ProgressPhotoSet,
  photoInSlot,
} from '@/lib/progress/photos/photoSets'
import { formatPhotoDate, formatWeightChange, formatWeightKg, phaseText, weeksApart } from '@/lib/progress/photos/texts'
import { useBodyAnalysisRunner } from './useBodyAnalysisRunner'
import { useProgressPhotoContext } from './useProgressPhotoContext'

/** What stays as it was from one comparison to the next. */
export interface CompareSettings {
  lines: boolean
  hideFace: boolean
  /** How dark backgrounds are, in per cent. */
  background: number
  /** Of photos that have loaded. */
  sizes: Record<string, PhotoSize>
}

export type Side = 'L' | 'R'
const SIDES: readonly Side[] = ['L', 'R']
const ZERO_PAN_OFFSETS: Record<Side, PanOffset> = { L: NO_PAN, R: NO_PAN }

const bothSides = <T>(of: (side: Side) => T): Record<Side, T> => ({ L: of('L'), R: of('R') })

/** Two days of photos side by side: which they are, what they show, and how they are placed in frames of this size. */
export function useCompare(photoSets: ProgressPhotoSet[], frame: Frame, settings: CompareSettings) {
  // Without any photo set this is empty, and the body analysis then doesn't start.
  const clientId = photoSets[0]?.clientId ?? ''
  const marking = useProgressPhotoContext(clientId)
  const { context } = marking
  // The sort works on the new array from map, so the caller's photo sets keep their order. ISO
  // days sort by time as plain text.
  const days = useMemo(() => photoSets.map(({ capturedAt }) => capturedAt).sort(), [photoSets])

  // The default pair is picked once, on the first render. If there is none, both sides start
  // without a day, and everything below has to cope with that.
  const [pair, setPair] = useState<Record<Side, IsoDay | undefined>>(() => {
    const [L, R] = defaultComparePair(days, context.marks) ?? []
    return { L, R }
  })
  const [chosenPose, setPose] = useState<string>()
  const [isAligned, setIsAligned] = useState(true)
  const [zoom, setZoom] = useState(1)
  // Moves are shares of the frame, not pixels: dragging 30 pixels in a frame 300 wide adds 0.1.
  // That way the same move can be handed to the export, whose cells have another size.
  const [moves, setMoves] = useState(ZERO_PAN_OFFSETS)
  const [isExporting, setIsExporting] = useState(false)

  const setOf = (side: Side) => photoSets.find(({ capturedAt }) => capturedAt === pair[side])
  const sets = { L: setOf('L'), R: setOf('R') }
  const poses = useMemo(() => posesOf(sets.L, sets.R), [sets.L, sets.R])
  // The chosen pose stays in state even when the current days lack it. The first pose stands in
  // meanwhile, and the choice returns with a day that has it.
  const pose = chosenPose !== undefined && poses.includes(chosenPose) ? chosenPose : poses[0]
  const photos = bothSides((side) => photoInSlot(sets[side], pose))

  // The two visible photos come first because the runner works through the list in order. The
  // other poses join only during an export; the visible ones are then listed twice, which the
  // runner sorts out by media id.
  const { pending } = useBodyAnalysisRunner(clientId, [
    photos.L,
    photos.R,
    ...(isExporting ? [sets.L, sets.R].flatMap((set) => set?.photos ?? []) : []),
  ])
  // During an export, pending also counts photos that aren't on screen, so it can't answer this
  // alone. An undefined body means nobody has looked yet, null that no person was found.
  const isDetecting = pending > 0 && SIDES.some((side) => photos[side]?.body === undefined)

  const shown = bothSides((side) => {
    const photo = photos[side]
    if (!isPhotoShowable(photo)) return null
    const { body } = photo
    // The analysis knows the photo's true size. Without one, or when it found nobody, the size
    // noted on loading is used, and until then a default.
    const size = body ? { width: body.w, height: body.h } : (settings.sizes[photo.id] ?? DEFAULT_PHOTO_SIZE)
    return { photo, size, landmarks: alignmentLandmarks(body) }
  })
  // One side alone has nothing to be aligned with, so a photo without landmarks turns alignment
  // off for both.
  const canAlign = SIDES.every((side) => shown[side]?.landmarks)
  const alignment =
    isAligned && canAlign
      ? findAlignment(
          SIDES.map((side) => alignable(shown[side])),
          frame,
        )
      : null
  const placements = bothSides((side) => {
    const one = shown[side]
    return one && placePhoto(one.size, one.landmarks, alignment, frame, zoom, moves[side])
  })

  const factsOf = (side: Side): PhotoDateContext => context.sets[pair[side] ?? ''] ?? {}
  /** A weight of another week says nothing about this day. */
  const weightOf = (side: Side) => {
    const { week_avg } = factsOf(side)
    return week_avg?.nearest ? undefined : week_avg
  }
  const [before, after] = [weightOf('L'), weightOf('R')]
  // Without a proper weekly average on both sides there is no change to show, and null keeps that
  // apart from a change of 0.
  const weightChange = before && after ? shownDifference(after.value, before.value, 1) : null
  const weeks = pair.L && pair.R ? weeksApart(pair.L, pair.R) : null

  // The factor multiplies the last zoom: two steps of 1.2 from 1 give 1.44, before the limits are
  // applied.
  const changeZoom = (factor: number) => setZoom((last) => clampCompareZoom(last * factor))
  const resetMoves = () => setMoves(ZERO_PAN_OFFSETS)
  const moveSide = (side: Side, to: (last: PanOffset) => PanOffset) =>
    setMoves((last) => ({ ...last, [side]: to(last[side]) }))

  return {
    ...marking,
    days,
    pair,
    sets,
    poses,
    pose,
    setPose,
    photos,
    placements,
    factsOf,
    weightChange,
    weeks,
    favourites: favouriteDays(context.marks),
    pinned: pinnedDay(context.marks),
    quickPairs: useMemo(() => quickComparePairs(days, context.marks), [days, context.marks]),
    pending,
    isDetecting,
    canAlign,
    isAligned,
    zoom,
    changeZoom,
    resetZoom: () => setZoom(1),
    resetMoves,
    isExporting,
    setIsExporting,

    // A new pair starts afresh, with zoom and both moves reset. Picking a single day resets only
    // that side's move and leaves the zoom, so the other photo stays put.
    pickPair(L: IsoDay, R: IsoDay) {
      setPair({ L, R })
      setZoom(1)
      resetMoves()
    },
    pickDay(side: Side, day: IsoDay) {
      setPair((last) => ({ ...last, [side]: day }))
      moveSide(side, () => NO_PAN)
    },
    // The moves change sides together with the days, so each photo keeps the position it was
    // given.
    swapSides() {
      setPair(({ L, R }) => ({ L: R, R: L }))
      setMoves(({ L, R }) => ({ L: R, R: L }))
    },
    // A move corrects one particular placement, and the photos are placed differently once
    // alignment is switched.
    toggleAligned() {
      setIsAligned(!isAligned)
      resetMoves()
    },
    /** By pixels of the frame. */
    movePhoto: (side: Side, dx: number, dy: number) => moveSide(side, ([x, y]) => [x + dx / frame.W, y + dy / frame.H]),
    /** To the next or the previous pose; false when there is none. */
    stepPose(by: 1 | -1): boolean {
      // Stepping back from the first pose reads index -1 and stepping on from the last reads past
      // the end; both give undefined, so the pose stays and the answer is false.
      const next = poses[poses.indexOf(pose ?? '') + by]
      if (next !== undefined) setPose(next)
      return next !== undefined
    },

    /** What the before and after images are made of. */
    exported: (side: Side): CompareSideData => {
      const { phase } = factsOf(side)
      const weight = weightOf(side)
      const day = pair[side]
      return {
        dateLabel: day ? formatPhotoDate(day) : '',
        phaseText: phase && phaseText(phase),
        weightText: weight && `${formatWeightKg(weight.value)} week avg`,
        photos: shownPhotos(sets[side]),
        offset: moves[side],
      }
    },
    changeText: [weightChange !== null && formatWeightChange(weightChange), weeks !== null && pluralize(weeks, 'week')]
      .filter(Boolean)
      .join('   ·   '),
  }
}

export type Comparison = ReturnType<typeof useCompare>

/**
 * The assertions hold only because the caller checks canAlign first. Called without that check, it
 * would throw for a side without a photo.
 */
const alignable = (shown: { size: PhotoSize; landmarks: ReturnType<typeof alignmentLandmarks> } | null) => ({
  size: shown!.size,
  landmarks: shown!.landmarks!,
})

/** The poses of the earlier day, then what only the later one has. */
const posesOf = (...sets: (ProgressPhotoSet | undefined)[]) => [
  ...new Set(
    sets.flatMap((set) => (set?.photos ?? []).filter(({ missing }) => !missing).map((one) => one.slotNameSnapshot)),
  ),
]

/** The photo of each pose, the same one as in the frame. */
function shownPhotos(set: ProgressPhotoSet | undefined): ReadonlyMap<string, ProgressPhoto> {
  // Poses whose photo can't be shown are left out of the map, so the export finds nothing for them
  // and draws an empty cell.
  const found = posesOf(set).map((pose) => [pose, photoInSlot(set, pose)] as const)
  return new Map(found.filter((entry): entry is [string, ProgressPhoto] => isPhotoShowable(entry[1])))
}
