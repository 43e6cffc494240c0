/**
 * Looks up a cell's element by its escaped row key and column, null when it is not on the page.
 */
export const cellButton = (rowKey: string, column: number) =>
  document.querySelector<HTMLElement>(`[data-cell="${CSS.escape(`${rowKey}|${column}`)}"]`)
