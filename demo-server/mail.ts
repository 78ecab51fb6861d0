import { type Sql, sql } from '../src/framework/sql.ts'

export interface Mail {
  receiver: string | undefined
  subject: string | undefined
  body: string | undefined
  files?: string
}

/** Keeps a mail; the demo firm writes to nobody. */
export const keepMail = ({ receiver, subject, body, files }: Mail): Sql[] => [
  sql`create table if not exists server_mail(sent integer, receiver text, subject text, body text, files text)`,
  sql`insert into server_mail values(${Date.now()}, ${receiver}, ${subject}, ${body}, ${files})`,
]
