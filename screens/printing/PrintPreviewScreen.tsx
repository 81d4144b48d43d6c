/*
 * Shows a document as a page or as a receipt, with the options and buttons for printing it.
 * `usePrintPreview` supplies one `preview` object, which is handed down to the paper, the look
 * options and the buttons, so they all work on the same state. An error, loading, a missing
 * permission or a missing record replaces the whole content before any of these are built.
 * Otherwise the same three pieces are arranged in one of two layouts, depending on the window
 * width.
 */
import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { type T, useT } from '@/core/messages/useT';
import type { PrintedKind } from '@/features/printing/usePrintActions';
import { type PrintPreview, usePrintPreview } from '@/features/printing/usePrintPreview';
import { Segmented } from '@/ui/controls/Segmented';
import { useBottomRoom } from '@/ui/page/bottomRoom';
import { HtmlView } from '@/ui/page/HtmlView';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RecordGone } from '../shared/page/RecordGone';
import { PageLookChoice } from './PageLookChoice';
import { PrintButtons } from './PrintButtons';
import { ReceiptText } from './ReceiptText';

type Form = 'page' | 'receipt';

/**
 * Fixed, so that extra width goes to the paper. In the narrowest window with the panel, 840 wide,
 * at most 840 - 384 = 456 remain for the paper, less the padding.
 */
const PANEL_WIDTH = 384;
/** Window width from which the options are shown beside the page. The page then gets the full height. */
const BESIDE_FROM = 840;
/**
 * In wider windows the frame stops growing and is centred. The paper then gets at most 1240 - 384
 * = 856.
 */
const WIDEST = 1240;

const previewStyles = themed(({ borderWidth, colors, radius, space }) => ({
  frame: { flex: 1, width: '100%', maxWidth: WIDEST, alignSelf: 'center' },
  header: { paddingHorizontal: space[4], paddingBottom: space[2] },
  beside: { flex: 1, flexDirection: 'row', paddingLeft: space[4], paddingBottom: space[4] },
  panel: { width: PANEL_WIDTH, gap: space[3] },
  choices: { gap: space[2], paddingHorizontal: space[4], paddingBottom: space[2] },
  desk: { flex: 1, overflow: 'hidden', backgroundColor: colors.surfaceMuted },
  framed: { borderWidth, borderColor: colors.border, borderRadius: radius.md },
  buttons: { paddingHorizontal: space[4] },
  bar: {
    paddingTop: space[3],
    backgroundColor: colors.surface,
    borderTopWidth: borderWidth,
    borderTopColor: colors.border,
  },
  barEnd: { height: space[3] },
}));

/** Renders the chosen form only: the page or the receipt. */
function Paper({ preview, form }: { readonly preview: PrintPreview; readonly form: Form }) {
  const t = useT();
  const { actions, sheet, rollWidthMm } = preview;
  // The two forms use the same component in the same place. The differing `key` makes React mount
  // a new view on a switch instead of updating the old one with other HTML.
  if (form === 'page') return <HtmlView key={form} html={actions.html ?? ''} label={t('print_pageView')} {...sheet} />;
  const html = actions.thermalHtml;
  // A receipt without HTML is shown as plain text. The test is for null, so an empty HTML string
  // still goes to `HtmlView`.
  if (html === null) return <ReceiptText text={actions.receiptPreview ?? ''} />;
  return <HtmlView key={form} html={html} label={t('print_receiptView')} widthMm={rollWidthMm} />;
}

/** Returns what is shown if nothing can be printed, e.g. an error. Returns null if the document can be printed. */
function insteadOfPaper({ actions, back }: PrintPreview, id: string, t: T) {
  // The order of the checks matters. An error comes first, so that the user can retry even if
  // loading is still reported, and permission is judged after loading has ended.
  const { facts, error, retry, isLoading, allowed } = actions;
  if (error) return <ReadFailed error={error} retry={retry} />;
  if (isLoading) return <Loading />;
  if (!allowed) return <NotAllowed onBack={back} />;
  // Missing facts mean "not found" at this point only, because an error, loading and a missing
  // permission have been ruled out above.
  if (facts) return null;
  const action = { label: t('back'), icon: 'arrow-left', onPress: back } as const;
  return (
    <RecordGone id={id} icon="receipt" title={t('sales_notFound')} body={t('sales_notFoundBody')} action={action} />
  );
}

interface PrintPreviewProps {
  readonly id: string;
  readonly kind?: PrintedKind;
}

/** Previews a document or payment as it will be printed. */
export function PrintPreviewScreen({ id, kind = 'invoice' }: PrintPreviewProps) {
  const styles = useStyles(previewStyles);
  const t = useT();
  const preview = usePrintPreview(id, kind);
  // Evaluated again when the window is resized or rotated: 839 gives the stacked layout, 840 the
  // one with the panel.
  const sideBySide = useWindowDimensions().width >= BESIDE_FROM;
  const bottomRoom = useBottomRoom();
  // Kept in the screen and not in `Paper`, so the chosen form survives a change of layout.
  const [form, setForm] = useState<Form>('page');
  const { actions } = preview;
  const { facts } = actions;

  // Without a number, for example while the facts are still loading, the general title is used.
  const title = facts?.number ? t('print_previewOf', { title: facts.title, number: facts.number }) : t('print_preview');
  const header = <PageHeader title={title} backLabel={t('print_backToBill')} onBack={preview.back} />;
  // This early return must stay below all hooks of the component, as React needs the same hooks in
  // the same order on every render.
  const replacement = insteadOfPaper(preview, id, t);
  if (replacement) return <Page header={header}>{replacement}</Page>;

  const forms = [
    { id: 'page', label: t('print_pageView'), icon: 'file-text' },
    { id: 'receipt', label: t('print_receiptView'), icon: 'receipt' },
  ] as const;
  // The look options apply to the page form, the note about Latin characters to the receipt form,
  // so at most one of them follows the switch.
  const choices = (
    <View style={styles.choices}>
      <Segmented label={t('print_theme')} value={form} options={forms} onChange={setForm} />
      {form === 'page' && <PageLookChoice preview={preview} />}
      {form === 'receipt' && actions.latinOnly && (
        <Note icon="info" tone="info">
          {t('print_latinOnly')}
        </Note>
      )}
    </View>
  );
  const paper = (
    <View style={[styles.desk, sideBySide && styles.framed]}>
      <Paper preview={preview} form={form} />
    </View>
  );
  const buttons = (
    <View style={styles.buttons}>
      <PrintButtons preview={preview} />
    </View>
  );

  // Here the frame itself takes the room at the bottom, since no bar lies below the paper.
  if (sideBySide) {
    return (
      <Page>
        <View style={[styles.frame, { paddingBottom: bottomRoom }]}>
          <View style={styles.header}>{header}</View>
          <View style={styles.beside}>
            {paper}
            <View style={styles.panel}>
              {buttons}
              {choices}
            </View>
          </View>
        </View>
      </Page>
    );
  }
  // The bar is a sibling of `Page`, not a child, so the buttons keep their place below the
  // content. The bar takes over the bottom room, and its background fills it.
  return (
    <View style={styles.frame}>
      <Page>
        <View style={styles.header}>{header}</View>
        {choices}
        {paper}
      </Page>
      <View style={[styles.bar, { paddingBottom: bottomRoom }]}>
        {buttons}
        <View style={styles.barEnd} />
      </View>
    </View>
  );
}
