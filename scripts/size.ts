import { relative } from 'node:path'
import { brotliCompressSync } from 'node:zlib'
import { build, type Rolldown } from 'vite'
import { FIRST_SCREEN, SIGN_IN } from './chunks'

// Builds the site, and fails when the first download has grown too large. Sizes are compressed as the server sends them.

/** The calls and queries of a room. The first screen takes the few that it needs from `lib/<room>/shell`. */
const OF_ANOTHER_ROOM = /^lib\/(?!core\/|home\/|[^/]+\/shell\/).*\/(api|cache)\.ts$/

const { output } = (await build({ logLevel: 'warn' })) as Rolldown.RolldownOutput
const chunks = output.filter((file) => file.type === 'chunk')
const sourcesOf = (chunk: Rolldown.OutputChunk) =>
  chunk.moduleIds.map((id) => relative('src', id).replaceAll('\\', '/'))

const signIn = chunksFor(SIGN_IN)
const dashboard = chunksFor([...SIGN_IN, ...FIRST_SCREEN])
checkSize('the sign-in page', signIn, 130)
checkSize('the dashboard', dashboard, 200)

for (const source of dashboard.flatMap(sourcesOf).filter((source) => OF_ANOTHER_ROOM.test(source))) {
  console.error(`src/${source} is part of the first download. Move what the shell needs to lib/<room>/shell.`)
  process.exitCode = 1
}

/** Everything a browser must fetch before these source files can run. */
function chunksFor(sources: string[]) {
  const needed = new Set(
    chunks.filter((chunk) => chunk.isEntry || sourcesOf(chunk).some((source) => sources.includes(source))),
  )
  for (const { imports } of needed) {
    for (const chunk of chunks) if (imports.includes(chunk.fileName)) needed.add(chunk)
  }
  return [...needed]
}

function checkSize(page: string, files: Rolldown.OutputChunk[], limit: number) {
  const kilobytes = files.reduce((sum, { code }) => sum + brotliCompressSync(code).length, 0) / 1000
  console.log(`JavaScript for ${page}: ${kilobytes.toFixed(1)} of ${limit} KB${kilobytes > limit ? ': TOO LARGE' : ''}`)
  if (kilobytes > limit) process.exitCode = 1
}
