/** The styles that give a drawing its look; a page's style sheets don't reach into a picture. */
const LOOK = [
  'fill',
  'fill-opacity',
  'stroke',
  'stroke-width',
  'stroke-dasharray',
  'opacity',
  'font',
  'text-anchor',
  'dominant-baseline',
];

/** Twice the size on the screen prints sharp. */
const SCALE = 2;

/** The chart inside the element, drawn on white paper. */
export async function chartPicture(element: Element): Promise<HTMLCanvasElement> {
  const chart = element.matches('svg, canvas') ? element : element.querySelector('svg, canvas');
  if (!chart) throw new Error('There is no chart to export.');
  const { width, height } = chart.getBoundingClientRect();
  const picture = document.createElement('canvas');
  picture.width = width * SCALE;
  picture.height = height * SCALE;
  const pen = picture.getContext('2d')!;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, picture.width, picture.height);
  const source = chart instanceof SVGSVGElement ? await imageOf(chart, width, height) : (chart as HTMLCanvasElement);
  pen.drawImage(source, 0, 0, picture.width, picture.height);
  return picture;
}

async function imageOf(chart: SVGSVGElement, width: number, height: number): Promise<HTMLImageElement> {
  const copy = chart.cloneNode(true) as SVGSVGElement;
  const parts = chart.querySelectorAll<SVGElement>('*');
  copy.querySelectorAll<SVGElement>('*').forEach((part, index) => {
    const style = getComputedStyle(parts[index]);
    for (const name of LOOK) part.style.setProperty(name, style.getPropertyValue(name));
  });
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg');
  copy.setAttribute('width', `${width}`);
  copy.setAttribute('height', `${height}`);
  const image = new Image();
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(copy.outerHTML)}`;
  await image.decode();
  return image;
}

export function blobOf(picture: HTMLCanvasElement, type: string): Promise<Blob> {
  return new Promise((resolve, reject) =>
    picture.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The chart could not be drawn.'))), type, 0.95),
  );
}

/** A PDF measures in points: 72 to an inch, on a screen with 96 pixels to an inch. */
const POINTS_PER_PIXEL = 72 / 96 / SCALE;
const MARGIN = 72 / 2.54;

/** One page that is as large as the picture and a margin of one centimetre around it. */
export async function pdfOf(picture: HTMLCanvasElement): Promise<Blob> {
  const photo = await blobOf(picture, 'image/jpeg');
  const [width, height] = [picture.width, picture.height].map((pixels) => Math.round(pixels * POINTS_PER_PIXEL));
  const page = [0, 0, width + 2 * MARGIN, height + 2 * MARGIN].map((size) => size.toFixed(2)).join(' ');
  const drawing = `q ${width} 0 0 ${height} ${MARGIN.toFixed(2)} ${MARGIN.toFixed(2)} cm /Chart Do Q`;
  const image = `/Subtype /Image /Width ${picture.width} /Height ${picture.height} /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode`;
  return pdfFile([
    ['<< /Type /Catalog /Pages 2 0 R >>'],
    ['<< /Type /Pages /Kids [3 0 R] /Count 1 >>'],
    [`<< /Type /Page /Parent 2 0 R /MediaBox [${page}] /Contents 4 0 R /Resources << /XObject << /Chart 5 0 R >> >> >>`],
    [`<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`],
    [`<< /Type /XObject ${image} /Length ${photo.size} >>\nstream\n`, photo, '\nendstream'],
  ]);
}

/** Puts the numbered objects together with the table that says where each begins. */
function pdfFile(objects: (string | Blob)[][]): Blob {
  let file = new Blob(['%PDF-1.4\n']);
  const starts = objects.map((object, index) => {
    const start = file.size;
    file = new Blob([file, `${index + 1} 0 obj\n`, ...object, '\nendobj\n']);
    return `${String(start).padStart(10, '0')} 00000 n \n`;
  });
  const count = objects.length + 1;
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${starts.join('')}`;
  return new Blob([file, table, `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${file.size}\n%%EOF`], {
    type: 'application/pdf',
  });
}
