/*
 * Declares table-driven checks for clients and for the notes, limitations and folders kept under a
 * client. Each entry gives a body to create, with options such as a change or a wrong body made of
 * blank text.
 */
import { ofClient, ofOrg, testRecords } from '../../testing/records'

testRecords({
  client: ofOrg('/clients', { full_name: 'Nina' }, { change: { full_name: 'Nina Ek' }, wrong: { full_name: '' } }),
  'client note': ofClient('notes', { content: 'Sleeps badly' }, { change: { pinned: true }, wrong: { content: ' ' } }),
  'client limitation': ofClient(
    'limitations',
    { title: 'Knee', content: 'No jumping' },
    { change: { content: null }, wrong: { title: ' ' } },
  ),
  'client folder': ofClient(
    'folders',
    { name: 'Blood tests', parent_folder_id: null },
    {
      one: '/client-folders/$id',
      change: undefined,
    },
  ),
})
