import { joinAddress } from '@app/core/utilities/join-address';

const FRAME_STYLE = 'border-width: 0px; width:100% !important; max-height:70vh !important;';

export function formLink(domain: string | undefined, scrambledId: string): string {
  return joinAddress(domain ?? '', 'forms', scrambledId);
}

export function getEmbedIframe(link: string): string {
  const source = `${link}?isEmbed=true&bg=ffffff&p=15`;
  return `<iframe src="${source}" height="768" scrolling="auto" frameborder="0" style="${FRAME_STYLE}" loading="lazy"></iframe>`;
}
