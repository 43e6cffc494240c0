import type { ContentFolder } from './records'

/** The folders from the outermost one down to the given one. A folder that can't be read ends the walk. */
export async function folderPath(
  folderId: string,
  readFolder: (id: string) => Promise<ContentFolder | null>,
): Promise<ContentFolder[]> {
  const found: ContentFolder[] = []
  let next: string | null = folderId
  // Seen folders end the walk too: parents that form a loop would never let it finish.
  while (next && !found.some((folder) => folder.id === next)) {
    const folder: ContentFolder | null = await readFolder(next).catch(() => null)
    if (!folder) break
    found.unshift(folder)
    next = folder.parent_folder_id
  }
  return found
}
