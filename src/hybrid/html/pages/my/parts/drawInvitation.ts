/*
 * Draws the card on a canvas that is never added to the page, and returns it as a PNG data URL.
 * The banner and the QR code are loaded first, then everything is painted from top to bottom in
 * units of a 720 by 1200 card. Later painting covers earlier painting, so the order matters.
 */
import { drawCode } from '@/components/drawCode'
import { downloadPage } from '@/settings'

const WIDTH = 720
const HEIGHT = 1200
/** Makes the card sharp on screens with a high density. */
const SCALE = 1.5

/** Draws the invitation card: a banner, the resident's invitation code if it is known, and a QR code of the download page. */
export async function drawInvitation(invitation?: string) {
  const banner = Object.assign(new Image(), { src: '/hybrid/html/images/my/index/recommend_img.png' })
  const [code] = await Promise.all([drawCode(downloadPage), banner.decode()])

  const card = Object.assign(document.createElement('canvas'), { width: WIDTH * SCALE, height: HEIGHT * SCALE })
  const paper = card.getContext('2d')!
  // From here on coordinates are card units, while the canvas has 1080 by 1800 pixels.
  paper.scale(SCALE, SCALE)
  paper.fillStyle = '#fff'
  paper.fillRect(0, 0, WIDTH, HEIGHT)
  paper.drawImage(banner, 0, 0, WIDTH, 477)

  if (invitation) writeInvitation(paper, invitation)

  // Stays last, because the changed origin and scale are not restored. The code becomes 330 units
  // wide from 195, so its middle is at 360, half of `WIDTH`.
  paper.translate(195, 780)
  paper.scale(330 / code.width, 330 / code.height)
  paper.fillStyle = '#333'
  paper.fill(new Path2D(code.path))
  return card.toDataURL()
}

function writeInvitation(paper: CanvasRenderingContext2D, invitation: string) {
  const colours = paper.createLinearGradient(75, 0, 495, 0)
  colours.addColorStop(0, '#ff9849')
  colours.addColorStop(1, '#f26443')
  Object.assign(paper, { strokeStyle: colours, lineWidth: 120, lineCap: 'round' })
  // The round caps add 60 at both ends, so the bar reaches from 75 to 645.
  paper.stroke(new Path2D('M135 596H585'))

  write(paper, invitation, { middle: 600, size: 60, colour: '#fff', face: 'Medium' })
  write(paper, '使用我的邀请码获得更多福利', { middle: 700, size: 30, colour: '#333', face: 'Regular' })
}

interface Line {
  middle: number
  size: number
  colour: string
  face: string
}

function write(paper: CanvasRenderingContext2D, text: string, { middle, size, colour, face }: Line) {
  const font = `${size}px 'PingFangSC-${face}', sans-serif`
  Object.assign(paper, { font, fillStyle: colour, textAlign: 'center', textBaseline: 'middle' })
  paper.fillText(text, WIDTH / 2, middle)
}
