import { Sql } from '../../framework/sql.ts'

/**
 * Where a picture lies, as `Photo` takes it: on the phone that took it, and on the server for all others. The alias is that
 * of its row.
 */
export const picturePath = (alias: string): Sql =>
  new Sql(`coalesce(${alias}.localfilepath || '|' || ${alias}.imagepath, ${alias}.imagepath, ${alias}.localfilepath)`)
