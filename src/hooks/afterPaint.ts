/** Does some work once the next picture is on the screen. Answers the function that calls it off. */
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
