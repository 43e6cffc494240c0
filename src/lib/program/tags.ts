import type { Program } from './records'

export interface ProgramTag {
  id: string
  name: string
  color?: string
}

/** The linked tags, then every name on the record that none of them has. */
export function programTags(program: Pick<Program, 'program_tags' | 'tags_json'>): ProgramTag[] {
  const tags: ProgramTag[] = (program.program_tags ?? []).map(({ id, name, color }) => ({
    id,
    name,
    ...(color && { color }),
  }))
  for (const name of program.tags_json ?? []) {
    if (!tags.some((tag) => tag.name.toLowerCase() === name.toLowerCase())) tags.push({ id: name, name })
  }
  return tags
}
