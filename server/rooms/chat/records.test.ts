import { type Need, testRecords } from '../../testing/records'

const chat: Need = ['chat', '/conversations', { type: 'direct', client_id: '$client' }]

testRecords({
  'chat message': {
    needs: [chat],
    list: '/conversations/$chat/messages',
    create: '/chat-messages',
    // Only drafts can be removed, and these answer a check-in: see the tests of the chat.
    one: '',
    body: { conversation_id: '$chat', body: 'Hello' },
    wrong: { body: ' ' },
    ofClient: true,
  },
})
