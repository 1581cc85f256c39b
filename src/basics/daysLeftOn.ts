/** How many days the month has after this one, and in all. */
export function daysLeftOn(day: Date) {
  const daysInMonth = new Date(day.getFullYear(), day.getMonth() + 1, 0).getDate()
  return { daysLeft: daysInMonth - day.getDate(), daysInMonth }
}
