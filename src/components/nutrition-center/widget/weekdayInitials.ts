/** The heads of seven columns of days. */
export const weekdayInitials = (weekStartsOn: number) =>
  Array.from({ length: 7 }, (_, at) => {
    const weekday = (weekStartsOn + at) % 7
    return { key: weekday, initial: 'SMTWTFS'.charAt(weekday) }
  })
