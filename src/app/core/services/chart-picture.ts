/** Twice the size on the screen prints sharp. */
const SCALE = 2;
const MOST_REDRAWS = 5;

/** The element on white paper, with the page's fonts. */
export async function pictureOf(element: Element): Promise<HTMLCanvasElement> {
  const { createContext, domToCanvas } = await import('modern-screenshot');
  // Browsers draw no picture that is much higher than this.
  const scale = Math.min(SCALE, 32_000 / element.getBoundingClientRect().height);
  // Each part is drawn with its own styles; the page's hundreds of variables, repeated there, would take most of the time.
  const includeStyleProperties = [...getComputedStyle(element)].filter((name) => !name.startsWith('--'));
  const drawing = await createContext(element, {
    scale,
    backgroundColor: '#fff',
    includeStyleProperties,
    autoDestruct: true,
    // In Safari and Firefox an image may come late, so all is drawn again once for each: for minutes with a year's birthdays.
    onCreateForeignObjectSvg: () => void (drawing.drawImageCount = Math.min(drawing.drawImageCount, MOST_REDRAWS)),
  });
  return domToCanvas(drawing);
}

export function blobOf(picture: HTMLCanvasElement, type: string): Promise<Blob> {
  return new Promise((resolve, reject) =>
    picture.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The chart could not be drawn.'))), type, 0.95),
  );
}

/** A PDF measures in points: 72 to an inch, on a screen with 96 pixels to an inch. */
const POINTS_PER_PIXEL = 72 / 96 / SCALE;
const MARGIN = 72 / 2.54;

/** What an A4 page holds between the margins. */
const PAGE = { width: 595.28 - 2 * MARGIN, height: 841.89 - 2 * MARGIN };

/** Each page is as large as its picture and a margin of one centimetre around it. */
export async function pdfOf(pictures: HTMLCanvasElement[], pointsPerPixel = POINTS_PER_PIXEL): Promise<Blob> {
  const pages = await Promise.all(
    pictures.map(async (picture, index) => {
      const photo = await blobOf(picture, 'image/jpeg');
      const [width, height] = [picture.width, picture.height].map((pixels) => Math.round(pixels * pointsPerPixel));
      const page = [0, 0, width + 2 * MARGIN, height + 2 * MARGIN].map((size) => size.toFixed(2)).join(' ');
      const drawing = `q ${width} 0 0 ${height} ${MARGIN.toFixed(2)} ${MARGIN.toFixed(2)} cm /Chart Do Q`;
      const image = `/Subtype /Image /Width ${picture.width} /Height ${picture.height} /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode`;
      const [contents, chart] = [4, 5].map((first) => `${first + 3 * index} 0 R`);
      return [
        [
          `<< /Type /Page /Parent 2 0 R /MediaBox [${page}] /Contents ${contents} /Resources << /XObject << /Chart ${chart} >> >> >>`,
        ],
        [`<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`],
        [`<< /Type /XObject ${image} /Length ${photo.size} >>\nstream\n`, photo, '\nendstream'],
      ];
    }),
  );
  const kids = pages.map((_, index) => `${3 + 3 * index} 0 R`).join(' ');
  return pdfFile([
    ['<< /Type /Catalog /Pages 2 0 R >>'],
    [`<< /Type /Pages /Kids [${kids}] /Count ${pages.length} >>`],
    ...pages.flat(),
  ]);
}

/** A4 pages with the element's picture, which is cut between the element's parts. */
export async function pagedPdfOf(element: HTMLElement, picture: HTMLCanvasElement): Promise<Blob> {
  const scale = picture.width / element.offsetWidth;
  const height = Math.floor((picture.width * PAGE.height) / PAGE.width);
  const pages = pageStarts(element, height / scale).map((start, index, starts) => {
    const page = document.createElement('canvas');
    [page.width, page.height] = [picture.width, height];
    const pen = page.getContext('2d')!;
    pen.fillStyle = '#fff';
    pen.fillRect(0, 0, page.width, page.height);
    const from = start * scale;
    const length = Math.min((starts[index + 1] ?? Infinity) * scale, picture.height) - from;
    pen.drawImage(picture, 0, from, picture.width, length, 0, 0, picture.width, length);
    return page;
  });
  return pdfOf(pages, PAGE.width / picture.width);
}

/** No page ends within a part, unless that is larger than half a page. */
function pageStarts(element: HTMLElement, height: number): number[] {
  const { top, height: all } = element.getBoundingClientRect();
  const parts = [...element.querySelectorAll('*')]
    .map((part) => part.getBoundingClientRect())
    .filter((part) => part.height < height / 2)
    .map((part) => ({ start: part.top - top, end: part.bottom - top }));
  const starts = [0];
  for (let last = 0; last + height < all; starts.push(last)) {
    const isCut = (part: { start: number; end: number }, at: number) => part.start < at - 1 && part.end > at + 1;
    let next = last + height;
    for (let part = parts.find((one) => isCut(one, next)); part; part = parts.find((one) => isCut(one, next))) next = part.start;
    last = next > last + height / 4 ? next : last + height;
  }
  return starts;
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
