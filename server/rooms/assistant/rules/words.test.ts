/*
 * Tries the word patterns on single sentences in Greek and English, hits as well as near misses:
 * μεσημέρι begins like μέση, and "championships" holds "hip", yet neither may count.
 */
import { expect, test } from 'vitest'
import { ALARMING, BODY_REGIONS, DISCOMFORT, mentions, TOPICS } from './words'

test.each([
  ['Πονάει η μέση μου', DISCOMFORT, true],
  ['Η προπόνηση πήγε καλά', DISCOMFORT, false],
  ['Πονάει η μέση μου', BODY_REGIONS.lower_back!, true],
  ['Έφαγα το μεσημέρι', BODY_REGIONS.lower_back!, false],
  ['Ο ώμος μου', BODY_REGIONS.shoulder!, true],
  ['Πολύ στρες στη δουλειά', TOPICS.Stress!, true],
  ['I sprained my ankle', BODY_REGIONS.ankle!, true],
  ['They were championships', BODY_REGIONS.hip!, false],
  ['Ζαλίζομαι από το πρωί', ALARMING, true],
])('"%s"', (text, stems, isMeant) => expect(mentions(text, stems)).toBe(isMeant))
