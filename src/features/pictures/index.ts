import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    'OWSEL0003*': async () => new (await import('./pending-image-upload-screen.ts')).PendingImageUploadScreen(),
  },
  services: {
    'FMCG*': async () => (await import('./party-pictures.ts')).partyPictureServices,
    'WHOLE_SELLER*': async () => (await import('./pending-images.ts')).pendingImageServices,
  },
}

/** For other areas: sends the pictures that the server lacks, after a save for instance; the user isn't told. */
export const sendPictures = async () =>
  (await import('./upload-images.ts')).uploadPendingImages({ quiet: true, handles: true })

/** For other areas: the pages that add pictures to a customer, a dealer or a hospital. */
export const loadPartyPictures = () => import('./party-picture-screens.ts')
