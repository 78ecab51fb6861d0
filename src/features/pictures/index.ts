import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    'OWSEL0003*': async () => new (await import('./pending-image-upload-screen.ts')).PendingImageUploadScreen(),
  },
  services: {
    'WHOLE_SELLER*': async () => (await import('./pending-images.ts')).pendingImageServices,
  },
}

/** For other areas: sends the pictures that the server lacks, after a save for instance; the user isn't told. */
export const sendPictures = async () =>
  (await import('./upload-images.ts')).uploadPendingImages({ quiet: true, handles: true })
