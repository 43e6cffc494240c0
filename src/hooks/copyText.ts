/** Puts a text on the clipboard; false when the browser refuses, so that nobody is told "Copied" for nothing. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}
