// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { uploads } from '../../../server/files'
import { groups } from '../../../server/rooms/groups/records'

/**
 * Builds the starting point for most tests here: a group 'Crew' with its challenge on, Anna as a
 * member and one post, 'Welcome'. Later counts include that post, so 2 stored posts mean one new
 * one.
 */
async function community() {
  const people = practice()
  const { owner, orgId, anna } = people
  const group = (await owner.post('/groups', { org_id: orgId, name: 'Crew', challenge_active: true })).data
  await owner.post('/group-members', { group_id: group.id, org_id: orgId, client_id: anna.id })
  await owner.post('/group-posts', { group_id: group.id, body: 'Welcome' })
  return { ...people, group }
}

test('what could not be sent stays where it was typed, and no success is said', async () => {
  const { owner, group } = await community()
  await renderWithServer(owner, '/groups')
  const composer = await screen.findByPlaceholderText('Write something…')
  const post = await screen.findByRole('article', { name: /^Post by Coach/ })

  // The connection breaks after the page has loaded, so just the sending fails. The function that
  // is returned restores it.
  const mend = network.offline()
  await userEvent.type(composer, 'News')
  // The first button with this name belongs to the composer. An open comment form has a 'Post'
  // button too, so a search for a single one would fail further down.
  await userEvent.click(screen.getAllByRole('button', { name: 'Post' })[0]!)
  await screen.findByText('Could not create the post')
  expect(screen.queryByText('Post created!')).toBeNull()
  // This is the point of the test: after a failure the text must still be in the field, as the
  // next try sends it without typing it again.
  expect(composer).toHaveProperty('value', 'News')

  await userEvent.click(within(post).getByRole('button', { name: 'Comment' }))
  const comment = within(post).getByPlaceholderText('Write a comment...')
  await userEvent.type(comment, 'Thanks{Enter}')
  await screen.findByText('Could not add the comment')
  expect(comment).toHaveProperty('value', 'Thanks')

  mend()
  await userEvent.click(screen.getAllByRole('button', { name: 'Post' })[0]!)
  await screen.findByText('Post created!')
  expect(composer).toHaveProperty('value', '')
  // 'Welcome' and 'News': the try made offline has left no second copy.
  expect((await owner.get(`/groups/${group.id}/posts`)).data).toHaveLength(2)
})

test('a post that is discarded while its photo uploads reaches nobody; till then the photo stands as it is sent', async () => {
  const { owner, orgId, group, store } = await community()
  // The second group gives the coach somewhere to go, since leaving 'Crew' is what raises the
  // question.
  await owner.post('/groups', { org_id: orgId, name: 'Runners' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'Crew' }))
  await userEvent.upload(
    await screen.findByLabelText('File to attach'),
    new File(['GIF89a, a wound'], 'wrong.png', { type: 'image/png' }),
  )
  expect(screen.queryByRole('button', { name: 'Remove wrong.png' })).not.toBeNull()
  // Holds the upload open, so that the test can act while the photo is on its way. Nothing arrives
  // until release() is called.
  const release = network.hold('POST /media/upload')
  await userEvent.click(screen.getAllByRole('button', { name: 'Post' })[0]!)
  // The remove button was there before sending and is gone now: a photo that is being sent can't
  // be taken out any more.
  expect(screen.queryByRole('button', { name: 'Remove wrong.png' })).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Runners' }))
  // The photo arrives while the coach still reads the question.
  const discard = await screen.findByRole('button', { name: 'Discard' })
  release()
  await waitFor(() => expect(store.count(uploads, {})).toBe(1))
  // Gives a post that wrongly went out after the upload the time to do so. Without this pause, the
  // checks at the end could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 50))
  await userEvent.click(discard)
  // The file had already been stored when the coach chose to discard, so it takes a request of its
  // own to remove it again.
  await waitFor(() => expect(network.sent('DELETE /media/:folder/:name')).toHaveLength(1))
  // Waits until no mutation is running, so that the counts below are final and not a state in
  // between.
  await waitFor(() => expect(queryClient.isMutating()).toBe(0))
  expect(store.count(uploads, {})).toBe(0)
  expect((await owner.get(`/groups/${group.id}/posts`)).data).toHaveLength(1)
  expect(screen.queryByText('Post created!')).toBeNull()
})

test('who leaves while a post itself goes out is promised no discarding; when it fails, its words are still there', async () => {
  const { owner, orgId, group } = await community()
  await owner.post('/groups', { org_id: orgId, name: 'Runners' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'Crew' }))
  const composer = () => screen.findByPlaceholderText('Write something…')
  // The first round fails and the second succeeds. They build on each other: the text that comes
  // back after the failure is what the second round sends.
  for (const arrives of [false, true]) {
    if (!arrives) await userEvent.type(await composer(), 'News')
    const release = network.hold('POST /group-posts')
    // In the failing round the request is both held and set to fail, so the coach is already in
    // the other group when the failure arrives. In the other round there is nothing to mend.
    const mend = arrives ? () => {} : network.fail('POST /group-posts')
    await userEvent.click(screen.getAllByRole('button', { name: 'Post' })[0]!)
    await userEvent.click(screen.getByRole('button', { name: 'Runners' }))
    await userEvent.click(await screen.findByRole('button', { name: 'Leave' }))
    // This is the composer of 'Runners' by now, and it must not show the text that was written for
    // 'Crew'.
    expect(await composer()).toHaveProperty('value', '')
    release()
    await screen.findByText(arrives ? 'Post created!' : 'Could not create the post')
    mend()
    await userEvent.click(screen.getByRole('button', { name: 'Crew' }))
    // Back in 'Crew', the failed text is there again; after a success the field is empty.
    expect(await composer()).toHaveProperty('value', arrives ? '' : 'News')
  }
  // 'Welcome' and one 'News', although it was sent twice: the failed round stored nothing.
  expect((await owner.get(`/groups/${group.id}/posts`)).data).toHaveLength(2)
})

test('while a resource uploads, the browser asks before the page is closed', async () => {
  const { owner, group } = await community()
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Resources' }))
  // dispatchEvent returns false when a listener has called preventDefault on a cancelable event,
  // which is how a page makes the browser ask. The negation turns that into true for "asks first".
  const asksFirst = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(asksFirst()).toBe(false)
  const release = network.hold('POST /media/upload')
  await userEvent.upload(screen.getByLabelText('File to share'), new File(['a plan'], 'plan.pdf'))
  await waitFor(() => expect(asksFirst()).toBe(true))
  release()
  await screen.findByRole('button', { name: 'Delete plan.pdf' })
  // The guard has to go with the upload; if it stayed, the browser would ask on each later attempt
  // to close the page.
  expect(asksFirst()).toBe(false)
  expect((await owner.get(`/groups/${group.id}/resources`)).data).toHaveLength(1)
})

test('members who were added in a try without an answer stay when the next one adds another', async () => {
  const { owner, orgId, group } = await community()
  await owner.post('/clients', { org_id: orgId, full_name: 'Clara Holm', status: 'active' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: /Invite/ }))
  const dialog = await screen.findByRole('dialog', { name: 'Add Members', description: /Crew/ })
  // Names become patterns, so a first name is enough to find the checkbox.
  const tick = async (name: string) =>
    userEvent.click(await within(dialog).findByRole('checkbox', { name: new RegExp(name) }))
  await tick('Boris')
  // The server adds Boris, but the page never hears of it and shows an alert. Calling heardAgain
  // lets later answers through.
  const heardAgain = network.loseAnswer('POST /group-members')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Add (1)' }))
  await within(dialog).findByRole('alert')
  heardAgain()
  // Back online, the page reads everything again: Boris is a member by now.
  await act(() => queryClient.invalidateQueries())
  await tick('Clara')
  // The number is left out of the pattern on purpose: whether Boris still counts in it is not what
  // this test is about.
  await userEvent.click(within(dialog).getByRole('button', { name: /^Add \(/ }))
  await screen.findByText(/^Added/)
  const members = (await owner.get(`/groups/${group.id}/members`)).data
  // Members without a client yield an empty array, which flatMap drops. arrayContaining ignores
  // the order and tolerates further names.
  expect(members.flatMap((one: { client: { full_name: string } | null }) => one.client?.full_name ?? [])).toEqual(
    expect.arrayContaining(['Anna Berg', 'Boris Dahl', 'Clara Holm']),
  )
})

test('a post and points whose answer was lost are there once after the next try; wanted again, they are given again', async () => {
  const { owner, group, store } = await community()
  // Counts what the server holds for a part of the group, 'posts' or 'points', so a double entry
  // shows even when the screen would not reveal it.
  const stored = async (part: string) => (await owner.get(`/groups/${group.id}/${part}`)).data.length
  await renderWithServer(owner, '/groups')
  const post = async () => userEvent.click((await screen.findAllByRole('button', { name: 'Post' }))[0]!)
  let heardAgain = network.loseAnswer('POST /group-posts')
  await userEvent.type(await screen.findByPlaceholderText('Write something…'), 'News')
  await userEvent.upload(
    screen.getByLabelText('File to attach'),
    new File(['GIF89a, a lake'], 'lake.png', { type: 'image/png' }),
  )
  await post()
  await screen.findByText('Could not create the post')
  heardAgain()
  await post()
  await screen.findByText('Post created!')
  // 'Welcome' and one 'News': the second press did not store the post again, though the first had
  // reached the server. The photo is likewise there once.
  expect(await stored('posts')).toBe(2)
  expect(store.list(uploads, {}).map((file) => file.original_name)).toEqual(['lake.png'])

  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Leaderboard' }))
  // Fills in a fresh dialog: 5 points for the one person listed. getByRole needs a single
  // checkbox, which holds because 'Crew' has one client here.
  const award = async () => {
    await userEvent.click(await screen.findByRole('button', { name: 'Award Points' }))
    const dialog = within(await screen.findByRole('dialog', { name: 'Award Points' }))
    await userEvent.type(dialog.getByLabelText('Points'), '5')
    await userEvent.click(dialog.getByRole('checkbox'))
    return userEvent.click(dialog.getByRole('button', { name: /^Award/ }))
  }
  const isClosed = () => waitFor(() => expect(screen.queryByRole('dialog', { name: 'Award Points' })).toBeNull())
  heardAgain = network.loseAnswer('POST /group-points')
  await award()
  await screen.findByText('Failed to award the points')
  heardAgain()
  // The dialog is still open after the failure, so this press repeats the same award instead of
  // starting another. The count of 1 below confirms that.
  await userEvent.click(screen.getByRole('button', { name: /^Award \+/ }))
  await isClosed()
  expect(await stored('points')).toBe(1)
  // Opened anew with the same values, the dialog stands for a new wish. Equal content must not be
  // taken for a repeat, so the count goes from 1 to 2.
  await award()
  await isClosed()
  expect(await stored('points')).toBe(2)
})

// Each row gives the reader, the name expected at the top, and how often the note about clients
// assigned to the reader appears.
test.for([
  ['owner', 'Boris Dahl', 0],
  ['restricted', 'Anna Berg', 2],
] as const)(
  'the ranking that the %s reads begins with %s, and tells when others may be ahead',
  async ([who, first, notes]) => {
    const { group, orgId, boris, ...people } = await community()
    const { owner } = people
    await owner.post('/group-members', { group_id: group.id, org_id: orgId, client_id: boris.id })
    const members: { id: string; client_id: string | null }[] = (await owner.get(`/groups/${group.id}/members`)).data
    // Members without a client get no points. The others get 10 for Boris and 5 for Anna, so the
    // owner sees Boris first, while the restricted reader's list begins with Anna.
    for (const { id: member_id, client_id } of members.filter((member) => member.client_id)) {
      const points = client_id === boris.id ? 10 : 5
      await owner.post('/group-points', { group_id: group.id, member_id, points, reason: 'Effort' })
    }
    await renderWithServer(people[who], '/groups')
    await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Leaderboard' }))
    const ranking = within(await screen.findByRole('dialog', { name: 'Challenge Leaderboard' }))
    expect((await ranking.findAllByRole('listitem'))[0]!.textContent).toContain(first)
    // Searched on the whole page and not just inside the dialog, so the expected 2 includes the
    // note wherever else it stands.
    expect(screen.queryAllByText('Only clients assigned to you are ranked here.')).toHaveLength(notes)
  },
)

test('points for all, of whom one was removed meanwhile, reach the others at the next try', async () => {
  const { owner, orgId, group } = await community()
  const boris = (await owner.post('/clients', { org_id: orgId, full_name: 'Boris Holm' })).data
  // The answer is a list even for a single new member, hence the index. The id is needed to remove
  // this membership later.
  const member = (await owner.post('/group-members', { group_id: group.id, client_id: boris.id })).data[0]
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Leaderboard' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Award Points' }))
  await userEvent.type(screen.getByLabelText('Points'), '5')
  await userEvent.click(screen.getByRole('button', { name: 'Select All' }))
  // Removes one of the two chosen members behind the page's back, after the choice and before the
  // award.
  await owner.delete(`/group-members/${member.id}`)
  await userEvent.click(screen.getByRole('button', { name: 'Award +5 to 2' }))
  // The first press can't go through as it was. The button then counts one person fewer, 1 instead
  // of 2, and that award succeeds without choosing anybody again.
  await userEvent.click(await screen.findByRole('button', { name: 'Award +5 to 1' }))
  await screen.findByText('Points awarded!')
  expect((await owner.get(`/groups/${group.id}/points`)).data).toHaveLength(1)
})

test('what is typed on after a lost answer corrects the post or comment; an emptied field begins another one', async () => {
  const { owner, group } = await community()
  const stored = async (part: string): Promise<string[]> =>
    (await owner.get(`/groups/${group.id}/${part}`)).data.map(({ body }: { body: string }) => body)
  await renderWithServer(owner, '/groups')
  const fields = { posts: 'Write something…', comments: 'Write a comment...' }
  // Types into the field without clearing it, so the text is added to what a failed try left
  // there. The field is returned for the checks on its state.
  const send = async (part: keyof typeof fields, text: string) => {
    const field = screen.getByPlaceholderText(fields[part])
    await userEvent.type(field, text)
    // Both kinds of form have a button named 'Post'. A comment is sent from its own form, while
    // for a post the first button on the page is the right one.
    const form = part === 'posts' ? screen : within(field.closest('form')!)
    await userEvent.click(form.getAllByRole('button', { name: 'Post' })[0]!)
    return field
  }
  await userEvent.click(await screen.findByRole('button', { name: 'Comment' }))
  for (const part of ['comments', 'posts'] as const) {
    const before = await stored(part)
    const heardAgain = network.loseAnswer(part === 'posts' ? 'POST /group-posts' : 'POST /group-comments')
    const field = await send(part, 'Closed on Monday')
    await screen.findByText(/^Could not/)
    // While an ancestor is inert, the field takes no input. Typing has to wait for that to end, or
    // the next words would be lost.
    await waitFor(() => expect(field.closest('[inert]')).toBeNull())
    heardAgain()
    // The field now reads 'Closed on Monday and Tuesday'. As it was never emptied, this must
    // change the entry that the server already has.
    await send(part, ' and Tuesday')
    await waitFor(() => expect(field).toHaveProperty('value', ''))
    // The same words as in the first try, but typed into an emptied field, so they must become an
    // entry of their own.
    await send(part, 'Closed on Monday')
    await waitFor(() => expect(field).toHaveProperty('value', ''))
    // Two new entries after three sends: the corrected one and the separate one. A third would
    // mean that the lost try was stored beside its correction.
    const after = [...before, 'Closed on Monday and Tuesday', 'Closed on Monday']
    expect((await stored(part)).toSorted()).toEqual(after.toSorted())
  }
})

test('a post deleted at one click comes back with what others answered', async () => {
  const { owner, group } = await community()
  const [{ id: post_id }] = (await owner.get(`/groups/${group.id}/posts`)).data
  // The comment and the reaction are what has to survive the round trip of deleting and undoing.
  await owner.post('/group-comments', { post_id, body: 'Thanks' })
  await owner.post('/group-reactions/toggle', { target_type: 'post', target_id: post_id, emoji: '🔥' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'Post actions' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  await screen.findByText('No posts yet')
  await userEvent.click(await screen.findByRole('button', { name: 'Undo' }))
  const post = await screen.findByRole('article', { name: /^Post by Coach/ })
  // getAllByText and getByText throw when nothing is found, so these calls are checks by
  // themselves.
  within(post).getAllByText('🔥')
  within(post).getByText('1 comment')
})

test('a filter narrows the rail and leaves the open group on the page', async () => {
  const { owner, orgId } = await community()
  await owner.post('/groups', { org_id: orgId, name: 'Program A', type: 'Program' })
  await renderWithServer(owner, '/groups')
  await screen.findByRole('heading', { name: 'Crew' })
  await userEvent.click(screen.getByRole('button', { name: 'Filter groups' }))
  await userEvent.click(screen.getByRole('radio', { name: 'Program' }))
  await screen.findByText('1 of 2 groups')
  // The heading belongs to the open group and the button to the rail. 'Crew' was made without the
  // type 'Program', so it keeps the first and loses the second.
  expect(screen.getByRole('heading', { name: 'Crew' })).toBeDefined()
  expect(screen.queryByRole('button', { name: 'Crew' })).toBeNull()
})

test('a group that somebody else deletes stays open with the post being written, until another one is chosen', async () => {
  const { owner, orgId, group } = await community()
  await owner.post('/groups', { org_id: orgId, name: 'Runners' })
  await renderWithServer(owner, '/groups')
  await userEvent.type(await screen.findByPlaceholderText('Write something…'), 'News')
  await owner.delete(`/groups/${group.id}`)
  // The deletion went past the page, so its data has to be read again before it can notice.
  await act(() => queryClient.invalidateQueries())
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Crew/ })).toBeNull())
  // The group has left the rail by now, yet its composer and the text in it must outlast the new
  // data.
  expect(screen.getByPlaceholderText('Write something…')).toHaveProperty('value', 'News')
  await userEvent.click(screen.getByRole('button', { name: /^Runners/ }))
  // Text typed for the deleted group still counts as unsaved, so moving on asks here as well.
  await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
  await screen.findByRole('heading', { name: 'Runners' })
})

test('a group that could not be created keeps its dialog, and an emptied account says how to begin', async () => {
  // Uses practice() instead of community(), because the account must have no group at all.
  const { owner, orgId } = practice()
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'Create Group' }))
  const dialog = await screen.findByRole('dialog', { name: 'Create New Group' })
  const name = within(dialog).getByLabelText('Group Name')
  await userEvent.type(name, 'Crew')
  network.fail('POST /groups')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Create Group' }))
  await within(dialog).findByText('Failed to create the group')
  expect(name).toHaveProperty('value', 'Crew')
  // Nothing was stored, so the dialog that stays open with its name is the one place where the
  // entry still exists.
  expect((await owner.get(`/groups?org_id=${orgId}`)).data).toEqual([])
})

test('groups that could not be loaded never read as none', async () => {
  const { owner } = await community()
  // Set before the page renders, so that the very first load fails.
  const mend = network.fail('GET /groups')
  await renderWithServer(owner, '/groups')
  const retry = await screen.findByRole('button', { name: 'Try again' })
  expect(screen.queryByText('No groups yet')).toBeNull()
  mend()
  await userEvent.click(retry)
  await waitFor(() => expect(screen.getByRole('heading', { name: 'Crew' })).toBeDefined())
})

test('a part of a group that could not be loaded says so, and never reads as empty', async () => {
  const { owner } = await community()
  // Four requests fail at once, while the group itself still loads. The page calls the points
  // 'leaderboard', which is why the list of messages below differs in its last word.
  const mends = (['members', 'stories', 'comments', 'points'] as const).map((part) =>
    network.fail(`GET /groups/:id/${part}`),
  )
  await renderWithServer(owner, '/groups')
  for (const part of ['members', 'stories', 'comments', 'leaderboard']) {
    await screen.findByText(`The ${part} could not be loaded`)
  }
  // The count is right although the request for the members failed, so it can't come from that
  // list.
  screen.getByRole('tab', { name: 'Members (2)' })
  expect(screen.queryByText(/^No active stories|^No points scored yet/)).toBeNull()
  // The requests are mended first and the retries pressed afterwards; the other way round, a retry
  // could fail again.
  for (const mend of mends) mend()
  for (const retry of screen.getAllByRole('button', { name: 'Try again' })) await userEvent.click(retry)
  await screen.findByText('No active stories')
  await screen.findByText(/^No points scored yet/)
})

test('settings save what was changed there and leave what another tab has changed; a pasted cover needs no "Apply"', async () => {
  const { owner, orgId, group } = await community()
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Settings' }))
  const dialog = await screen.findByRole('dialog', { name: 'Group Settings' })
  // Changes the description while the dialog is open with the old one. Saving the whole form would
  // put the old text back.
  await owner.patch(`/groups/${group.id}`, { description: 'Όλοι μαζί 💪' })
  await userEvent.type(within(dialog).getByLabelText('Name'), ' of March')
  const cover = within(dialog).getByLabelText('Or paste an image URL')
  // Text that is no link makes the save fail. The dialog must stay open with the new name, as the
  // second save relies on it.
  await userEvent.type(cover, 'not a link')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Save Changes' }))
  await within(dialog).findByText('Failed to save')
  await userEvent.clear(cover)
  await userEvent.type(cover, 'https://pictures.example/crew.jpg')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Save Changes' }))
  await screen.findByText('Group settings saved')
  // All three changes are there together: the name and cover from this dialog, the description
  // from elsewhere.
  expect((await owner.get(`/groups?org_id=${orgId}`)).data[0]).toMatchObject({
    name: 'Crew of March',
    description: 'Όλοι μαζί 💪',
    cover_image_url: 'https://pictures.example/crew.jpg',
  })
})

test('a challenge that is switched on again without a first day says whose points it goes on with', async () => {
  const { owner, store, group } = await community()
  await owner.patch(`/groups/${group.id}`, {
    challenge_active: false,
    challenge_rules_json: [{ key: 'steps_hit', type: 'auto', points: 10 }],
  })
  // Written straight into the store to fix the day from which points count. The hint below can
  // then be checked against a known date, Mar 5.
  store.update(groups, group.id, { challenge_set_at: '2026-03-05T12:00:00.000Z' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Settings' }))
  const dialog = await screen.findByRole('dialog', { name: 'Group Settings' })
  await userEvent.click(within(dialog).getByRole('switch', { name: 'Challenge Mode' }))
  within(dialog).getByText('Without one, points count from Mar 5.')
  await userEvent.type(within(dialog).getByLabelText('Start Date'), '2026-04-01')
  // With a first day entered the fallback date no longer applies, so the hint has to go.
  expect(within(dialog).queryByText(/^Without one/)).toBeNull()
})

test('the next month’s first day says that it takes the place of the ranking that is on', async () => {
  const { owner, group } = await community()
  await owner.patch(`/groups/${group.id}`, { challenge_start_date: '2026-03-01' })
  await renderWithServer(owner, '/groups')
  await userEvent.click(await screen.findByRole('button', { name: 'More group views' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Settings' }))
  const field = await screen.findByLabelText('Start Date')
  // Reports whether the notice is on the page. It names the stored first day, Mar 1, and not the
  // one being typed.
  const said = () => screen.queryByText('Begins a new ranking, without the points since Mar 1.') !== null
  const choose = async (day: string) => {
    await userEvent.clear(field)
    await userEvent.type(field, day)
    return said()
  }
  // The entries are evaluated from left to right. Untouched, the field gives false; Feb 20 lies
  // before the stored Mar 1 and gives false; Apr 1 lies after it and gives true.
  expect([said(), await choose('2026-02-20'), await choose('2026-04-01')]).toEqual([false, false, true])
})

test('a post that somebody else deletes stays with the comment being written; one deleted here goes', async () => {
  const { owner, server, orgId, group } = await community()
  await renderWithServer(owner, '/groups')
  const post = await screen.findByRole('article', { name: /^Post by Coach/ })
  await userEvent.click(within(post).getByRole('button', { name: 'Comment' }))
  await userEvent.type(within(post).getByPlaceholderText('Write a comment...'), 'Thanks')

  const { id } = (await owner.get(`/groups/${group.id}/posts`)).data[0]
  // Another admin deletes the post, so the owner's page has no part in it and learns of it from
  // the refetch.
  await server.member('Tom', orgId, 'admin').delete(`/group-posts/${id}`)
  await act(() => queryClient.refetchQueries())
  // Goes on in the same field after the refetch. Had the post been taken away or drawn anew, the
  // words typed before would be missing from 'Thanks a lot' below.
  await userEvent.type(within(post).getByPlaceholderText('Write a comment...'), ' a lot{Enter}')
  await screen.findByText('Could not add the comment')
  expect(screen.getByPlaceholderText('Write a comment...')).toHaveProperty('value', 'Thanks a lot')
  // The server no longer has this post, but deleting it from its own menu must still take it off
  // the page, together with the unsent comment.
  await userEvent.click(within(post).getByRole('button', { name: 'Post actions' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: /Delete/ }))
  await waitFor(() => expect(screen.queryByRole('article', { name: /^Post by Coach/ })).toBeNull())
})
