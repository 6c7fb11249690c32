import { NameForm } from '#/components/fields/NameForm';
import type { LocationRow } from '#/store/inventory';
import { TextKey, translate } from '#/texts';

type CreateTabLocationProps = {
  title: string;
  /** What the new level is good for. */
  subTitle?: TextKey | '';
  inputLabel: TextKey;
  isRename?: boolean;
  /** The level that gets another name. */
  data?: Pick<LocationRow, 'classificationName'> | null;
  onPressCancel: () => void;
  /** The name exactly as typed. */
  onPressCreate: (name: string) => void;
};

/** Names a location, area or place on a tablet. */
export const CreateTabLocation = ({ subTitle, isRename = false, ...props }: CreateTabLocationProps) => (
  <NameForm
    title={props.title}
    message={subTitle && !isRename ? translate(subTitle) : undefined}
    label={translate(props.inputLabel)}
    value={props.data?.classificationName ?? ''}
    buttonText={translate(isRename ? 'Rename' : 'CREATE').toUpperCase()}
    onClose={props.onPressCancel}
    onSubmit={props.onPressCreate}
  />
);
