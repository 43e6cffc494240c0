import { relative } from 'node:path'
import { build, type Rolldown } from 'vite'
import { FIRST_SCREEN, SIGN_IN } from './chunks'

// Builds the site, and fails when the first download takes in another room. A journey holds how large it is.

/** The calls and queries of a room. The first screen takes the few that it needs from `lib/<room>/shell`. */
const OF_ANOTHER_ROOM = /^lib\/(?!core\/|home\/|[^/]+\/shell\/).*\/(api|cache)\.ts$/

const { output } = (await build({ logLevel: 'warn' })) as Rolldown.RolldownOutput
const chunks = output.filter((file) => file.type === 'chunk')
const sourcesOf = (chunk: Rolldown.OutputChunk) =>
  chunk.moduleIds.map((id) => relative('src', id).replaceAll('\\', '/'))

const first = new Set(
  chunks.filter(
    (one) => one.isEntry || sourcesOf(one).some((source) => [...SIGN_IN, ...FIRST_SCREEN].includes(source)),
  ),
)
for (const { imports } of first) for (const one of chunks) if (imports.includes(one.fileName)) first.add(one)

for (const source of [...first].flatMap(sourcesOf).filter((source) => OF_ANOTHER_ROOM.test(source))) {
  console.error(`src/${source} is part of the first download. Move what the shell needs to lib/<room>/shell.`)
  process.exitCode = 1
}
