import { closeSync, fsyncSync, openSync, renameSync } from 'node:fs'
import { relative, resolve, sep } from 'node:path'
import { build } from 'vite'

// Writes the server into one file, main.js, in the given folder: it starts in a quarter of the time that its seven
// hundred source files take.

const [folder] = process.argv.slice(2)
const UNFINISHED = 'unfinished.js'

/** What lies beside a source file is found from there, not from the bundle. */
const keepPlaces = {
  name: 'keep-places',
  transform(code, id) {
    if (!code.includes('import.meta.url')) return null
    const place = JSON.stringify(relative(folder, id).replaceAll(sep, '/'))
    return code.replaceAll('import.meta.url', `new URL(${place}, import.meta.url).href`)
  },
}

await build({
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  resolve: { alias: { '@': resolve('src') } },
  plugins: [keepPlaces],
  build: {
    ssr: 'server/main.ts',
    outDir: folder,
    target: 'node20',
    rolldownOptions: { output: { codeSplitting: false, entryFileNames: UNFINISHED } },
  },
})

// It gets its name once it is whole and on the disk: after a full disk or a power cut nobody runs half of it.
const written = openSync(`${folder}/${UNFINISHED}`, 'r+')
fsyncSync(written)
closeSync(written)
renameSync(`${folder}/${UNFINISHED}`, `${folder}/main.js`)
