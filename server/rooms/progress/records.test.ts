/*
 * Gives the shared record tests a client's photo, and a script URL as the wrong value for its
 * path.
 */
import { ofClient, testRecords } from '../../testing/records'

testRecords({
  'photo or video': ofClient(
    'media-entries',
    {
      client_id: '$client',
      media_type: 'photo',
      storage_path: 'https://files.example/front.jpg',
      recorded_date: '2026-03-04',
    },
    { create: '/client-media-entries', one: '', wrong: { storage_path: 'javascript:alert(1)' } },
  ),
})
