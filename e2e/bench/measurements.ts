export { measureBoardMemory, measureBoards, measurePhotoBoard } from './boards';
export { measureCanvas, measurePageMemory, measureVisitMemory } from './canvas';
export { measureLargeOrganisation } from './large-organisation';
export { measureMediaPool } from './media-pool';
