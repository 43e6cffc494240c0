/*
 * Checks which navigation entry is lit for an address, which page of a hub is marked, and where
 * the phone's tab bar gives way.
 */
import { describe, expect, it } from 'vitest'
import {
  ADMIN_NAV_HUB,
  activeHubPage,
  isNavItemLit,
  isNavLinkActive,
  isTabBarHiddenRoute,
  MUSCLEWIKI_NAV_LINK,
  navItemsFor,
} from './navigation'

describe('where the coach is', () => {
  it.each([
    ['/clients', '/clients', true],
    ['/clients', '/clients/42', true],
    ['/clients', '/clientsx', false],
    ['/', '/', true],
    ['/', '/clients', false],
  ])('the entry %s at %s: %s', (path, at, active) => {
    expect(isNavLinkActive({ path }, at)).toBe(active)
  })

  it.each([
    [MUSCLEWIKI_NAV_LINK.path, MUSCLEWIKI_NAV_LINK],
    ['/admin/accounts/7', ADMIN_NAV_HUB],
  ])('lights one entry at %s', (at, entry) => {
    // The MuscleWiki address also lies below `/admin`, but its own link keeps the hub dark.
    expect(navItemsFor(true).filter((item) => isNavItemLit(item, at))).toEqual([entry])
  })

  it('marks only the nearest page of a hub', () => {
    // `/admin` matches here too; the longer path wins.
    expect(activeHubPage(ADMIN_NAV_HUB, '/admin/accounts/7')?.label).toBe('Accounts')
    expect(activeHubPage(ADMIN_NAV_HUB, '/admin')?.label).toBe('Overview')
    expect(activeHubPage(ADMIN_NAV_HUB, '/administrators')).toBeUndefined()
  })
})

it('gives editors and open threads the whole phone screen', () => {
  const hidden = ['/program/edit/5', '/program/new', '/forms/abc/builder', '/workout/new/structured', '/messages?c=9']
  const shown = ['/forms/abc', '/messages', '/messages?new=1', '/programs', '/cardio-templates', '/']
  // The lookahead keeps the `?` with the second part. Without a query that part is undefined,
  // despite the cast, and `URLSearchParams` then reads it as empty.
  const isHidden = (url: string) => isTabBarHiddenRoute(...(url.split(/(?=\?)/) as [string, string]))
  expect(hidden.filter((url) => !isHidden(url))).toEqual([])
  expect(shown.filter(isHidden)).toEqual([])
})
