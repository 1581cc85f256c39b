/** The query in the browser's address bar; undefined until the app has read the link that opened it. */
let shown: string | undefined

/** Shows a query in the address bar. Without `search`, the current history entry gets that of the one before. */
export function showInAddress(search = shown): void {
  if (search === undefined) return
  shown = search
  // In a wide window the app sits in a frame of a page with the same address.
  for (const view of window.frameElement ? [window, window.parent] : [window]) {
    const { origin, pathname, search: former } = view.location
    // The path alone would name another host in a link with two slashes, such as "https://app.example//?userId=a".
    if (former !== search) view.history.replaceState(view.history.state, '', origin + pathname + search)
  }
}
