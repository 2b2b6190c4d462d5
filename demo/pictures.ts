/*
 * Supplies the contents of seeded files without storing any. fileRefs puts the subject in front of
 * each new file id, and drawnPicture later reads it back from there to choose a scene or the film.
 * The rest of the id only varies colour and details, so the same id gives the same picture each
 * time.
 */
import film from './film.mp4?inline'
import { newId } from './store.ts'

/** What a seeded picture shows. */
type Subject = 'danger' | 'portrait' | 'notice' | 'device' | 'place' | 'document' | 'signature'

/** Files that the seed only names, as records keep them: each is drawn when somebody looks. */
export const fileRefs = (subject: Subject | 'film', ...names: string[]) =>
  JSON.stringify(names.map(fileName => ({ fileId: `${subject}-${newId()}`, fileName })))

/**
 * Each scene returns SVG shapes for a canvas of 600 by 400. The number n shifts parts by its
 * remainders, so any whole number from 0 up works. Scenes that take no n differ only in hue.
 */
const scenes: Record<Subject, (dark: string, light: string, n: number) => string> = {
  // A corridor with something in the way.
  danger: (dark, light, n) => `<path d="M0 400L200 250V90L0 0M600 400L400 250V90L600 0M200 90h200M200 250h200" fill="none" stroke="${light}" stroke-width="8"/>
    <path d="M${170 + (n % 5) * 20} 290h90v80h-90zM${270 + (n % 3) * 25} 250h110v120h-110zM${200 + (n % 4) * 30} 215h80v75h-80z" fill="${dark}" stroke="#fff" stroke-width="5"/>
    <path d="M520 60l46 80h-92z" fill="#f5b32f"/><path d="M520 88v24m0 10v8" stroke="#fff" stroke-width="8"/>`,
  portrait: (dark, light, n) => `<circle cx="300" cy="150" r="78" fill="#f1cba9"/><path d="M${n % 2 ? 216 : 222} 150q0-100 78-100t78 100q-30-46-78-46t-78 46" fill="#3b322c"/>
    <path d="M130 400q0-150 170-150t170 150" fill="${dark}"/><path d="M262 252l38 46 38-46" fill="#fff"/><path d="M300 298l14 90h-28z" fill="${light}"/>`,
  notice: (dark, light) => `<path d="M150 190l210-90v220l-210-90z" fill="${dark}"/><path d="M110 180h46v80h-46z" fill="${light}"/><path d="M190 260l30 90h44l-26-76" fill="${light}"/>
    <path d="M400 160q40 50 0 100M440 130q66 80 0 160" fill="none" stroke="${dark}" stroke-width="14" stroke-linecap="round"/>`,
  // The needle's tip moves sideways from 30 down to -24 as n % 7 runs from 0 to 6.
  device: (dark, light, n) => `<rect x="190" y="60" width="220" height="290" rx="16" fill="${dark}"/><circle cx="300" cy="150" r="54" fill="#fff"/>
    <path d="M300 150l${30 - (n % 7) * 9} -34" stroke="#e5322d" stroke-width="9" stroke-linecap="round"/><path d="M230 250h140M230 285h140" stroke="${light}" stroke-width="14"/>`,
  place: (dark, light) => `<path d="M60 330h480M110 330V150h150v180M300 330V90h190v240" fill="none" stroke="${dark}" stroke-width="12"/>
    <path d="M140 190h90M140 240h90M335 140h120M335 200h120M335 260h120" stroke="${light}" stroke-width="14"/>`,
  document: (dark, light) => `<path d="M190 50h160l70 70v230H190z" fill="#fff" stroke="${dark}" stroke-width="10"/><path d="M230 160h150M230 205h150M230 250h150M230 295h90" stroke="${light}" stroke-width="12"/>`,
  // Paints its own white sheet over the tinted background and ignores both colours, so that it
  // looks like ink on paper.
  signature: (_dark, _light, n) => `<path d="M0 0h600v400H0z" fill="#fff"/><path d="M110 ${210 - (n % 4) * 12}q60-130 70 10t60-20q20-90 45 30t70-60q10 120 60 20t75-${20 + (n % 5) * 8}" fill="none" stroke="#222" stroke-width="9" stroke-linecap="round"/>`,
}

/**
 * Needs nothing but the id, so it also answers for ids that no record holds.
 */
export function drawnPicture(fileId: string) {
  // Must come before the choice of a scene: film has none and would be drawn as a place.
  if (fileId.startsWith('film-')) return shortFilm()
  // Boils the id down to a number below 100,003; the remainder at each step keeps long ids within
  // exact integers. For the id "a" it is 7 * 31 + 97 = 314, which is also the hue.
  const n = [...fileId].reduce((sum, char) => (sum * 31 + char.charCodeAt(0)) % 100_003, 7)
  const hue = n % 360
  // The subject is what stands before the first hyphen; an id with an unknown one is drawn as a
  // place.
  const draw = scenes[fileId.split('-')[0] as Subject] ?? scenes.place
  return new Response(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 400"><rect width="600" height="400" fill="hsl(${hue} 45% 86%)"/>`
    + `${draw(`hsl(${hue} 45% 42%)`, `hsl(${hue} 40% 62%)`, n)}</svg>`,
    { headers: { 'content-type': 'image/svg+xml' } },
  )
}

/** Three seconds of a camera in a corridor, for every seeded video. */
const shortFilm = () => new Response(Uint8Array.from(atob(film.split(',')[1]!), char => char.charCodeAt(0)), {
  headers: { 'content-type': 'video/mp4' },
})
