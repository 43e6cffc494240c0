import { type Need, testRecords } from '../../testingRecords'

const chat: Need = ['chat', '/conversations', { type: 'direct', client_id: '$client' }]

testRecords({
  'chat message': {
    needs: [chat],
    list: '/conversations/$chat/messages',
    create: '/chat-messages',
    one: '/chat-messages/$id',
    body: { conversation_id: '$chat', body: 'Hello' },
    wrong: { body: ' ' },
    ofClient: true,
  },
})
