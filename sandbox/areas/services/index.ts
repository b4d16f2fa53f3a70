import type { Area } from '../../city/areas'

export default {
  visits: { '/pages/cloud_services/Index': { within: '/pages/index/IndexMenu', tap: '政服务' } },
} satisfies Area
