import type { ServiceAreas } from '../../src/framework/services.ts'
import type { Whereabouts } from '../../src/platform/index.ts'
import { placeText } from '../../src/platform/places.ts'
import { findDistance } from '../maps.ts'

export const operations: ServiceAreas = {
  /** The way of a claim by the roads that the server knows itself. */
  EXPENSE: async () => {
    const { goServices } = await import('../../src/features/expenses/services/go-service.ts')
    return {
      EXPENSE_CLAIMS_GO_SERVICE: (context, db) => {
        const roadMetres = async (from: Whereabouts, to: Whereabouts): Promise<number | null> => {
          const query = new URLSearchParams({ origins: placeText(from), destinations: placeText(to) })
          const { rows } = await findDistance(db, query)
          return rows[0]?.elements[0]?.distance?.value ?? null
        }
        return goServices({ roadMetres }).EXPENSE_CLAIMS_GO_SERVICE?.(context, db)
      },
    }
  },
}
