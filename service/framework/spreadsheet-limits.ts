import { inflateRawSync } from 'node:zlib';
import { Refusal } from './answer';
import { Text } from './text';

// A file of a few kilobytes can stand for billions of empty cells, and reading it would take the whole service down.

const MOST = { cells: 5_000_000, columns: 2000, rows: 2 ** 20, parts: 2000, unpackedBytes: 100 * 2 ** 20 };

const texts = {
  tooWide: {
    en: 'This file has too many rows or columns. Please copy only the filled cells into a new file, or split it.',
    ar: 'يحتوي هذا الملف على صفوف أو أعمدة أكثر من المسموح. من فضلك انسخ الخلايا المملوءة فقط إلى ملف جديد أو قسّمه.',
  },
  formulaError: {
    en: 'Row {row} holds the error of a formula, such as #N/A. Please correct it and upload the file again.',
    ar: 'يحتوي الصف {row} على خطأ معادلة، مثل ‎#N/A. من فضلك صححه ثم ارفع الملف مرة أخرى.',
  },
} satisfies Record<string, Text>;

/** The head of a part of a zip file: what it begins with, its length, and the places of its fields. */
const HEAD = { sign: 'PK\x03\x04', length: 30, method: 8, size: 22, nameLength: 26, extraLength: 28 };
const SIZE_IS_ELSEWHERE = 0xffffffff;

export function checkExtent(rows: number, columns: number): void {
  if (rows > MOST.rows || columns > MOST.columns || rows * columns > MOST.cells) throw new Refusal(texts.tooWide);
}

/** A name or fund that a formula failed to find must not pass for an empty cell, nor for a new name. */
export function formulaError(row: number): Refusal {
  return new Refusal(texts.formulaError, { row });
}

/** Looks through an .xlsx file before the library, which has no limits and reads a formula's error as an empty cell. */
export function checkXlsx(file: Buffer): void {
  let room = MOST.unpackedBytes;
  let parts = 0;
  // Like the library, this goes by the heads and not by the table of contents at the end, which may differ.
  for (let at = file.indexOf(HEAD.sign); at >= 0;) {
    const next = file.indexOf(HEAD.sign, at + 1);
    const nameEnd = at + HEAD.length + file.readUInt16LE(at + HEAD.nameLength);
    const name = file.toString('latin1', at + HEAD.length, nameEnd);
    if (/\.xml(\.rels)?$/.test(name)) {
      const start = nameEnd + file.readUInt16LE(at + HEAD.extraLength);
      const isPacked = file.readUInt16LE(at + HEAD.method) !== 0;
      const content = isPacked ? unpack(file.subarray(start), room) : file.subarray(start, next < 0 ? undefined : next);
      const stated = file.readUInt32LE(at + HEAD.size);
      room -= Math.max(content.length, stated === SIZE_IS_ELSEWHERE ? 0 : stated);
      if (room <= 0 || ++parts > MOST.parts) throw new Refusal(texts.tooWide);
      if (content.includes('sheetData')) checkSheet(content.toString('latin1'), /\/sheet1?\.xml$/.test(name));
    }
    at = next;
  }
}

function unpack(packed: Buffer, maxOutputLength: number): Buffer {
  try {
    return inflateRawSync(packed, { maxOutputLength });
  } catch (error) {
    throw error instanceof RangeError ? new Refusal(texts.tooWide) : error;
  }
}

/** Cells that only have a colour or a border close at once, and take no room. */
function checkSheet(xml: string, isFirstSheet: boolean): void {
  let [row, lastRow, lastColumn] = [0, 0, 0];
  for (const [, tag, attributes] of xml.matchAll(/<(?:\w+:)?(row|c)\b([^<>]*)>/g)) {
    const [, letters = '', number] = /\br\s*=\s*["']([A-Z]*)([^"']*)/.exec(attributes) ?? [];
    if (number !== undefined && !/^\d+$/.test(number)) throw new Error('This is no address of a cell.');
    row = Math.max(row + Number(tag === 'row'), Number(number ?? 0));
    checkExtent(row, 1);
    if (tag === 'row' || attributes.endsWith('/')) continue;
    if (isFirstSheet && /\bt=["']e["']/.test(attributes)) throw formulaError(row);
    lastRow = row;
    lastColumn = Math.max(lastColumn, columnOf(letters));
  }
  checkExtent(lastRow, lastColumn);
}

/** "A" is 1, "AA" is 27. */
function columnOf(letters: string): number {
  return [...letters].reduce((column, letter) => column * 26 + parseInt(letter, 36) - 9, 0);
}
