/*
 * Reads and saves one user's profile; a save sends `LAST_WINS` as `was`, and only the read may
 * give null.
 */
import { LAST_WINS } from '@/lib/base/objects'
import { apiGet, apiPut, path } from '@/lib/core/request'
import type { Profile } from '../profile'

export const fetchProfile = async (userId: string) => (await apiGet<Profile | null>(path`/profiles/${userId}`)).data

export const saveProfile = async (userId: string, profile: { name: string; email: string }) =>
  (await apiPut<Profile>(path`/profiles/${userId}`, { ...profile, was: LAST_WINS })).data
