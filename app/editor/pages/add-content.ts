export { type ContentOptions, addContent, createContent } from '../../model/editor/add-content';
