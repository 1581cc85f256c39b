/** The days of the month after this one, and all that it has. */
export function daysLeftOn(day: Date) {
  const daysInMonth = new Date(day.getFullYear(), day.getMonth() + 1, 0).getDate()
  return { daysLeft: daysInMonth - day.getDate(), daysInMonth }
}
