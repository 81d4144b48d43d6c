export default {
  hint_branchesMoved: '“पार्टी” अब नीचे की पट्टी में है, और गोदाम “आइटम” में मिलेंगे।',
};
