import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { SurveyAnswer } from '../../model/surveys/survey';

/** A copied tile keeps the name of its link: the answers that came by either couldn't be told apart. */
export function haveSharedLinks(answers: readonly SurveyAnswer[]): boolean {
  return sharedNames(answers).size > 0;
}

/** Names the tile as well where several share a link's name. */
export function tellLinksApart(answers: readonly SurveyAnswer[], roots: readonly NameTreeNode[]): SurveyAnswer[] {
  const shared = sharedNames(answers);
  const places = new Map<number, string>();
  const placeOf = (id: number) => {
    if (!places.has(id)) places.set(id, pathTo(id, roots)?.join(' > ') ?? `gelöschte Taste ${id}`);
    return places.get(id);
  };
  return answers.map((answer) => (shared.has(answer.name) ? { ...answer, name: `${answer.name} (${placeOf(answer.panelId)})` } : answer));
}

function sharedNames(answers: readonly SurveyAnswer[]): Set<string> {
  const panelOf = new Map(answers.map(({ name, panelId }) => [name, panelId]));
  return new Set(answers.filter(({ name, panelId }) => panelOf.get(name) !== panelId).map(({ name }) => name));
}

function pathTo(id: number, nodes: readonly NameTreeNode[]): string[] | undefined {
  for (const node of nodes) {
    if (node.id === id) return [node.name];
    const below = pathTo(id, node.children);
    if (below) return [node.name, ...below];
  }
  return undefined;
}
