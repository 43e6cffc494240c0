/*
 * Keeps the images of the export dialog in step with its options. The options and the comparison
 * yield a list of wanted images, and a text key stands for all that they show; when the key
 * changes, an effect draws what is new and reuses the rest. The finished drawing carries the key
 * it was made for, so comparing it with the current one tells whether drawing is still going on.
 * Saving takes the canvases that are already drawn and draws nothing itself.
 */
import { useEffect, useRef, useState } from 'react'
import { reportFailure } from '@/lib/core/failures'
import { isBackPose } from '@/lib/progress/photos/alignment'
import {
  type BeforeAfterRatio,
  beforeAfterFileName,
  type CompareSideData,
  type ShownTexts,
} from '@/lib/progress/photos/beforeAfter'
import { composeBeforeAfter, downloadCanvasPng, type ExportStyle } from './composeBeforeAfter'
import { loadPixelImage } from './pixelImages'
import type { CompareSettings, Comparison } from './useCompare'

export interface ExportOptions {
  poses: string[]
  make: 'each' | 'all'
  ratio: BeforeAfterRatio
  style: ExportStyle
  show: ShownTexts
  aligned: boolean
  face: boolean
  bg: boolean
}

interface ComposedImage {
  /** Its pose, or "All poses". */
  name: string
  canvas: HTMLCanvasElement
  /** Of what it shows, whatever is ticked by the time it is saved. */
  fileName: string
}

interface Drawing {
  /** What was asked for when it was drawn. */
  key: string
  images: ComposedImage[]
  /** These are the images of an earlier drawing. */
  hasFailed?: boolean
}

/** So that the browser takes the downloads for several. */
const BETWEEN_DOWNLOADS_MS = 250

/** The before and after images of a comparison: their options, how they look, and saving them. */
export function useBeforeAfter(comparison: Comparison, settings: CompareSettings) {
  const { poses, pose, zoom, changeText, isAligned } = comparison
  const sides = [comparison.exported('L'), comparison.exported('R')] as const
  // The comparison and settings only give the starting values. Later changes to alignment or face
  // hiding there don't reach these options, while zoom, moves and the strength of the background
  // are read anew on every render.
  const [options, setOptions] = useState<ExportOptions>(() => ({
    poses: pose === undefined ? [] : [pose],
    make: 'each',
    ratio: '4:5',
    style: 'light',
    show: { date: true, phase: true, weight: true, diff: true },
    aligned: isAligned,
    face: settings.hideFace,
    bg: settings.background > 0,
  }))
  const [drawing, setDrawing] = useState<Drawing>({ key: '', images: [] })
  const [tries, setTries] = useState(1)
  const [isSaving, setIsSaving] = useState(false)

  // Filtering the comparison's poses, not the ticked ones, keeps their order whatever the order of
  // ticking, and drops a ticked pose that the current days don't have.
  const ticked = poses.filter((one) => options.poses.includes(one))
  const { make, ratio, style, show } = options
  const drawn = { aligned: options.aligned, face: options.face, background: options.bg ? settings.background : 0, zoom }
  // One inner list is one image, and its poses are the rows. Front and Side ticked give [[Front],
  // [Side]] for 'each' and [[Front, Side]] for 'all'; nothing ticked gives no image in either
  // case.
  const wanted = make === 'each' ? ticked.map((one) => [one]) : ticked.length > 0 ? [ticked] : []
  const keyOf = (shown: string[]) =>
    JSON.stringify([make, shown, ratio, style, show, drawn, changeText, sides.map((side) => drawnFacts(side, shown))])
  // The count of tries belongs to this key but not to those of the single images. A retry
  // therefore runs the effect again, yet images that succeeded are still found under their old
  // keys.
  const key = [tries, ...wanted.map(keyOf)].join()

  async function compose(shown: string[]): Promise<ComposedImage> {
    const images = new Map<string, HTMLImageElement>()
    // All photos are loaded beforehand because photoOf has to answer at once while the canvas is
    // drawn. A side without this pose adds nothing to the list.
    for (const { url } of shown.flatMap((one) => sides.flatMap(({ photos }) => photos.get(one) ?? []))) {
      images.set(url, await loadPixelImage(url))
    }
    const photoOf = ({ photos, offset: move }: CompareSideData, one: string) => {
      const photo = photos.get(one)
      const image = photo && images.get(photo.url)
      return image && { image, record: photo.body, move }
    }
    const pose = make === 'each' ? shown[0]! : null
    return {
      name: pose ?? 'All poses',
      canvas: await composeBeforeAfter({
        sides,
        photoOf,
        poses: shown,
        ratio,
        style,
        show,
        changeText,
        options: drawn,
      }),
      fileName: beforeAfterFileName(pose, ratio),
    }
  }

  /** By what they show: one more analysis changes one of seven images, and only that one is drawn anew. */
  const composed = useRef(new Map<string, Promise<ComposedImage>>())
  function draw(): Promise<ComposedImage[]> {
    const known = composed.current
    const images = wanted.map((shown) => [keyOf(shown), known.get(keyOf(shown)) ?? compose(shown)] as const)
    // Only the images wanted now are carried over, so canvases of earlier options don't pile up.
    composed.current = new Map(images)
    // A failed image is forgotten, or every retry would get the same rejected promise back.
    for (const [one, image] of images) image.catch(() => composed.current.delete(one))
    return Promise.all(images.map(([, image]) => image))
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key holds all that is drawn
  useEffect(() => {
    // The key is set here too, otherwise isDrawing would stay true with nothing ticked.
    if (ticked.length === 0) return setDrawing({ key, images: [] })
    let isSuperseded = false
    // A drawing that finishes after the key has moved on is dropped, so a slow one can't replace a
    // newer one. On failure the earlier images stay, marked as failed, under the new key.
    draw().then(
      (images) => !isSuperseded && setDrawing({ key, images }),
      () => !isSuperseded && setDrawing(({ images }) => ({ key, images, hasFailed: true })),
    )
    return () => {
      isSuperseded = true
    }
  }, [key])

  async function save() {
    setIsSaving(true)
    try {
      for (const [index, { canvas, fileName }] of drawing.images.entries()) {
        if (index > 0) await new Promise((resolve) => setTimeout(resolve, BETWEEN_DOWNLOADS_MS))
        await downloadCanvasPng(canvas, fileName)
      }
    } catch (error) {
      reportFailure(error, { failed: 'Failed to save the images' })
    } finally {
      setIsSaving(false)
    }
  }

  return {
    options,
    change: (changes: Partial<ExportOptions>) => setOptions((last) => ({ ...last, ...changes })),
    ticked,
    /** How many images there are to save. */
    count: drawing.hasFailed ? drawing.images.length : wanted.length,
    images: drawing.images,
    hasFailed: drawing.hasFailed,
    retry: () => setTries(tries + 1),
    isDrawing: drawing.key !== key,
    isSaving,
    save,
    /** Photos that are to hide a face in which none was found. */
    unhidden: options.face ? sides.flatMap((side) => withoutFace(side, ticked)) : [],
  }
}

/**
 * The photos are listed by pose because a Map turns into {} in JSON. The analysis counts only as
 * waiting, found or nobody, which is enough to redraw once its result arrives.
 */
const drawnFacts = ({ photos, ...side }: CompareSideData, poses: string[]) => ({
  ...side,
  photos: poses.map((pose) => {
    const { id, url, body } = photos.get(pose) ?? {}
    return [id, url, body === undefined ? 'waiting' : body !== null]
  }),
})

/**
 * A photo still waiting for its analysis is listed as well, since it has no face yet. Back poses
 * are left out.
 */
const withoutFace = ({ photos, dateLabel }: CompareSideData, poses: string[]) =>
  poses
    .filter((pose) => !isBackPose(pose) && photos.has(pose) && !photos.get(pose)?.body?.face)
    .map((pose) => `${pose}, ${dateLabel}`)
