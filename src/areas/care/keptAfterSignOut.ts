/** Home visits that were recorded without a network, until they have been uploaded. */
export const VISITS = 'zhyl_service_record'

export default [VISITS]
