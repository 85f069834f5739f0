const icon = (drawing: string) =>
  `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 512 512' class='ionicon'>${drawing}</svg>`

const line =
  "stroke-linecap='round' stroke-linejoin='round' class='ionicon-fill-none ionicon-stroke-width'"

/** The smiling watch of the app's logo, as an outline. */
export const smilingWatch = icon(
  `<circle cx='248' cy='248' r='192' ${line}/><path d='m328 328 112 112M176 288q72 60 144 0' ${line}/>` +
    "<circle cx='192' cy='208' r='24'/><circle cx='304' cy='208' r='24'/>",
)

export const smilingWatchSolid = icon(
  `<circle cx='248' cy='248' r='184' style='stroke-width:64px' ${line}/>` +
    `<path d='m336 336 96 96M176 280q72 60 144 0' style='stroke-width:52px' ${line}/>` +
    "<circle cx='192' cy='200' r='28'/><circle cx='304' cy='200' r='28'/>",
)

export const gif = icon(
  `<rect x='32' y='96' width='448' height='320' rx='72' ${line}/>` +
    `<path d='M208 212c-20-26-96-26-96 44s76 70 96 34v-26h-40M272 200v112M336 312V200h64M336 256h52' ${line}/>`,
)

export const pushpin = icon(
  "<path d='M178 40h156a20 20 0 0 1 16 32l-22 32 12 108 62 56a30 30 0 0 1 10 22v14a24 24 0 0 1-24 24H282v128a26 26 0 0 1-52 0V328H124a24 24 0 0 1-24-24v-14a30 30 0 0 1 10-22l62-56 12-108-22-32a20 20 0 0 1 16-32'/>",
)

export const pushpinOff = icon(
  `<path d='M178 56h156l-24 44 14 120 72 64v28H116v-28l72-64 14-120zM256 312v144M72 72l368 368' ${line}/>`,
)

/** Two halves beside a mirror axis. */
export const mirror = icon(
  `<path d='M256 72v368' stroke-dasharray='44 40' ${line}/><path d='M192 128v256H56z' ${line}/>` +
    "<path d='M320 112v288a16 16 0 0 0 16 16h120a16 16 0 0 0 14-24L334 104c-4-8-14-4-14 8'/>",
)

/** Ionic's rotate icon, mirrored. */
export const turnLeft = icon(
  "<g transform='matrix(-1 0 0 1 512 0)'>" +
    `<path d='M320 146s24.36-12-64-12a160 160 0 1 0 160 160' ${line}/><path d='m256 58 80 80-80 80' ${line}/></g>`,
)
