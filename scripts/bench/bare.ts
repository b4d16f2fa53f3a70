import { createApp, h } from 'vue'

createApp({ render: () => h('main', 'Morvane') }).mount('#app')
