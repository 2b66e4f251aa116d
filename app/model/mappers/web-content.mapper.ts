/*
 * Maps embedded web pages and games between records and model. Web content may hold an address or
 * a file, whose path gets a prefix on reading and is reduced to a reference on writing.
 */
import { GameContent } from '../contents/game-content';
import { WebContent, type WebRestrictionType } from '../contents/web-content';
import { fileReference } from './file-reference';
import { type Incomplete, given } from './reading';
import type { GameContentRecord, WebContentRecord } from './records/media.record';

/**
 * The prefix is joined without a separator, so it must bring its own slash. Null becomes
 * undefined, null entries leave the whitelist, and the restriction type is cast without a check.
 */
export function fromWebContentDto(record: Incomplete<WebContentRecord>, prefix: string): WebContent {
  return new WebContent(
    record.url ?? undefined,
    record.file ? prefix + record.file : undefined,
    (record.restrictionType as WebRestrictionType | null | undefined) ?? undefined,
    record.whitelist?.filter((address) => address !== null),
  );
}

/**
 * The whitelist is copied, so the request and the content don't share an array.
 */
export function toWebContentRequest(content: WebContent): WebContentRecord {
  return {
    url: content.url,
    file: content.filePath ? fileReference(content.filePath) : undefined,
    restrictionType: content.restrictionType,
    whitelist: [...content.whitelist],
  };
}

export function fromGameContentDto(record: Incomplete<GameContentRecord>): GameContent {
  return new GameContent(given(record.url, '', 'game address'), given(record.name, '', 'game name'));
}

export function toGameContentRequest(game: GameContent): GameContentRecord {
  return { url: game.url, name: game.name };
}
