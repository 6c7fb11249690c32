import { currentEdition } from './index';

// Words that no text key gives, most of them what a screen reader calls a control that is drawn as a picture only.
const names = {
  accounts: ['Accounts', 'Comptes', 'Cuentas'],
  autoSyncOff: [
    'Automatic sync is off',
    'La synchronisation automatique est désactivée',
    'La sincronización automática está desactivada',
  ],
  autoSyncOn: [
    'Automatic sync is on',
    'La synchronisation automatique est activée',
    'La sincronización automática está activada',
  ],
  back: ['Back', 'Retour', 'Volver'],
  budget: ['Budget', 'Budget', 'Presupuesto'],
  cardView: ['Cards', 'Cartes', 'Tarjetas'],
  cart: ['Cart', 'Panier', 'Carrito'],
  clear: ['Clear', 'Effacer', 'Borrar'],
  close: ['Close', 'Fermer', 'Cerrar'],
  delete: ['Delete', 'Supprimer', 'Eliminar'],
  edit: ['Edit', 'Modifier', 'Editar'],
  expand: ['Expand', 'Agrandir', 'Ampliar'],
  filter: ['Filter', 'Filtrer', 'Filtrar'],
  hidePassword: ['Hide password', 'Masquer le mot de passe', 'Ocultar la contraseña'],
  highestPrice: ['Highest price', 'Prix maximal', 'Precio máximo'],
  lightOff: ['Turn the light off', 'Éteindre la lampe', 'Apagar la luz'],
  lightOn: ['Turn the light on', 'Allumer la lampe', 'Encender la luz'],
  loading: ['Loading', 'Chargement', 'Cargando'],
  lowestPrice: ['Lowest price', 'Prix minimal', 'Precio mínimo'],
  menu: ['Menu', 'Menu', 'Menú'],
  minus: ['Minus', 'Moins', 'Menos'],
  more: ['More', "Plus d'options", 'Más opciones'],
  needsHttps: [
    'Open this page by an address that begins with https. Without it the browser keeps neither your sign-in nor your counts.',
    'Ouvrez cette page par une adresse qui commence par https. Sinon, le navigateur ne conserve ni votre session ni vos décomptes.',
    'Abra esta página con una dirección que empiece por https. Sin ella, el navegador no guarda ni su sesión ni sus conteos.',
  ],
  next: ['Next', 'Suivant', 'Siguiente'],
  notifications: ['Notifications', 'Notifications', 'Notificaciones'],
  noVoiceSearch: [
    'Voice search is not available. Check that the microphone may be used, or type instead',
    "La recherche vocale n'est pas disponible. Vérifiez que le microphone peut être utilisé, ou tapez le texte",
    'La búsqueda por voz no está disponible. Compruebe que se puede usar el micrófono, o escriba',
  ],
  openElsewhere: [
    'The app is open in another tab. Close it there to continue here.',
    "L'application est ouverte dans un autre onglet. Fermez cet autre onglet pour continuer ici.",
    'La aplicación está abierta en otra pestaña. Ciérrela allí para continuar aquí.',
  ],
  plus: ['Plus', 'Plus', 'Más'],
  previous: ['Previous', 'Précédent', 'Anterior'],
  scanBarcode: ['Scan barcode', 'Numériser le code à barres', 'Escanear código de barras'],
  showPassword: ['Show password', 'Afficher le mot de passe', 'Mostrar la contraseña'],
  syncNow: ['Sync now', 'Synchroniser maintenant', 'Sincronizar ahora'],
  tableView: ['Table', 'Tableau', 'Tabla'],
  unread: ['Unread', 'Non lu', 'No leído'],
  voiceSearch: ['Voice search', 'Recherche vocale', 'Búsqueda por voz'],
  waysToSearch: ['Ways to search', 'Façons de chercher', 'Formas de buscar'],
} as const satisfies Record<string, readonly [english: string, french: string, spanish: string]>;

type LabelName = keyof typeof names;

/** The name in the language of the edition in force. */
export function a11yLabel(name: LabelName): string {
  const [english, french, spanish] = names[name];
  const edition = currentEdition();
  if (edition.includes('fr-')) return french;
  return edition.includes('es-') ? spanish : english;
}
