/*
 * Checks that the parts of a split name still add up to the whole name, and that the last part
 * begins at the expected space.
 */
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { NameText } from './NameText';

// In the first name the last ten characters begin at index 17, itself a space, so the cut falls
// there.
test.each([
  ['Annapurna Basmati Rice 5 kg', ' Rice 5 kg'],
  ['अन्नपूर्णा बासमती चावल 5 किलो', ' चावल 5 किलो'],
  ['पैरासिटामोल टैबलेट 100 टैबलेट', ' 100 टैबलेट'],
])('if "%s" is too long, its end "%s" stays visible', (name, end) => {
  const { container } = render(<NameText>{name}</NameText>);
  expect(container.textContent).toBe(name);
  expect(container.firstElementChild?.lastElementChild?.textContent).toBe(end);
});
