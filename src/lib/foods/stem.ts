/** Without the endings of plurals and cases: "berries" and "berry", "αυγά" and "αυγών". */
export function stemOf(word: string): string {
  if (/[α-ω]/.test(word)) return word.replace(/[σν]$/, '').replace(/(?<=[^αεηιουω])[αεηιουω]+$/, '')
  return word
    .replace(/(?<=\w{2}[^su])s$/, '')
    .replace(/ie$/, 'y')
    .replace(/(?<=o|ch|sh|ss|x)e$/, '')
}
