// Draws what the templates for new panels look like into assets/panel-templates: `node scripts/template-pictures.mjs`, after a
// change of the drawings below. The pictures are committed, so nothing runs this at build time.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';

/**
 * Resolved against this script and not the working directory, so the pictures land in the same
 * folder wherever the command is started.
 */
const target = fileURLToPath(new URL('../assets/panel-templates', import.meta.url));
/**
 * Shared by the drawings through interpolation: a change here recolours each shape that names the
 * constant, while colours written straight into a shape stay as they are.
 */
const [blue, darkBlue, orange, light, line] = ['#0f70b7', '#0b558b', '#ee751a', '#e6f1f9', '#dbe2e7'];

/** A photo of mountains in the sun. */
const landscape = `
  <rect width="170" height="120" rx="10" fill="#bfe3f7"/>
  <circle cx="128" cy="34" r="15" fill="#ffcf4d"/>
  <path d="M0 96 46 44 82 82 112 56 170 104V110a10 10 0 0 1-10 10H10a10 10 0 0 1-10-10Z" fill="#4f9d69"/>
  <path d="M0 108 60 86 170 112a10 10 0 0 1-10 8H10a10 10 0 0 1-10-8Z" fill="#357a4d"/>`;
/**
 * Puts the landscape on a white card. The card reaches 8 units beyond the 170 × 120 photo on each
 * side, hence 186 × 136. The turn is about 85, 60, the middle of the photo, so a card tilts in
 * place: `framed(40, 62, -9)` has its middle at 125, 122 and leans 9 degrees to the left.
 */
const framed = (x, y, turn) => `
  <g transform="translate(${x} ${y}) rotate(${turn} 85 60)">
    <rect x="-8" y="-8" width="186" height="136" rx="14" fill="#fff" stroke="${line}" stroke-width="3"/>${landscape}
  </g>`;

/**
 * Each key becomes the name of a PNG file, so renaming one renames its picture. The shapes live in
 * a square of 300 × 300 units, and later ones cover earlier ones: in the first drawing the upright
 * card comes last and lies on the two tilted ones.
 */
const drawings = {
  Diashow: `
    ${framed(40, 62, -9)}${framed(78, 76, 7)}${framed(62, 84, 0)}
    <circle cx="122" cy="254" r="7" fill="${blue}"/><circle cx="150" cy="254" r="7" fill="#9fb4c2"/><circle cx="178" cy="254" r="7" fill="#9fb4c2"/>
    <path d="m262 128 18 18-18 18" fill="none" stroke="${blue}" stroke-width="9"/><path d="m38 128-18 18 18 18" fill="none" stroke="${blue}" stroke-width="9"/>`,
  YouTube: `
    <rect x="28" y="58" width="244" height="160" rx="18" fill="#24323d"/>
    <path d="M28 170 92 118l44 40 40-30 96 66v6a18 18 0 0 1-18 18H46a18 18 0 0 1-18-18Z" fill="#3f5666"/>
    <circle cx="150" cy="128" r="38" fill="#fff"/><path d="m138 106 36 22-36 22Z" fill="#d9302a" stroke="#d9302a" stroke-width="4"/>
    <path d="M48 198h204" stroke="#8fa3b0" stroke-width="7"/><path d="M48 198h72" stroke="#d9302a" stroke-width="7"/><circle cx="120" cy="198" r="9" fill="#fff"/>`,
  Mitarbeiter: `
    <clipPath id="round"><circle cx="136" cy="122" r="88"/></clipPath>
    <circle cx="136" cy="122" r="88" fill="#cfe6f5"/>
    <g clip-path="url(#round)">
      <path d="M46 232c0-52 40-76 90-76s90 24 90 76Z" fill="${blue}"/><path d="m112 158 24 26 24-26v-14h-48Z" fill="#e9b08c"/>
      <ellipse cx="136" cy="108" rx="36" ry="42" fill="#f3c4a3"/>
      <path d="M96 112c-6-46 18-62 42-62s46 16 38 62c-4-20-14-30-24-34-18 8-42 6-50 10-4 6-6 14-6 24Z" fill="#5b3a29"/>
    </g>
    <circle cx="123" cy="110" r="4" fill="#33241c"/><circle cx="149" cy="110" r="4" fill="#33241c"/>
    <path d="M122 126q14 13 28 0" fill="none" stroke="#33241c" stroke-width="4"/>
    <path d="M236 92q16 30 0 60M256 76q26 46 0 92" fill="none" stroke="${orange}" stroke-width="9"/>
    <rect x="62" y="232" width="148" height="30" rx="15" fill="${light}"/><path d="M86 247h100" stroke="${darkBlue}" stroke-width="7"/>`,
  Internet: `
    <rect x="26" y="50" width="248" height="192" rx="16" fill="#fff" stroke="${line}" stroke-width="4"/>
    <path d="M26 92V66a16 16 0 0 1 16-16h216a16 16 0 0 1 16 16v26Z" fill="${blue}"/>
    <circle cx="48" cy="71" r="6" fill="#fff"/><circle cx="68" cy="71" r="6" fill="#fff"/><rect x="90" y="61" width="166" height="20" rx="10" fill="#fff"/>
    <g fill="none" stroke="${darkBlue}" stroke-width="6">
      <circle cx="150" cy="166" r="54" fill="#cfe6f5"/><ellipse cx="150" cy="166" rx="24" ry="54"/><path d="M96 166h108M104 138h92M104 194h92"/>
    </g>
    <path d="m196 186 14 62 14-20 24 2Z" fill="${orange}" stroke="#fff" stroke-width="5"/>`,
};

// With `recursive` an existing folder is no error. Pictures in it are overwritten by name, but one
// whose drawing has been removed above stays until somebody deletes it.
mkdirSync(target, { recursive: true });
// One picture after the other: if a drawing can't be read, the script ends there, and the pictures
// after it keep their former state.
for (const [name, shapes] of Object.entries(drawings)) {
  // 300 units on 600 pixels make two pixels per unit, so a stroke of 9 comes out 18 pixels wide.
  // Round joins and caps are set once here, and the shapes inherit them. No background is drawn,
  // so what the shapes leave free stays transparent.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600" viewBox="0 0 300 300" stroke-linejoin="round" stroke-linecap="round">${shapes}</svg>`;
  // A palette of at most 64 colours keeps these flat drawings small; the highest effort costs time
  // only while drawing.
  await sharp(Buffer.from(svg))
    .png({ palette: true, colours: 64, effort: 10 })
    .toFile(join(target, `${name}.png`));
}
