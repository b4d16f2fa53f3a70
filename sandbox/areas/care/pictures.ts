/*
 * Draws the photos of past visits as SVG and offers them as PNG files, keyed by path. Each picture
 * combines a common room with one object and one wall colour of the same index, and is rendered
 * only when its function is called.
 */
import { Resvg } from '@resvg/resvg-js'

/** Photos of past visits show a room with one of these objects. */
const objects = [
  '<path d="M250 250h120v22H250zM262 272h10v88h-10zM348 272h10v88h-10z" fill="#9a6b45"/><path d="M290 216h36l-5 34h-26z" fill="#fff"/><path d="M298 206q-6-14 4-24M314 206q-6-14 4-24" stroke="#fff" stroke-width="5" fill="none"/>',
  '<path d="M280 150v210" stroke="#9a6b45" stroke-width="9"/><path d="M252 340h56l14 40h-84z" fill="#e3b04b"/><path d="M340 300h70l-8 76h-54z" fill="#5a92b8"/><path d="M340 300q35-50 70 0" stroke="#3f6f90" stroke-width="5" fill="none"/>',
  '<path d="M240 230h150v100H240z" fill="#f7f4ee"/><path d="M258 262h46v36h-46z" fill="#7fb38b"/><circle cx="350" cy="280" r="24" fill="none" stroke="#c9392c" stroke-width="7"/><path d="M215 330h200v24H215z" fill="#9a6b45"/>',
  '<path d="M250 220q70-60 140 0v130H250z" fill="#b9636b"/><path d="M236 290h34v80h-34zM370 290h34v80h-34z" fill="#984c54"/><path d="M276 300h88v40h-88z" fill="#d98f94"/>',
]
/**
 * Needs at least as many colours as there are objects, since `draw` uses one index for both.
 */
const walls = ['#f5e7d3', '#e2ece4', '#e4e8f2', '#f4e1dc']

/**
 * The object comes last in the markup and so stands in front of the wall, floor, window and plant.
 */
const draw = (
  index: number,
) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 480 400"><path fill="${walls[index]}" d="M0 0h480v400H0z"/><path fill="#d9bd99" d="M0 340h480v60H0z"/>
<path fill="#fff" d="M44 60h150v150H44z"/><path fill="#a8d3e8" d="M54 70h60v130H54zM124 70h60v130h-60z"/><circle cx="150" cy="104" r="15" fill="#ffe9a8"/><path d="M70 250h96l-12 92H82z" fill="#b5724a"/><path d="M118 250q-50-60-10-84 10 40 10 84 4-50 44-66 0 44-44 66" fill="#4f8f5e"/>${objects[index]}</svg>`

/**
 * The width equals that of the view box, so one drawing unit becomes one pixel and the PNG
 * measures 480 by 400.
 */
export const visitPictures = Object.fromEntries(
  objects.map((_, index) => [
    `platform/upload/care/${index}.png`,
    () => new Resvg(draw(index), { fitTo: { mode: 'width', value: 480 } }).render().asPng(),
  ]),
)
