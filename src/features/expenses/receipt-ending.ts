/** How a receipt's file ends on the server: some are no photos, but pictures of another kind. */
export const receiptEnding = (path = ''): string => /\.\w{1,5}$/.exec(path)?.[0] ?? '.jpg'
