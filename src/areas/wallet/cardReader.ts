import { recognise, recognitionToken } from '@/api/recognition'
import { useTask } from '@/composables/requests'
import { choosePhoto, type PickOptions } from '@/components/photos'
import { toast } from '@/platform/dialogs'
import { toBase64 } from '@/platform/files'
import { cardReader } from '@/settings'
import { textOf, withoutBlanks } from '@/shared/texts'

/** What a photo of a bank card shows. */
export interface CardPhoto {
  number: string
  /** As it is printed: "07/29". */
  validDate?: string
}

interface Recognised {
  result?: { bank_card_number?: string; valid_date?: string }
}

/** Takes a photo of a bank card and has it recognised. `accept` receives the card, unless no number was found. */
export function useCardReader(accept: (card: CardPhoto) => unknown) {
  const { run: recogniseCard } = useTask(async (photo: File) => {
    const token = await recognitionToken('main')
    if (!token) return
    const answer = await recognise<Recognised>(cardReader, token, { fields: { image: await toBase64(photo) } })
    const { bank_card_number, valid_date } = answer?.result ?? {}
    const number = withoutBlanks(textOf(bank_card_number))
    return () => (number ? accept({ number, validDate: textOf(valid_date) }) : toast('识别卡号失败'))
  })
  return async (from: PickOptions['from']) => {
    const photo = await choosePhoto({ from, quality: 0.5, unreadable: '图片上传失败，请重试' })
    if (photo) recogniseCard(photo)
  }
}
