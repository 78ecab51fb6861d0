import { startPhone } from './platform/index.ts'

await startPhone()
