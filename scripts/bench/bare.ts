import { createApp, h } from 'vue'

createApp({ render: () => h('main', '城市服务') }).mount('#app')
