import type { CallManagerData } from '../../records/calls.ts'
import type { DetailingContent } from '../../records/detailing.ts'
import { ContentTrp } from '../../records/detailing.ts'

/** How long each content was on show during a call, and whether it was liked. */
export class ViewingTimes {
  readonly #call: CallManagerData
  readonly #employeeCode: string | undefined
  readonly #clock: () => number
  readonly #booked = new Map<string, ContentTrp>()
  readonly #likes = new Map<string, boolean>()
  /** Those that haven't been taken yet. */
  readonly #newLikes = new Map<string, boolean>()
  #shown: { content: DetailingContent; since: number } | undefined

  constructor(call: CallManagerData, employeeCode: string | undefined, clock = Date.now) {
    this.#call = call
    this.#employeeCode = employeeCode
    this.#clock = clock
  }

  /** The content comes on show, or nothing does; the time of the one before is booked. */
  show(content?: DetailingContent): void {
    const now = this.#clock()
    if (this.#shown) this.#book(this.#shown.content, this.#shown.since, now)
    this.#shown = content && { content, since: now }
  }

  /** Without a mark the content is neither liked nor disliked. */
  like({ contentID = '' }: DetailingContent, liked?: boolean): void {
    for (const likes of [this.#likes, this.#newLikes])
      if (liked === undefined) likes.delete(contentID)
      else likes.set(contentID, liked)
  }

  likeOf({ contentID = '' }: DetailingContent): boolean | undefined {
    return this.#likes.get(contentID)
  }

  /**
   * Answers what was booked, one record for each content in the order in which they came on show, and starts anew. A like
   * is answered once, and can be seen as long as the player is open.
   */
  take(): ContentTrp[] {
    this.show()
    const times = [...this.#booked].map(([id, record]) => record.with({ likeStatus: this.#newLikes.get(id) }))
    this.#booked.clear()
    this.#newLikes.clear()
    return times
  }

  #book({ contentID = '', detailingCode, mimeType }: DetailingContent, since: number, now: number): void {
    const { partyCode, eventId, startDate } = this.#call
    const before = this.#booked.get(contentID)?.timeSpent ?? 0
    const record = new ContentTrp().with({
      contentID,
      detailingCode,
      contentType: mimeType,
      customerCode: partyCode,
      employeeCode: this.#employeeCode,
      eventId,
      date: startDate,
      startTime: new Date(since),
      endTime: new Date(now),
      timeSpent: before + Math.floor((now - since) / 1000),
    })
    this.#booked.set(contentID, record)
  }
}
