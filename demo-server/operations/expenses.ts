import type { ServiceAreas } from '../../src/framework/services.ts'
import type { Whereabouts } from '../../src/platform/index.ts'
import { placeText } from '../../src/platform/places.ts'
import { metresOfRoad } from '../maps.ts'

export const operations: ServiceAreas = {
  /** The way of a claim by the roads that the server knows itself. */
  EXPENSE: async () => {
    const { goServices } = await import('../../src/features/expenses/services/go-service.ts')
    return {
      EXPENSE_CLAIMS_GO_SERVICE: (context, db) => {
        const roadMetres = (from: Whereabouts, to: Whereabouts) => metresOfRoad(db, placeText(from), placeText(to))
        return goServices({ roadMetres }).EXPENSE_CLAIMS_GO_SERVICE?.(context, db)
      },
    }
  },
}
