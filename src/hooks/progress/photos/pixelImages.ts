import { fetchMediaBlob } from '@/lib/media/api'

const pixelImageCache = new Map<string, Promise<HTMLImageElement>>()

/**
 * A loaded image that a canvas may read. Where the storage lets no other site read its pictures, it comes through our
 * own server.
 */
export function loadPixelImage(url: string): Promise<HTMLImageElement> {
  const known = pixelImageCache.get(url)
  if (known) return known
  const loading = loadImage(url, 'anonymous').catch(async () =>
    // The object URL lives as long as the page, like the image that came from it.
    loadImage(URL.createObjectURL(await fetchMediaBlob(pathOf(url)))),
  )
  pixelImageCache.set(url, loading)
  loading.catch(() => pixelImageCache.delete(url))
  return loading
}

const pathOf = (url: string) => new URL(url, window.location.href).pathname.split('/').map(decodeURIComponent).join('/')

export function loadImage(url: string, crossOrigin: 'anonymous' | null = null): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image()
    image.crossOrigin = crossOrigin
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error(`image failed: ${url.slice(0, 80)}`))
    image.src = url
  })
}

const maskImageCache = new Map<string, Promise<HTMLImageElement>>()

/** A mask, from its data URL. */
export function loadImageCached(url: string): Promise<HTMLImageElement> {
  const loading = maskImageCache.get(url) ?? loadImage(url)
  maskImageCache.set(url, loading)
  return loading
}

export function newCanvas(width: number, height: number): [HTMLCanvasElement, CanvasRenderingContext2D] {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('Could not draw the image')
  return [canvas, context]
}
