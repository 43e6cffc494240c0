/** Texts for numbers, minutes and durations. They nearly agree, but each stands on screens and in files as it is. */

/** Minutes and seconds: 45 gives "0:45", 750 gives "12:30". */
export function formatClock(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  return `${minutes}:${String(Math.round(seconds - minutes * 60)).padStart(2, '0')}`
}

/** Whole minutes with a prime mark ("2′"), anything else as a clock ("2:30"). */
export const formatMinuteMark = (seconds: number) => (seconds % 60 === 0 ? `${seconds / 60}′` : formatClock(seconds))

/** An estimate: "~45 sec", "~1.5 min". */
export function formatApproxDuration(seconds: number | null | undefined): string {
  if (!seconds || seconds <= 0) return '~0 min'
  if (seconds < 60) return `~${Math.round(seconds)} sec`
  return `~${Math.round(seconds / 6) / 10} min`
}
