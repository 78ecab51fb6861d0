import { features } from './features/index.ts'
import { joinFeatures } from './shell/features.ts'

joinFeatures(features)
