import { z } from 'zod'
import type { MediaEntry } from '@/lib/progress/media'
import { countsAsActivity } from '../../engines/activity'
import { isoDay, link, notStored } from '../../fields'
import { resource } from '../../resource'
import { collection, type Stored } from '../../store'

export type MediaEntryRow = Stored<MediaEntry> & {
  /** The coach who added it. */
  created_by?: string | null
}

/** Photos and videos of a client, each on its day. */
export const mediaEntries = collection<MediaEntryRow>('media_entries', {
  org: 'org_id',
  client: 'client_id',
  day: 'recorded_date',
  label: 'Photo or video',
})

countsAsActivity(mediaEntries, { created_by: null })

resource<MediaEntryRow>({
  path: '/clients/:client_id/media-entries',
  of: mediaEntries,
  only: ['list'],
  filters: ['media_type'],
  // Within a day the latest comes last, since screens show the last one of a pose.
  order: ['-recorded_date', 'created_at'],
  write: 'member',
})

resource<MediaEntryRow>({
  path: '/client-media-entries',
  of: mediaEntries,
  only: ['create'],
  fields: z.object({
    client_id: z.string().max(200),
    media_type: z.enum(['photo', 'video']),
    storage_path: link,
    pose_id: z.string().max(200).nullish(),
    recorded_date: isoDay,
    source_type: z.string().max(40).default('manual'),
    source_id: z.string().max(200).nullish(),
    ...notStored('org_id'),
  }),
  write: 'member',
})
