/** The same server hands out the app and its cloud. */
export const localCloudAddress = () => location.origin
