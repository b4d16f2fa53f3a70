/** Whether a bill's amount came in: servers write it with its sign. */
export const isIncome = (amount: unknown) => String(amount).includes('+')
