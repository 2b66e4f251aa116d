/*
 * Checks that files waiting to be stored stay with the right part of a task while it is edited.
 * The first test works on the bare functions for noting, copying and removing; the two groups
 * after it go through the services of the multiple-choice and open-ended question tasks, which
 * fill the same kind of `TaskContentFiles`. `names` flattens such an object, answers before
 * categories, into pairs of place and file name, so that expectations read as plain lists.
 */
import { TestBed } from '@angular/core/testing';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import { createMultipleChoice, createMultipleChoiceAnswer } from '../content-kinds/multiple-choice/multiple-choice-kind';
import { MultipleChoiceService } from '../content-kinds/multiple-choice/multiple-choice.service';
import { trimPaths } from '../content-kinds/open-ended-question/open-ended-question-kind';
import { OpenEndedQuestionService } from '../content-kinds/open-ended-question/open-ended-question.service';
import { createPicture } from '../content-kinds/picture/picture-kind';
import { copyTaskFiles, createTaskFiles, removeTaskPart, setTaskFile } from './task-files';

const file = (name: string) => new File([], name);
/** Names of the files, part by part. */
const names = ({ answers, categories }: TaskContentFiles) =>
  [...answers, ...categories].map(({ pictureContentFile, audioContentFile, ...place }) => [
    Object.entries(place).join(),
    pictureContentFile?.name ?? audioContentFile?.name,
  ]);

it('lets the files of a task follow its answers when one is removed, and spares those of the page until then', () => {
  const page = createTaskFiles();
  // Answer 2 gets no file, so an entry's position in the list differs from its `answerIndex`: the
  // third entry belongs to answer 3.
  for (const answerIndex of [0, 1, 3]) setTaskFile(page, 'pictureContentFile', file(`${answerIndex}`), { answerIndex });
  setTaskFile(page, 'audioContentFile', file('c'), { categoryIndex: 2 });
  const edited = copyTaskFiles(page);
  removeTaskPart(edited, { answerIndex: 1 });
  // Category 0 has no files, yet its removal still counts: the file of category 2 moves up to 1,
  // just as that of answer 3 moves to 2.
  removeTaskPart(edited, { categoryIndex: 0 });
  expect(names(edited)).toEqual([
    ['answerIndex,0', '0'],
    ['answerIndex,2', '3'],
    ['categoryIndex,1', 'c'],
  ]);
  // `copyTaskFiles` copies the lists and their entries, and removal builds new ones, so the page
  // keeps its old places.
  expect(names(page).map(([place]) => place)).toEqual(['answerIndex,0', 'answerIndex,1', 'answerIndex,3', 'categoryIndex,2']);
});

describe('a multiple-choice task', () => {
  const service = TestBed.inject(MultipleChoiceService);

  it('notes files under the place of their answer, and none for an answer that has gone', () => {
    const task = createMultipleChoice();
    const files = createTaskFiles();
    service.addFileToFilesDTO('Picture', file('Haus.png'), task.answers[2], task, files);
    service.addFileToFilesDTO('Audio', file('Frage.mp3'), task, task, files);
    // This answer is new and not among those of the task, so there is no index to note its file
    // under.
    service.addFileToFilesDTO('Audio', file('fort.mp3'), createMultipleChoiceAnswer(), task, files);
    expect([names(files), files.audioContentFile?.name]).toEqual([[['answerIndex,2', 'Haus.png']], 'Frage.mp3']);
  });

  it('is edited as a copy without its old thumbnail', () => {
    const task = { ...createMultipleChoice(), thumbnailUrl: 'a' };
    const copy = service.cloneContent(task);
    copy.answers[0].correct = true;
    expect([task.answers[0].correct, copy.thumbnailUrl]).toEqual([false, undefined]);
  });

  // There are as many rows as the columns need to hold all answers: 5 in 3 columns take 2 rows, 7
  // take 3.
  it.each([
    [4, 2, 2],
    [5, 3, 2],
    [6, 3, 2],
    [7, 3, 3],
  ])('shows %i answers in %i columns and %i rows', (answers, columns, rows) => {
    const tracks = (count: number) => `repeat(${count}, minmax(0, 1fr))`;
    expect(service.getAnswerGridStyle(answers)).toEqual({ gridTemplateColumns: tracks(columns), gridTemplateRows: tracks(rows) });
  });
});

describe('an open-ended question task', () => {
  const service = TestBed.inject(OpenEndedQuestionService);
  const choose = (targetIdentifier: string, type: 'picture' | 'audio', name: string) => ({ targetIdentifier, type, file: file(name) });

  it('sorts chosen files by question and answer; a later one takes the place of an earlier one', () => {
    const files = service.toTaskContentFilesDto([
      choose('q0', 'picture', 'alt.png'),
      choose('a0', 'audio', 'a.mp3'),
      choose('q0', 'picture', 'neu.png'),
    ]);
    // The answer comes first because `names` lists answers before categories, whatever the order
    // of choosing.
    expect(files && names(files)).toEqual([
      ['answerIndex,0', 'a.mp3'],
      ['categoryIndex,0', 'neu.png'],
    ]);
    expect(service.toTaskContentFilesDto([choose('qx', 'audio', 'a.mp3')])).toBeUndefined();
  });

  it('keeps the picture that is still to be stored when a sound is chosen for the same part', () => {
    const [target, source] = [createTaskFiles(), createTaskFiles()];
    setTaskFile(target, 'pictureContentFile', file('p.png'), { answerIndex: 1 });
    setTaskFile(source, 'audioContentFile', file('a.mp3'), { answerIndex: 1 });
    service.combine(target, source);
    // Compared directly, since `names` would show only the picture of a part that has both.
    expect(target.answers).toMatchObject([{ answerIndex: 1, pictureContentFile: { name: 'p.png' }, audioContentFile: { name: 'a.mp3' } }]);

    const questions = [service.createQuestion(), service.createQuestion()];
    // Index 1 matches the `answerIndex` of the noted files. This answer now names a picture, so
    // the picture stays and the sound is dropped.
    questions[1].answer!.pictureContent = createPicture('p');
    service.removeExcess(target, { points: 1, questions });
    expect(target.answers).toMatchObject([{ pictureContentFile: { name: 'p.png' }, audioContentFile: undefined }]);
    expect(questions[0].id).not.toBe(questions[1].id);
  });

  it('is saved with the ids of its pictures, not with their addresses', () => {
    const question = { ...service.createQuestion(), answer: { pictureContent: createPicture('http://core/files/pictures/abc') } };
    const saved = trimPaths({ points: 1, questions: [question] });
    expect(saved.questions[0].answer?.pictureContent?.file).toBe('abc');
    // `trimPaths` must not write into the question it was given: the full address stays there.
    expect(question.answer.pictureContent.file).toContain('http');
  });
});
