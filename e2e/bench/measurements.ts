export { measureBoardMemory, measureBoards } from './boards';
export { measureCanvas, measurePageMemory, measureVisitMemory } from './canvas';
export { measureLargeOrganisation } from './large-organisation';
export { measureMediaPool } from './media-pool';
