import { useState } from 'react';
import { Button } from '../controls/Button';
import { Input } from '../fields/Input';
import { SideBySide } from '../page/SideBySide';
import { Wrap } from '../page/Wrap';
import { MultiOptionSheet } from '../sheets/MultiOptionSheet';
import { OptionSheet } from '../sheets/OptionSheet';
import { Sheet } from '../sheets/Sheet';
import { snackbar } from '../sheets/snackbar';
import { Text } from '../text/Text';
import type { Samples } from './samples';

/** A sheet that opens another sheet over itself. */
function Level({ texts, depth }: { texts: Samples; depth: number }) {
  const [open, setOpen] = useState(false);
  const title = `${texts.next} ${depth}`;
  return (
    <>
      <Button variant="secondary" label={title} onPress={() => setOpen(true)} />
      <Sheet
        open={open}
        title={title}
        snackbar
        onClose={() => setOpen(false)}
        footer={
          <SideBySide>
            <Button variant="secondary" label={texts.delete} onPress={() => setOpen(false)} />
            <Button label={texts.save} onPress={() => snackbar.show(texts.saved)} />
          </SideBySide>
        }
      >
        <Text>{texts.paragraph}</Text>
        <Input placeholder={texts.name} />
        {depth < 3 && <Level texts={texts} depth={depth + 1} />}
      </Sheet>
    </>
  );
}

export function Overlays({ texts }: { texts: Samples }) {
  const [sheet, setSheet] = useState<'one' | 'many' | null>(null);
  const [picked, setPicked] = useState<readonly string[]>(['cash']);
  const [search, setSearch] = useState('');
  const options = (['cash', 'upi', 'bank', 'card', 'cheque'] as const)
    .map((value) => ({ value, label: texts[value], subtitle: value === 'bank' ? texts.phoneHint : undefined }))
    .filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()));
  const close = () => setSheet(null);
  const undo = { label: texts.undo, onPress: () => snackbar.show(texts.saved, { tone: 'success' }) };

  return (
    <Wrap>
      <Button label={texts.cash} onPress={() => setSheet('one')} />
      <Button label={texts.all} onPress={() => setSheet('many')} />
      <Level texts={texts} depth={1} />
      <Button variant="soft" label={texts.saved} onPress={() => snackbar.show(texts.saved, { tone: 'success' })} />
      <Button variant="soft" label={texts.failed} onPress={() => snackbar.show(texts.failed, { tone: 'danger' })} />
      <Button variant="soft" label={texts.deleted} onPress={() => snackbar.show(texts.deleted, { action: undo })} />
      <OptionSheet
        open={sheet === 'one'}
        title={texts.cash}
        options={options}
        value={picked[0]}
        onPick={(value) => setPicked([value])}
        onClose={close}
      />
      <MultiOptionSheet
        open={sheet === 'many'}
        title={texts.all}
        options={options}
        values={picked}
        onToggle={(value, on) => setPicked(on ? [...picked, value] : picked.filter((other) => other !== value))}
        onClose={close}
        search={{ value: search, onChangeText: setSearch, placeholder: texts.search }}
        noOptions={texts.none}
      />
    </Wrap>
  );
}
