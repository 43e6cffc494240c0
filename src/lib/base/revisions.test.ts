/*
 * Runs editors' trails against a record in memory, which refuses a write whose `follows` lacks the
 * revision it holds. Each answer tells the trail which revision to follow next.
 */
import { expect, test } from 'vitest'
import { type ContentRevision, type Following, RevisionTrail } from './revisions'

/** Stores what it gets as the server does: content that stays the same keeps its revision. */
function server() {
  const held: ContentRevision & { content?: string } = {}
  return (content: string) =>
    async ({ revision, follows }: ContentRevision & Following) => {
      if (follows && !follows.includes(held.revision ?? null)) throw new Error('changed elsewhere')
      if (content !== held.content) Object.assign(held, { content, revision })
      return { ...held }
    }
}

test('an editor never takes its own saves for those of somebody else', async () => {
  const store = server()
  const trail = new RevisionTrail()
  const lost = async (about: ContentRevision & Following) => {
    // The content is stored before the error, so the next write only passes if the trail kept the
    // revision it tried.
    await store('answer lost')(about)
    throw new Error('no connection')
  }
  await trail.write(store('first'))
  await expect(trail.write(lost)).rejects.toThrow('no connection')
  for (const content of ['answer lost', 'answer lost', 'last']) await trail.write(store(content))

  const other = new RevisionTrail()
  await expect(other.write(store('theirs'))).rejects.toThrow('changed elsewhere')
  other.writeOver()
  await other.write(store('theirs'))
  // This trail still follows the revision of "last", which the other editor has replaced.
  await expect(trail.write(store('mine'))).rejects.toThrow('changed elsewhere')
})

test('a record from before revisions can be saved again after a change that was no other version', async () => {
  const held: ContentRevision = {}
  const trail = new RevisionTrail(held)
  const rename = async ({ follows }: Following) => {
    expect(follows).toContain(null)
    return held
  }
  await trail.write(rename)
  // The first answer held no revision, so the trail must follow null again, not the revision it
  // had sent.
  await trail.write(rename)
})
