/** Store key of the home visits that were recorded without a network and haven't been uploaded yet. */
export const VISITS = 'zhyl_service_record'

/** Signing out finds this list by the file's name. */
export default [VISITS]
