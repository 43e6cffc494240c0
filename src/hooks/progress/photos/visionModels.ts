import type { Options, Pose, PoseConfig, Results } from '@mediapipe/pose'
import VISION_RUNTIME_URL from '@mediapipe/pose/pose.js?url&no-inline'
import POSE_MODEL_URL from '@mediapipe/pose/pose_landmark_lite.tflite?url&no-inline'
import packedAssets from '@mediapipe/pose/pose_solution_packed_assets.data?url&no-inline'
import packedAssetsLoader from '@mediapipe/pose/pose_solution_packed_assets_loader.js?url&no-inline'
import simdRuntime from '@mediapipe/pose/pose_solution_simd_wasm_bin.js?url&no-inline'
import simdBinary from '@mediapipe/pose/pose_solution_simd_wasm_bin.wasm?url&no-inline'
import graph from '@mediapipe/pose/pose_web.binarypb?url&no-inline'

/*
 * The model that finds a person in a photo, and its runtime. The build takes both from their package, so no photo
 * leaves the browser and no connection to anybody else is needed.
 */

const RUNTIME_FILES: Record<string, string> = {
  'pose_landmark_lite.tflite': POSE_MODEL_URL,
  'pose_solution_packed_assets.data': packedAssets,
  'pose_solution_packed_assets_loader.js': packedAssetsLoader,
  'pose_solution_simd_wasm_bin.js': simdRuntime,
  'pose_solution_simd_wasm_bin.wasm': simdBinary,
  'pose_web.binarypb': graph,
}

type Delegate = 'GPU' | 'CPU'

/** For a photo; a slow device takes a few seconds. */
const DETECTION_LIMIT_MS = 60_000
/** For starting with all files at hand. */
const START_LIMIT_MS = 60_000

export interface VisionModels {
  /** Finds the person in a photo, and where in it they are. */
  detect: (photo: HTMLCanvasElement) => Promise<Pick<Results, 'poseLandmarks' | 'segmentationMask'>>
}

let models: Promise<VisionModels> | undefined

/** The models, loaded on the first call. After a failure the next call tries again. */
export function getVisionModels(): Promise<VisionModels> {
  if (!models) {
    const [first, second]: Delegate[] = hasHardwareWebGl() ? ['GPU', 'CPU'] : ['CPU', 'GPU']
    models = loadVisionModels(first!).catch(() => loadVisionModels(second!))
    models.catch(forgetModels)
  }
  return models
}

const forgetModels = () => {
  models = undefined
}

async function loadVisionModels(delegate: Delegate): Promise<VisionModels> {
  // Without WebGL the runtime would raise an alert of the browser, and with a file missing it would never answer.
  if (!contextOf('webgl2') && !contextOf('webgl')) throw new Error('This browser has no WebGL')
  await Promise.all([VISION_RUNTIME_URL, ...Object.values(RUNTIME_FILES)].map(fetchFile))
  await loadScript(VISION_RUNTIME_URL)

  const { Pose: RuntimePose } = window as unknown as { Pose: new (config: PoseConfig) => Pose }
  const pose = new RuntimePose({ locateFile: (name) => RUNTIME_FILES[name] ?? name })
  const options: Options & { useCpuInference: boolean } = {
    modelComplexity: 0,
    enableSegmentation: true,
    // Photos are no film: nothing carries over from one to the next.
    smoothLandmarks: false,
    smoothSegmentation: false,
    useCpuInference: delegate === 'CPU',
  }
  pose.setOptions(options)
  await within(START_LIMIT_MS, pose.initialize())
  return { detect: (photo) => detect(pose, photo) }
}

async function detect(pose: Pose, photo: HTMLCanvasElement) {
  let found: Results | undefined
  pose.onResults((results) => {
    found = results
  })
  try {
    pose.reset()
    await within(DETECTION_LIMIT_MS, pose.send({ image: photo }))
  } catch (error) {
    // What has broken down once answers no more.
    forgetModels()
    throw error
  }
  if (!found) throw new Error('The photo could not be analyzed')
  return found
}

async function fetchFile(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(`${url} is missing`)
  // To the end, so that the runtime finds it in the browser's cache.
  await reply.arrayBuffer()
}

function loadScript(url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.src = url
    script.onload = () => resolve()
    script.onerror = () => reject(new Error(`${url} could not be loaded`))
    document.head.append(script)
  })
}

function within<T>(milliseconds: number, work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The photo analysis is not responding')), milliseconds)
  })
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}

const contextOf = (kind: 'webgl' | 'webgl2') =>
  document.createElement('canvas').getContext(kind) as WebGL2RenderingContext | null

const SOFTWARE = /swiftshader|llvmpipe|software|mesa offscreen/i

/** Whether a graphics chip draws, not the processor: inference on an imitated one is ten times slower. */
function hasHardwareWebGl(): boolean {
  try {
    const context = contextOf('webgl2')
    if (!context) return false
    const details = context.getExtension('WEBGL_debug_renderer_info')
    const renderer = details ? String(context.getParameter(details.UNMASKED_RENDERER_WEBGL)) : ''
    return !SOFTWARE.test(renderer)
  } catch {
    return false
  }
}
