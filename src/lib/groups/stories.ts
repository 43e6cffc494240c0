/*
 * Picks the stories to show as one circle per author.
 */
import type { GroupStory } from './records'

/** The newest story of each author, the newest first. */
export function newestByAuthor<T extends Pick<GroupStory, 'author_member_id' | 'created_at'>>(stories: T[]): T[] {
  const newest = new Map<string, T>()
  for (const story of stories) {
    const known = newest.get(story.author_member_id)
    // Text comparison follows time only while the stamps share one format and zone. On a tie the
    // story listed first stays.
    if (!known || story.created_at > known.created_at) newest.set(story.author_member_id, story)
  }
  return [...newest.values()].sort((a, b) => b.created_at.localeCompare(a.created_at))
}
