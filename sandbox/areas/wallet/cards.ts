import type { BankCard } from '@/areas/wallet/records'

/** One card of each kind. */
export const cards = (): BankCard[] => [
  {
    id: 71,
    bank_code: 'QSB',
    bank_code_name: '澄湾银行',
    card_type: 'DC',
    card_type_name: '储蓄卡',
    bank_card: '6021',
    one_balance: '5000.00',
    available_balance: '20000.00',
    cvn2: '',
    valid_date: '',
  },
  {
    id: 72,
    bank_code: 'YSB',
    bank_code_name: '云杉银行',
    card_type: 'CC',
    card_type_name: '信用卡',
    bank_card: '8834',
    one_balance: '10000.00',
    available_balance: '10000.00',
    cvn2: '316',
    valid_date: '2907',
  },
]
