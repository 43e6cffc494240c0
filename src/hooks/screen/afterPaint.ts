/** Does some work once the next frame is on the screen. Returns the function that calls it off. */
export function afterPaint(work: () => void, delayMs = 0) {
  let timer: number | undefined
  const frame = requestAnimationFrame(() => {
    timer = window.setTimeout(work, delayMs)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}
