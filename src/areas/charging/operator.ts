/** How the charging operator is asked, as whoever is signed in: `get(path, fields, { ...charging, signal })`. */
export const charging = { chargeRequest: true } as const
