export interface WalletInfo {
  balance: string
  sub_acc: string
  payment_code: string
  is_bind: number | string
  name: string
  public_key: string
  no_secret: number | string
  no_secret_limit: number | string
  /** 1: the wallet opens by a gesture. */
  open_gesture: number | string
}
