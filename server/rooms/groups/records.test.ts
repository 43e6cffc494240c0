/*
 * Hands `testRecords` a table of the group records: for each kind, the paths to list, create and
 * read it, a body to create it with and a value that is wrong for it. Names with a dollar sign
 * stand for ids, so a comment can point to a post that its own `needs` asks for first.
 */
import { type Need, ofOrg, testRecords } from '../../testing/records'

/**
 * Shared by the kinds below that live in a group; its first item is the name that `$group` refers
 * to.
 */
const group: Need = ['group', '/groups', { org_id: '$org', name: 'Runners' }]

testRecords({
  group: ofOrg('/groups'),
  'group member': {
    needs: [group],
    list: '/groups/$group/members',
    create: '/group-members',
    one: '/group-members/$id',
    body: { group_id: '$group', client_id: '$client', org_id: '$org' },
    wrong: { group_id: null },
    ofClient: true,
  },
  'group post': {
    needs: [group],
    list: '/groups/$group/posts',
    create: '/group-posts',
    one: '/group-posts/$id',
    body: { group_id: '$group', org_id: '$org', body: 'Hello' },
    change: { is_pinned: true },
    wrong: { body: ' ' },
  },
  'group comment': {
    needs: [group, ['post', '/group-posts', { group_id: '$group', body: 'Hello' }]],
    list: '/groups/$group/comments',
    create: '/group-comments',
    one: '/group-comments/$id',
    body: { post_id: '$post', body: 'Well done' },
    wrong: { body: '' },
  },
  'group resource': {
    needs: [group],
    list: '/groups/$group/resources',
    create: '/group-resources',
    one: '/group-resources/$id',
    body: { group_id: '$group', name: 'Map', file_url: 'https://maps.example/run' },
    wrong: { file_url: 'javascript:alert(1)' },
  },
  'group story': {
    needs: [group],
    list: '/groups/$group/stories',
    create: '/group-stories',
    one: '',
    body: { group_id: '$group', media_type: 'photo', caption: 'Today' },
    wrong: { media_type: 'hologram' },
  },
})
