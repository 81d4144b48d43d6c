// The phone's JavaScript engine has no plural rules. The app only needs those of English and Hindi.
class PluralRules {
  private readonly hindi: boolean;
  constructor(locale: string) {
    this.hindi = locale.startsWith('hi');
  }
  select(n: number) {
    const one = this.hindi ? Math.abs(n) <= 1 : Math.abs(n) === 1;
    return one ? 'one' : 'other';
  }
}
if (!('PluralRules' in Intl)) Object.assign(Intl, { PluralRules });
