/*
 * Answers reverse geocoding with an invented address whose house number is computed from the
 * coordinates, so equal positions agree.
 */
import { openService, whole } from '../service.ts'

openService('/reverse_geocoding/v3', {
  'GET '({ query }) {
    const [latitude, longitude] = query.location!.split(',').map(Number)
    return whole({
      status: 0, result: { formatted_address: `北京市东城区建国路${Math.round((latitude! + longitude!) * 1000) % 500}号` },
    })
  },
})
