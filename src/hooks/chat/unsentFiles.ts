/*
 * Files that the server may not have yet, under the ids of their messages: they are too large for where the browser keeps
 * texts. What is too large here as well, or finds no room, is lost with the page.
 */
const FILES = 'files'

function ask<T>(mode: IDBTransactionMode, request: (files: IDBObjectStore) => IDBRequest<T>): Promise<T | undefined> {
  return new Promise((resolve) => {
    try {
      const opening = indexedDB.open('chat-unsent', 1)
      opening.onupgradeneeded = () => opening.result.createObjectStore(FILES)
      opening.onerror = () => resolve(undefined)
      opening.onsuccess = () => {
        const database = opening.result
        const transaction = database.transaction(FILES, mode)
        const asked = request(transaction.objectStore(FILES))
        const end = (result?: T) => {
          database.close()
          resolve(result)
        }
        transaction.oncomplete = () => end(asked.result)
        transaction.onabort = () => end()
      }
    } catch {
      resolve(undefined)
    }
  })
}

/** All of it is in memory for a moment, which a phone has little of. */
const MOST_BYTES = 100 * 1024 * 1024

/** Safari often refuses to store a file as it is. */
interface KeptFile {
  name: string
  type: string
  bytes: ArrayBuffer
}

/** Whether it worked. */
export async function keepFile(id: string, file: File) {
  if (file.size > MOST_BYTES) return false
  const bytes = await file.arrayBuffer().catch(() => null)
  if (!bytes) return false
  const kept: KeptFile = { name: file.name, type: file.type, bytes }
  return (await ask('readwrite', (files) => files.put(kept, id))) !== undefined
}

export async function keptFile(id: string): Promise<File | undefined> {
  const kept = await ask<KeptFile | undefined>('readonly', (files) => files.get(id))
  return kept && new File([kept.bytes], kept.name, { type: kept.type })
}

export const forgetFile = (id: string) => ask('readwrite', (files) => files.delete(id))
