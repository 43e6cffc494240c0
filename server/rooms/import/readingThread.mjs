// Threads don't take over the loader of TypeScript files.
import { register } from 'tsx/esm/api'

register()
await import('./readingWorker.ts')
