/*
 * Covers places where a coach hands over files: a group with its posts and stories, and the
 * content library. The first test makes one group and keeps using it, so the three people added
 * early are the ones who get points at the end. The second breaks one request in a series of
 * uploads and checks that the rest can be sent without repeating what had arrived. Files are made
 * in memory, so nothing is read from disk.
 */
import { expect, test } from '../support/journey'

/**
 * A picture one pixel wide. The tests compare its natural width with 1, and as a picture that
 * fails to load reports 0, they prove that the upload can be displayed again.
 */
const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('a coach makes a group, fills it with people, a story and a file, and awards points', async ({ coach }) => {
  // Looked up at each use, so the helper can name a dialog that is not open yet.
  const dialog = (name: string) => coach.getByRole('dialog', { name })
  await coach.goto('/groups')
  await coach.getByRole('button', { name: 'New group' }).click()
  await dialog('Create New Group').getByLabel('Group Name').fill('Strong Winter')
  await dialog('Create New Group').getByLabel('Group Type').selectOption('Program')
  await dialog('Create New Group').getByLabel('Enable Challenge').click()
  await dialog('Create New Group').getByRole('switch', { name: 'Workout Completed' }).click()
  await dialog('Create New Group').getByRole('button', { name: 'Create Group' }).click()
  await coach.getByRole('button', { name: 'Strong Winter' }).click()

  await coach.getByRole('button', { name: 'Invite' }).click()
  const clients = dialog('Add Members').getByRole('checkbox')
  for (const at of [0, 1, 2]) await clients.nth(at).click()
  await dialog('Add Members').getByRole('button', { name: 'Add (3)' }).click()
  // Three were ticked, so the fourth is a member the group had from the start.
  await expect(coach.getByRole('tab', { name: 'Members (4)' })).toBeVisible()

  await coach.getByLabel('File to attach').setInputFiles({ name: 'lake.png', mimeType: 'image/png', buffer: PIXEL })
  await coach.getByRole('button', { name: 'Post', exact: true }).click()
  await expect(coach.getByRole('article').getByRole('img', { name: 'lake.png' })).toHaveJSProperty('naturalWidth', 1)

  await coach.getByRole('button', { name: 'Add Story' }).click()
  await dialog('Add Story')
    .getByLabel('Photo of the story')
    .setInputFiles({ name: 'dawn.png', mimeType: 'image/png', buffer: PIXEL })
  await dialog('Add Story').getByRole('button', { name: 'Post Story' }).click()
  const story = coach.getByRole('button', { name: 'Story by Coach' })
  await story.click()
  await expect(dialog('Coach').locator('img')).toHaveJSProperty('naturalWidth', 1)
  await coach.keyboard.press('Escape')
  // Closing the story must return the focus to its button, whose name has changed to say that it
  // was seen.
  await expect(coach.getByRole('button', { name: 'Story by Coach, seen' })).toBeFocused()

  await coach.getByRole('button', { name: 'More group views' }).click()
  await coach.getByRole('menuitem', { name: 'Leaderboard' }).click()
  await coach.getByRole('button', { name: 'Award Points' }).click()
  await dialog('Award Points').getByLabel('Point Rule').selectOption({ label: 'Workout Completed (+10)' })
  await dialog('Award Points').getByRole('button', { name: 'Select All' }).click()
  // The group has four members but 3 are awarded, so selecting everyone here leaves one out.
  await dialog('Award Points').getByRole('button', { name: 'Award +10 to 3' }).click()
  await expect(dialog('Challenge Leaderboard').getByRole('listitem')).toHaveCount(3)
})

test('an upload that breaks off at the second file goes on there', async ({ coach }) => {
  await coach.goto('/content')
  await coach.getByRole('button', { name: 'Upload Files' }).click()
  const dialog = coach.getByRole('dialog', { name: 'Upload Files' })
  const files = [1, 2, 3].map((week) => ({
    name: `Week ${week}.txt`,
    mimeType: 'text/plain',
    buffer: Buffer.from(`Week ${week}`),
  }))
  await dialog.getByLabel('Files to upload').setInputFiles(files)
  await expect(dialog.getByRole('button', { name: 'Upload 3 files' })).toBeEnabled()
  let created = 0
  await coach.route(/\/content-files$/, (route) => {
    // The counter goes up for a POST alone, because the first condition ends the test for other
    // methods. File 1 makes it 1 and passes, file 2 makes it 2 and is cut off, and the later tries
    // count 3 and 4 and pass.
    if (route.request().method() !== 'POST' || ++created !== 2) return route.fallback()
    return route.abort()
  })
  await dialog.getByRole('button', { name: 'Upload 3 files' }).click()
  // The button now says 2, since the first file has arrived and is not sent again.
  await dialog.getByRole('button', { name: 'Upload 2 files' }).click()
  await expect(dialog).toBeHidden()
  await expect(coach.getByRole('button', { name: /^Week/ })).toHaveCount(3)

  // A new name takes the place of the old one and leaves the ending.
  await coach.getByRole('button', { name: 'Actions for Week 1.txt' }).click({ force: true })
  await coach.getByRole('menuitem', { name: 'Rename' }).click()
  await expect(coach.getByRole('dialog', { name: 'Rename file' }).getByLabel('Name')).toBeFocused()
  // Typing does not empty a field first, so the old name must be selected when the dialog opens.
  await coach.keyboard.type('First week')
  await coach.keyboard.press('Enter')
  await expect(coach.getByRole('button', { name: /^First week\.txt/ })).toBeVisible()
})
