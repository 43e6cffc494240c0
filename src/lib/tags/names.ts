/** The server keeps one tag of a name, whatever its case. */
export const sameName = (a: string, b: string) => a.toLowerCase() === b.toLowerCase()
