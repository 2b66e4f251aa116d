export { StepsComponent as WidgetEditorStepsComponent } from '../../../shell/admin/steps/steps.component';
