export { copyWorld, makeWorld, removeFolder } from '../../e2e/support/world';
export { startBackend } from '../../backend/server';
