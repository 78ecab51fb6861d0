import { getMapsKey, getMapsPath } from '../framework/client-manager.ts'
import { createMaps } from '../platform/maps.ts'

/** For screens and services; where there is no start page, as on the server, it knows no road. */
export const maps = createMaps(() => ({ address: getMapsPath(), key: getMapsKey() }))
