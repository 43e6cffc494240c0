/*
 * Bundles server/main.ts and the code it imports into ES modules in the directory named by the
 * first command-line argument, with the chosen external packages still imported at run time.
 */
import { pathToFileURL, fileURLToPath } from 'node:url'
import { rolldown } from 'rolldown'
const external = process.env.EXT === 'all' ? (id) => !/^[./]|^@\//.test(id) : ['libsql', 'pdfjs-dist/legacy/build/pdf.mjs', 'mammoth', 'web-push', 'nodemailer', '@e965/xlsx', /^@libsql/]
/**
 * Each module's import.meta.url becomes the URL of its source file, so paths derived from it keep
 * pointing at the source tree instead of the output directory.
 */
const bundle = await rolldown({ input: 'server/main.ts', platform: 'node', external, resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  plugins: [{ name: 'places', transform: (code, id) => code.includes('import.meta.url') ? code.replaceAll('import.meta.url', JSON.stringify(pathToFileURL(id).href)) : null }] })
await bundle.write({ dir: process.argv[2], format: 'esm' })
