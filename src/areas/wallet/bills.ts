/** Amounts of bills carry their sign: "+12.00". */
export const isIncome = (amount: unknown) => String(amount).includes('+')
