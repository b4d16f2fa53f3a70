import { createApp, h } from 'vue'

/** The smallest page that Vue can draw. The benchmark compares the app's start with it. */
createApp({ render: () => h('main', '城市服务') }).mount('#app')
