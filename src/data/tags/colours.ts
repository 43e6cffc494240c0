/**
 * The colours that a tag can have, in the order in which they are offered. A tag stores the class name, so each must
 * stand here in full: the style sheet holds only the classes that are found in the code.
 */
export const TAG_COLOURS = [
  { name: 'Gray', token: 'bg-slate-500' },
  { name: 'Red', token: 'bg-red-500' },
  { name: 'Orange', token: 'bg-orange-500' },
  { name: 'Amber', token: 'bg-amber-500' },
  { name: 'Yellow', token: 'bg-yellow-500' },
  { name: 'Lime', token: 'bg-lime-500' },
  { name: 'Green', token: 'bg-green-500' },
  { name: 'Emerald', token: 'bg-emerald-500' },
  { name: 'Teal', token: 'bg-teal-500' },
  { name: 'Cyan', token: 'bg-cyan-500' },
  { name: 'Sky', token: 'bg-sky-500' },
  { name: 'Blue', token: 'bg-blue-500' },
  { name: 'Indigo', token: 'bg-indigo-500' },
  { name: 'Violet', token: 'bg-violet-500' },
  { name: 'Purple', token: 'bg-purple-500' },
  { name: 'Fuchsia', token: 'bg-fuchsia-500' },
  { name: 'Pink', token: 'bg-pink-500' },
  { name: 'Rose', token: 'bg-rose-500' },
]
