/*
 * Shows the tablet dialog that names an area or a place. Creating passes text keys for the
 * subtitle and label, while renaming also sets `isRename` and hands over the current name in
 * `data`.
 */
import { CreateTabLocation } from '#/screens/inventory/tablet/CreateTabLocation';
import { translate } from '#/texts';

import { closes, show } from '../show';

export default show(CreateTabLocation, {
  hears: { onPressCancel: closes, onPressCreate: closes },
  opens: true,
  states: {
    'a new area': {
      title: translate('CreateNewArea'),
      subTitle: 'addNewAreaMessage',
      inputLabel: 'AreaName',
    },
    'another name for a place': {
      title: translate('RenamePlace'),
      inputLabel: 'PlaceName',
      isRename: true,
      data: { classificationName: 'Top shelf' },
    },
  },
});
