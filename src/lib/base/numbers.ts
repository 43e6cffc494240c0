/** A typed number, with a decimal comma or point; none for anything else. */
export function parseNumberInput(text: string): number | null {
  const typed = text.trim().replace(',', '.')
  const number = Number(typed)
  return typed !== '' && Number.isFinite(number) ? number : null
}

export function parseIntegerInput(text: string): number | null {
  const number = parseNumberInput(text)
  return number === null ? null : Math.round(number)
}

/** Kilometres as typed, in whole metres. */
export function parseThousandthsInput(text: string): number | null {
  const number = parseNumberInput(text)
  return number === null ? null : Math.round(number * 1000)
}
