import { version } from '@mediapipe/pose/package.json'
import {
  type BodyAnalysis,
  bodyLines,
  downsampleBodyMask,
  noBody,
  type SmallMask,
} from '@/lib/progress/photos/bodyAnalysis'
import { loadPixelImage, newCanvas } from './pixelImages'
import { getVisionModels } from './visionModels'

/** One model finds both the body's points and the person's outline. */
export const BODY_ANALYSIS_ENGINE = `@mediapipe/pose ${version} pose_landmark_lite`

/** The model sees no more in a larger photo, it only takes longer. */
const MAX_ANALYSED_SIDE = 1200

export const analyzePhotoUrl = async (url: string) => analyzeBody(await loadPixelImage(url))

/** Looks for a person. There is always a result; its `ok` says whether one was found. */
export async function analyzeBody(image: HTMLImageElement): Promise<BodyAnalysis> {
  const { detect } = await getVisionModels()
  const { naturalWidth: w, naturalHeight: h } = image
  const start = noBody(BODY_ANALYSIS_ENGINE, w, h)
  const { poseLandmarks, segmentationMask } = await detect(scaledDown(image))
  const lines = bodyLines(poseLandmarks)
  return lines ? { ...start, ...lines, ok: true, ...(segmentationMask && maskOf(segmentationMask)) } : start
}

function scaledDown(image: HTMLImageElement): HTMLCanvasElement {
  const { naturalWidth, naturalHeight } = image
  const scale = Math.min(1, MAX_ANALYSED_SIDE / Math.max(naturalWidth, naturalHeight))
  const size = [naturalWidth, naturalHeight].map((side) => Math.max(1, Math.round(side * scale))) as [number, number]
  const [canvas, context] = newCanvas(...size)
  context.drawImage(image, 0, 0, ...size)
  return canvas
}

function maskOf(segmentation: CanvasImageSource & { width: number; height: number }) {
  const { width, height } = segmentation
  const [, context] = newCanvas(width, height)
  context.drawImage(segmentation, 0, 0)
  const { data } = context.getImageData(0, 0, width, height)
  // Its alpha says how surely somebody is there.
  const small = downsampleBodyMask((pixel) => data[4 * pixel + 3]! > 127, width, height)
  return { mask: asPng(small), maskW: small.width, maskH: small.height, bbox: small.bbox }
}

/** Black, as opaque as there is background. */
function asPng({ alpha, width, height }: SmallMask): string {
  const [canvas, context] = newCanvas(width, height)
  const pixels = context.createImageData(width, height)
  alpha.forEach((value, index) => {
    pixels.data[4 * index + 3] = value
  })
  context.putImageData(pixels, 0, 0)
  return canvas.toDataURL('image/png')
}
