/*
 * Draws a portrait as SVG text, choosing colours with the given random source and the hair by age
 * and gender.
 */
import { Gender } from '@app/core/enums/enums';
import { Random } from './random';

const BACKGROUNDS = ['#dbe7e4', '#e8e0d5', '#dfe3ee', '#ece1e6', '#e3ead6', '#f0e6d2'];
const SKINS = ['#f2d3b9', '#e5b894', '#cf9a73', '#a9744f', '#7c5238'];
const HAIRS = ['#2b2320', '#4a3428', '#7a4f2e', '#a98456', '#1c1a1e', '#8d8a88'];
const CLOTHES = ['#3f6f7a', '#7a4f5e', '#4d5f8a', '#6d7a45', '#a3663f', '#55515f'];

const GREY_HAIR = '#b9b5b0';
const GREY_FROM_AGE = 60;

/** A small drawn portrait in place of a photo. */
export function avatar(random: Random, gender: Gender, age: number): string {
  const [background, skin, clothes] = [BACKGROUNDS, SKINS, CLOTHES].map((colours) => random.pick(colours));
  // Hair turns grey at exactly 60, and then no colour is drawn from the random source, so an older
  // person uses one pick fewer.
  const hair = age >= GREY_FROM_AGE ? GREY_HAIR : random.pick(HAIRS);
  const longHair =
    gender === Gender.Female
      ? `<path fill="${hair}" d="M42 70c0-26 12-40 33-40s33 14 33 40c0 18 4 30 8 38H34c4-8 8-20 8-38z"/>`
      : '';
  // Later shapes cover earlier ones. Long hair therefore comes before clothes and face, and the
  // short fringe comes last.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 150"><path fill="${background}" d="M0 0h150v150H0z"/>${longHair}<path fill="${clothes}" d="M22 150c2-30 24-42 53-42s51 12 53 42z"/><path fill="${skin}" d="M64 92h22v18a11 11 0 0 1-22 0z"/><ellipse cx="75" cy="72" rx="24" ry="29" fill="${skin}"/><path fill="${hair}" d="M49 70c-2-26 12-36 27-36s28 11 25 36c-5-13-12-19-24-19s-22 6-28 19z"/></svg>`;
}
