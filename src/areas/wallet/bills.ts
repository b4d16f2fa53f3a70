/** The wallet's bills list money that came in and money that went out. Their amounts begin with "+" or "-". */
export const isIncome = (amount: unknown) => String(amount).includes('+')
