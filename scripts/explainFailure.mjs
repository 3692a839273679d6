/** What the output of npm, a compiler or the bundler tells of why they failed, the surest signs first. */
const REASONS = [
  [
    /SIGKILL|Killed|out of memory/,
    'This machine has too little free memory: until Jorvela is ready once, it needs 700 MB, or as much swap.',
  ],
  [/ENOSPC/, 'The disk is full.'],
  [/EACCES|EROFS/, 'Let the owner of this folder run “npm run build” first.'],
  [
    /gyp ERR!/,
    `Its database can’t be had ready-made for Node ${process.versions.node}, nor compiled here. Take Node 22 or 24, or ` +
      'install what compiles it (Debian: apt-get install g++ make python3), then try again.',
  ],
];

/** What somebody can do about it, if the output tells. */
export const explainFailure = (output) => REASONS.find(([sign]) => sign.test(output))?.[1];
