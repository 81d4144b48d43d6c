export default {
  hint_branchesMoved: '“पार्टी” अब मुख्य मेनू में है, और गोदाम “आइटम” में मिलेंगे।',
};
