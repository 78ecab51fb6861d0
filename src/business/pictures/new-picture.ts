import { getOpenEndDate } from '../../framework/days.ts'
import { CustomerImageMap } from '../../records/customers.ts'

/** The record of a picture that was just taken, by what it shows. `imagePath` is where the server has it, once it was sent. */
export const newPicture = (shows: string | undefined, localFilePath: string, imagePath?: string): CustomerImageMap =>
  new CustomerImageMap().with({
    ownerType: shows,
    imageTo: shows,
    localFilePath,
    imagePath,
    startDate: new Date(),
    endDate: getOpenEndDate(),
    lastModifiedOn: imagePath ? new Date() : undefined,
  })
