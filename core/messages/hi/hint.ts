export default {
  hint_branchesMoved: 'पार्टी अब नीचे की पट्टी में है। गोदाम “आइटम” में मिलेंगे।',
};
