/** Where a measurement is taken: percent of a drawing of a standing figure, whose centre line is at 50. */
export const BODY_MEASUREMENT_SITES = {
  'sys-neck': { label: 'Neck', x: 50, y: 12 },
  'sys-shoulders': { label: 'Shoulders', x: 50, y: 17 },
  'sys-chest': { label: 'Chest', x: 50, y: 25 },
  'sys-waist': { label: 'Waist', x: 50, y: 35 },
  'sys-hips': { label: 'Hips', x: 50, y: 42 },
  'sys-arms': { label: 'Arms', x: 20, y: 30 },
  'sys-thighs': { label: 'Thighs', x: 38, y: 55 },
  'sys-calves': { label: 'Calves', x: 38, y: 72 },
}
