/*
 * Keeps the banner drawings as SVG fragments and puts them into the store as files on request. The
 * caller gets a path back whether the file was just added or was already there.
 */
import type { Store } from '../framework/store';

/** Banners drawn in place of photos. */
const PICTURES = {
  church: `<path fill="#fbe9d0" d="M0 0h800v250H0z"/><circle cx="610" cy="120" r="62" fill="#f6c777"/><path fill="#9cc2b0" d="M0 175q170-70 380-15t420-20v110H0z"/><path fill="#5f9c8c" d="M0 215q250-60 480-15t320-10v60H0z"/><path fill="#fffaf1" d="M215 205V98h50v42h125v65z"/><path fill="#b5533c" d="m206 100 34-52 34 52zm59 12h112l24 32H265z"/><path stroke="#5b4636" stroke-width="4" d="M240 50V22m-10 10h20"/><path fill="#5b4636" d="M229 205v-26a11 11 0 0 1 22 0v26zm61-20v-18a7 7 0 0 1 14 0v18zm30 0v-18a7 7 0 0 1 14 0v18zm30 0v-18a7 7 0 0 1 14 0v18z"/><path fill="#3f7a6c" d="m120 215 26-80 26 80zm330-8 20-62 20 62z"/>`,
  book: `<path fill="#dfe7f3" d="M0 0h800v250H0z"/><circle cx="400" cy="150" r="130" fill="#f4ecd6"/><path fill="#8a6a4f" d="M0 205h800v45H0z"/><path fill="#4d5f8a" d="M240 92h320v120H240z"/><path fill="#fffaf1" d="M252 80q80-24 148 8 68-32 148-8v118q-80-22-148 8-68-30-148-8z"/><path fill="none" stroke="#c9c0ae" stroke-width="4" d="M400 88v118M275 105q55-12 105 6m-105 20q55-12 105 6m-105 20q55-12 105 6m40-52q50-18 105-6m-105 32q50-18 105-6m-105 32q50-18 105-6"/>`,
};

/**
 * The names come from the drawings themselves, so a new picture becomes a valid banner at once.
 */
export type Banner = keyof typeof PICTURES;

/** Gives the picture's address. */
export function addBanner(store: Store, name: Banner): string {
  // The path depends only on the name, which is what lets a second request find the first one's
  // file.
  const path = `/api/files/demo/${name}-banner.svg`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="250" viewBox="0 0 800 250">${PICTURES[name]}</svg>`;
  // Several records may use one banner, so the file is added only when the path is still free.
  if (!store.file(path))
    store.addFile(path, { name: `${name}.svg`, type: 'image/svg+xml', bytes: new TextEncoder().encode(svg) });
  return path;
}
