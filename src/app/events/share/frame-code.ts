const STYLE = 'style="border-width: 0px; width:100% !important; max-height:70vh!important;"';

/** What staff paste into another site to show the calendar or the coming events there. */
export function calendarFrameCode(address: string): string {
  return `<iframe src="${address}" height="768" scrolling="auto" loading="lazy" frameborder="0" ${STYLE}></iframe>`;
}

export function eventFrameCode(link: string): string {
  return `<iframe src="${link}?isEmbed=true" height="768" frameborder="0" scrolling="auto" loading="lazy" ${STYLE}></iframe>`;
}
