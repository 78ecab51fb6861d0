import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    'OWSEL0003*': async () => new (await import('./screens/pending-image-upload-screen.ts')).PendingImageUploadScreen(),
  },
}
