import '@/styles/app.css'
