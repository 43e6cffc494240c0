import { ask, COACH, expect, signIn, test } from '../support/journey'

test('a coach signs in, works, and leaves nothing behind when signing out', async ({ page }) => {
  await page.goto('/clients')
  await expect(page).toHaveURL('/login')

  await page.getByLabel('Email').fill(COACH.email)
  await page.getByLabel('Password').fill('not the password')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await expect(page.getByRole('alert')).toHaveText('Invalid email or password.')
  await expect(page.getByLabel('Email')).toHaveValue(COACH.email)

  await signIn(page)
  await page.goto('/login')
  await expect(page).toHaveURL('/')
  await page.goto('/nutrition/plan/new/pdf')
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')

  await page.getByRole('button', { name: 'Account menu' }).click()
  await page.getByRole('menuitem', { name: 'Log out' }).click()
  await expect(page).toHaveURL('/login')
  expect(await page.evaluate(() => localStorage.getItem('laravel_jwt_token'))).toBeNull()
  await page.goBack()
  await expect(page).toHaveURL('/login')
})

test('logging out of an unsaved editor asks first', async ({ coach }) => {
  await coach.goto('/workout/new/structured')
  const name = coach.getByPlaceholder(/name/i).first()
  await name.fill('Not saved yet')
  const logOut = async () => {
    await coach.getByRole('button', { name: 'Account menu' }).click()
    await coach.getByRole('menuitem', { name: 'Log out' }).click()
  }
  await logOut()
  await coach.getByRole('button', { name: 'Stay' }).click()
  await expect(name).toHaveValue('Not saved yet')
  await logOut()
  await coach.getByRole('button', { name: 'Discard' }).click()
  await expect(coach).toHaveURL('/login')
})

test('logging out asks before it stops an upload, and nothing of it goes on in the name of who signs in next', async ({
  coach,
}) => {
  const [{ id }] = await ask(coach, '/clients')
  let arrive = () => {}
  const arrived = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await coach.route('**/api/media/upload', (route) => arrived.then(() => route.continue()).catch(() => {}))
  await coach.goto(`/clients/${id}`)
  const video = { name: 'squat.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(100_000) }
  const uploading = coach.waitForRequest('**/api/media/upload')
  await coach.getByLabel('Files to upload').setInputFiles(video)
  await uploading
  // Other pages are free to be opened meanwhile.
  await coach.getByRole('navigation', { name: 'Main' }).getByRole('link', { name: 'Groups' }).click()
  await expect(coach).toHaveURL('/groups')
  const question = coach.getByRole('alertdialog', { name: 'Log out before it is saved?' })
  for (const answer of ['Stay', 'Log out']) {
    await coach.getByRole('button', { name: 'Account menu' }).click()
    await coach.getByRole('menuitem', { name: 'Log out' }).click()
    await question.getByRole('button', { name: answer }).click()
    await expect(question).toBeHidden()
  }
  await expect(coach).toHaveURL('/login')
  const sent: string[] = []
  coach.on('request', (request) => request.method() === 'POST' && sent.push(new URL(request.url()).pathname))
  await coach.getByLabel('Email').fill('tom@northside.example')
  await coach.getByLabel('Password').fill(COACH.password)
  await coach.getByRole('button', { name: 'Sign in' }).click()
  arrive()
  await expect(coach.getByRole('button', { name: 'Account menu' })).toContainText('Tom')
  expect(sent.filter((path) => !['/api/login', '/api/work-ping'].includes(path))).toEqual([])
})

test('a server that never answers keeps nobody signed in', async ({ coach }) => {
  await coach.route('**/api/logout', () => {})
  await coach.getByRole('button', { name: 'Account menu' }).click()
  await coach.getByRole('menuitem', { name: 'Log out' }).click()
  await expect(coach).toHaveURL('/login')
  expect(await coach.evaluate(() => localStorage.getItem('laravel_jwt_token'))).toBeNull()
})

test('whoever goes back before the sign-in page has come is led there all the same', async ({ coach }) => {
  await coach.getByRole('navigation', { name: 'Main' }).getByRole('link', { name: 'Clients' }).click()
  await expect(coach.getByText('Anna Keller')).toBeVisible()
  await coach.evaluate(() => {
    const { replaceState } = history
    history.replaceState = (...change) => {
      history.replaceState = replaceState
      history.replaceState(...change)
      history.back()
    }
  })
  await coach.getByRole('button', { name: 'Account menu' }).click()
  await coach.getByRole('menuitem', { name: 'Log out' }).click()
  await expect(coach.getByLabel('Email')).toBeVisible()
  await expect(coach).toHaveURL('/login')
})

test('a session that ended elsewhere leads to the sign-in page', async ({ coach }) => {
  await ask(coach, '/logout', 'POST')
  // A page that has noticed by itself is on its way already, and no other URL can be opened.
  await coach.goto('/clients').catch(() => {})
  await expect(coach).toHaveURL('/login')
})

test('a new coach starts in an organisation of their own, and sees nothing of who used the tab before', async ({
  coach: page,
}) => {
  const rail = page.getByRole('navigation', { name: 'Main' })
  await rail.getByRole('link', { name: 'Clients' }).click()
  await expect(page.getByText('Anna Keller')).toBeVisible()
  await page.getByRole('button', { name: 'Account menu' }).click()
  await page.getByRole('menuitem', { name: 'Log out' }).click()
  await page.getByRole('link', { name: 'Create one' }).click()

  await page.getByLabel('Full name').fill('Nora Lind')
  await page.getByLabel('Email').fill('nora@example.com')
  await page.getByLabel('Password', { exact: true }).fill('short')
  await page.getByLabel('Confirm password').fill('shorter')
  const create = page.getByRole('button', { name: 'Create account' })
  await create.click()
  await expect(page.getByRole('alert')).toHaveText('Passwords do not match.')
  await page.getByLabel('Confirm password').fill('short')
  await create.click()
  await expect(page.getByRole('alert')).toHaveText('Password must be at least 8 characters.')

  await page.getByLabel('Password', { exact: true }).fill('long enough')
  await page.getByLabel('Confirm password').fill('long enough')
  const organizations = page.waitForResponse('**/api/organizations')
  await create.click()
  await expect(page).toHaveURL('/')
  expect((await (await organizations).json()).data).toMatchObject([{ role: 'owner' }])
  await expect(page.getByText('Nothing needs you today')).toBeVisible()
  await rail.getByRole('link', { name: 'Clients' }).click()
  await expect(page.getByText('No clients yet')).toBeVisible()
})

test('whoever is removed from the team is told so, can sign out, and comes back when invited again', async ({
  coach,
  server,
}) => {
  const [{ id: org_id }] = await ask(coach, '/organizations')
  const account = { email: 'guest@northside.example', password: 'long enough' }
  const invitation = async (): Promise<string> =>
    (await ask(coach, '/team/memberships', 'POST', { org_id, email: account.email, role: 'coach' })).url
  const invite = new URL(await invitation()).searchParams.get('invite')
  const { user } = await ask(coach, '/register', 'POST', { ...account, name: 'Guest', invite })
  const page = await coach.context().browser()!.newPage({ baseURL: server.url })
  await signIn(page, account)
  await page.goto('/clients')
  await expect(page.getByText('Anna Keller').first()).toBeVisible()

  const team: { id: string; user_id: string }[] = await ask(coach, `/team/memberships?org_id=${org_id}`)
  await ask(coach, `/team/memberships/${team.find(({ user_id }) => user_id === user.id)!.id}`, 'DELETE')
  await expect(page.getByRole('heading', { name: 'You no longer belong to a team.' })).toBeVisible()
  await page.getByRole('button', { name: 'Sign out' }).click()
  await expect(page).toHaveURL('/login')

  await page.goto(await invitation())
  await page.getByRole('link', { name: 'Sign in' }).click()
  await page.getByLabel('Email').fill(account.email)
  await page.getByLabel('Password').fill(account.password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('button', { name: 'Join team' }).click()
  await page.getByRole('navigation', { name: 'Main' }).getByRole('link', { name: 'Clients' }).click()
  await expect(page.getByText('Anna Keller').first()).toBeVisible()
  await page.close()
})

test('whoever has a practice already joins the team that invites them, and both stay open to them', async ({
  coach,
  server,
}) => {
  const [{ id: org_id }] = await ask(coach, '/organizations')
  const account = { email: 'nora@example.com', password: 'long enough' }
  await ask(coach, '/register', 'POST', { ...account, name: 'Nora Lind' })
  const { url } = await ask(coach, '/team/memberships', 'POST', { org_id, email: account.email, role: 'coach' })
  const page = await coach.context().browser()!.newPage({ baseURL: server.url })
  await page.goto(url)
  await page.getByLabel('Full name').fill('Nora Lind')
  await page.getByLabel('Email').fill(account.email)
  await page.getByLabel('Password', { exact: true }).fill(account.password)
  await page.getByLabel('Confirm password').fill(account.password)
  await page.getByRole('button', { name: 'Create account' }).click()
  await expect(page.getByRole('alert')).toContainText('Sign in to join the team.')
  await page.getByRole('link', { name: 'Sign in' }).click()
  await page.getByLabel('Email').fill(account.email)
  await page.getByLabel('Password').fill(account.password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('button', { name: 'Join team' }).dblclick()
  await expect(page).toHaveURL('/')
  // Also what a page asks for without naming the practice is that of the team.
  await expect(page.getByText(/of [1-9]\d* clients today/)).toBeVisible()

  await page.getByRole('button', { name: 'Account menu' }).click()
  await page.getByRole('menuitemradio', { name: "Nora Lind's Coaching" }).click()
  await expect(page.getByText('0 of 0 clients today')).toBeVisible()
  const openPractice = () => page.evaluate(() => localStorage.getItem('currentOrgId')!)
  const ownId = await openPractice()
  // What was seen in the team, or a link to one of its records, opens there again, also after a reload.
  await page.reload()
  await page.goBack()
  await expect(page.getByText(/of [1-9]\d* clients today/)).toBeVisible()
  await page.goForward()
  await expect(page.getByText('0 of 0 clients today')).toBeVisible()
  for (const [list, address] of [
    ['/clients', '/clients/'],
    ['/programs', '/program/edit/'],
    ['/workout-sessions', '/workout/edit/'],
    ['/section-templates', '/section-template/edit/'],
    ['/nutrition-plans', '/nutrition/plan/edit/'],
    ['/forms', '/forms/'],
  ] as const) {
    const [record] = await ask(coach, `${list}?org_id=${org_id}`)
    await page.evaluate((id) => sessionStorage.setItem('currentOrgId', id), ownId)
    await page.goto(address + record.id)
    await expect.poll(openPractice).toBe(org_id)
  }
  await page.goto(url)
  await expect(page.getByRole('alert')).toContainText('This invitation is no longer valid.')
  await page.close()
})

test('a page whose files can’t be loaded says so, and trying again brings it back', async ({ coach }) => {
  let isGone = true
  await coach.route('**/assets/NotFound-*.js', (route) => (isGone ? route.abort() : route.continue()))
  await coach.goto('/no-such-page')
  const alert = coach.getByRole('alert')
  await expect(alert).toContainText('This page could not be shown')
  isGone = false
  await alert.getByRole('button', { name: 'Try again' }).click()
  await expect(coach.getByText('Oops! Page not found')).toBeVisible()
})

test('a dialog whose files can’t be loaded leaves the page and what was typed on it', async ({ coach }) => {
  await coach.route('**/assets/InviteTeamMemberDialog-*.js', (route) => route.abort())
  await coach.goto('/workout/new/structured')
  const name = coach.getByPlaceholder(/name/i).first()
  await name.fill('Not saved yet')
  await coach.getByRole('navigation', { name: 'Main' }).getByRole('button', { name: 'Add' }).click()
  await coach.getByRole('menuitem', { name: 'Invite Team Member' }).click()
  await expect(coach.getByText('This could not be opened')).toBeVisible()
  await expect(name).toHaveValue('Not saved yet')
})
