/*
 * Runs the shared record checks on content folders, given only their path.
 */
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  'content folder': ofOrg('/content-folders'),
})
