/** The amounts of bills have a sign: "+12.00". */
export const isIncome = (amount: unknown) => String(amount).includes('+')
