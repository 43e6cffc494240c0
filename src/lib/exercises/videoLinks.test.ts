/*
 * Checks how video links become ids, picture and player URLs, and click targets. A YouTube id is
 * cut out of the link first and the URLs are built from it; the click target alone prefers the
 * link as typed. Input that yields nothing gives null.
 */
import { expect, it } from 'vitest'
import {
  normalizeYoutubeThumbnail,
  videoPageUrl,
  youtubeEmbedUrl,
  youtubeThumbnailUrl,
  youtubeVideoId,
} from './videoLinks'

it.each([
  ['https://youtu.be/AbCdEf_1-23?t=10', 'AbCdEf_1-23'],
  ['http://m.youtube.com/watch?feature=share&v=AbCdEf_1-23', 'AbCdEf_1-23'],
  ['https://www.youtube.com/shorts/AbCdEf_1-23', 'AbCdEf_1-23'],
  ['https://www.youtube-nocookie.com/embed/AbCdEf_1-23', 'AbCdEf_1-23'],
  ['https://www.youtube.com/watch?a=1#&v=AbCdEf_1-23', null],
  ['https://youtu.be/tooShort', null],
  ['https://example.org/squat.mp4', null],
  [null, null],
])('the video id of %s is %s', (link, id) => {
  // An id is 11 characters, so "tooShort" fails. Other parameters may come before "v=", but the
  // search for it stops at "#".
  expect(youtubeVideoId(link)).toBe(id)
})

it('builds URLs from the id alone, and none without one', () => {
  // What follows the 11 characters of the id must not reach the built URLs.
  const link = 'https://youtu.be/AbCdEf_1-23?x="><script>'
  expect(youtubeThumbnailUrl(link, 'hqdefault')).toBe('https://img.youtube.com/vi/AbCdEf_1-23/hqdefault.jpg')
  expect(youtubeEmbedUrl(link)).toBe('https://www.youtube-nocookie.com/embed/AbCdEf_1-23?autoplay=1&rel=0')
  expect(youtubeThumbnailUrl('https://example.org')).toBeNull()
  expect(youtubeEmbedUrl(undefined)).toBeNull()
})

it('repairs stored pictures that carry query text and leaves all others alone', () => {
  const good = 'https://img.youtube.com/vi/AbCdEf_1-23/mqdefault.jpg'
  // Only a "?" or "&" directly after the id marks a picture for repair; the id and the file name
  // are kept.
  expect(normalizeYoutubeThumbnail('https://img.youtube.com/vi/AbCdEf_1-23?si=xyz/mqdefault.jpg')).toBe(good)
  expect(normalizeYoutubeThumbnail(good)).toBe(good)
  expect(normalizeYoutubeThumbnail(null)).toBeNull()
})

it.each([
  ['https://youtu.be/AbCdEf_1-23', 'https://youtu.be/AbCdEf_1-23'],
  ['youtu.be/AbCdEf_1-23', 'https://www.youtube.com/watch?v=AbCdEf_1-23'],
  ['/api/files/clip', '/api/files/clip'],
  ['javascript:alert(1)//youtu.be/AbCdEf_1-23', 'https://www.youtube.com/watch?v=AbCdEf_1-23'],
  ['javascript:alert(1)', null],
  ['//evil.example', null],
  ['data:text/html,x', null],
  [' ', null],
])('a click on %s leads to %s', (link, page) => {
  // A link that `webLink` accepts wins unchanged. Otherwise an id found anywhere in the text gives
  // a new watch URL, so the "javascript:" text around it is dropped; with no id there is no
  // target.
  expect(videoPageUrl(link)).toBe(page)
})
