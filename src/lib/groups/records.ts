export type GroupRole = 'coach' | 'moderator' | 'member'

export interface Group {
  id: string
  org_id: string
  name: string
  description: string | null
  type: 'Community' | 'Program' | 'Challenge'
  /** Nothing (a gradient is chosen), a preset gradient or an image URL. */
  cover_image_url: string | null
  challenge_active?: boolean
  challenge_rules_json?: GroupPointsRule[] | null
  linked_program_id?: string | null
  challenge_start_date?: string | null
  challenge_end_date?: string | null
  /** When the present challenge was set up: points given by hand from then on are for it, also before its first day. */
  challenge_set_at?: string
  created_by: string | null
  created_at: string
  /** One element with the number of members. */
  group_members?: { count: number }[]
}

export interface GroupMember {
  id: string
  group_id: string
  org_id: string
  /** Nothing on the coach's own membership. */
  client_id: string | null
  user_id?: string | null
  role: GroupRole
  last_seen_at?: string | null
  client?: { full_name: string } | null
  /** Only when asked for by client. */
  group?: Pick<Group, 'name'>
}

/** The membership behind a post, comment or story. */
export type GroupAuthor = Pick<GroupMember, 'role' | 'client'>

export interface GroupPost {
  id: string
  group_id: string
  org_id: string
  author_member_id: string
  body: string
  attachments_json?: PostAttachment[] | null
  is_pinned: boolean
  created_at: string
  author?: GroupAuthor | null
}

export interface PostAttachment {
  id: string
  type: 'photo' | 'video' | 'pdf' | 'link'
  filename?: string
  url?: string
  title?: string
  description?: string
  placeholderColor?: string
}

export interface GroupComment {
  id: string
  post_id: string
  org_id: string
  author_member_id: string
  body: string
  created_at: string
  author?: GroupAuthor | null
}

export interface GroupReaction {
  id: string
  org_id: string
  target_type: string
  target_id: string
  member_id: string
  emoji: string
}

export interface GroupStory {
  id: string
  group_id: string
  org_id: string
  author_member_id: string
  media_type: 'photo' | 'video'
  media_url: string | null
  caption: string | null
  created_at: string
  author?: GroupAuthor | null
}

export interface GroupResource {
  id: string
  group_id: string
  org_id: string
  name: string
  /** A file uploaded for the group; else `content_file_id` names one of the content library. */
  file_url?: string | null
  content_file_id?: string | null
  file_type: string
  file_size: number
  uploaded_by: string | null
  created_at: string
}

export interface GroupPointsRule {
  key: string
  label: string
  type: 'auto' | 'manual'
  points: number
  source?: string
  target_value?: number
  target_unit?: string
  icon?: string
  streak_bonus?: { days: number; bonus_pct: number }[]
}

export interface GroupPointsEntry {
  id: string
  group_id: string
  org_id: string
  member_id: string
  points: number
  reason: string
  rule_key: string | null
  awarded_by: string | null
  is_auto: boolean
  created_at: string
}
