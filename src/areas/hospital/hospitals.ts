/** The city's two hospitals. Only the first can be booked in the app. */
export const chineseHospital = { name: 'Quistel市中医院', phone: '0380-5555001' }
export const peoplesHospital = { name: 'Quistel市人民医院', phone: '0380-5555120' }

/** The company that connects the app with the first hospital's booking system. */
export const supplier = '云杉医联科技'
