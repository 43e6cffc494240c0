/** "#d12e15" -> "8 82% 45%", as the style variables hold colours; null for anything but six hexadecimal digits. */
export function hexToHslString(text: string): string | null {
  const digits = /^#?([0-9a-f]{6})$/i.exec(text.trim())?.[1]
  if (!digits) return null
  const channel = (start: number) => Number.parseInt(digits.slice(start, start + 2), 16) / 255
  const [red, green, blue] = [channel(0), channel(2), channel(4)]
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const range = max - min
  const lightness = (max + min) / 2

  let hue = 0
  let saturation = 0
  if (range > 0) {
    saturation = range / (lightness > 0.5 ? 2 - max - min : max + min)
    if (max === red) hue = (green - blue) / range + (green < blue ? 6 : 0)
    else if (max === green) hue = (blue - red) / range + 2
    else hue = (red - green) / range + 4
  }
  return `${Math.round(hue * 60)} ${Math.round(saturation * 100)}% ${Math.round(lightness * 100)}%`
}

/** What can be read on that colour: white, or the dark of the text where white would not stand out (3 to 1). */
export function textColorOn(hex: string): string {
  const [red, green, blue] = [1, 3, 5].map((start) => {
    const channel =
      Number.parseInt(
        hex
          .trim()
          .padStart(7, '#')
          .slice(start, start + 2),
        16,
      ) / 255
    return channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  const luminance = 0.2126 * red + 0.7152 * green + 0.0722 * blue
  return 1.05 / (luminance + 0.05) < 3 ? '24 14% 12%' : '0 0% 100%'
}
