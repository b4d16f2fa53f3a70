/*
 * Checks that known codes give their texts and codes without an entry give the "未知" fallback, for
 * a state and its reason alike.
 */
import { expect, test } from 'vitest'
import { connectionTexts, errorText, pictureTexts, warningText } from './mediaTexts'

test.each([
  [warningText(1014), '音频设备模块：运行时播放设备出现警告'],
  [warningText(9), '未知警告'],
  [errorText(0), '没有错误'],
  [errorText(17), '加入频道被拒绝'],
  [errorText(1003), '未知错误'],
  [connectionTexts(2, 0), ['当前网络连接状态：建立网络连接中 ', '连接状态发生改变原因：建立网络连接中']],
  [pictureTexts(3, 1), ['当前状态：远端视频流卡顿', '原因：网络阻塞']],
  [pictureTexts(7, 12), ['当前状态：未知状态', '原因：未知原因']],
])('%j', (told, text) => expect(told).toEqual(text))
