import 'leaflet/dist/leaflet.css'

export { control, divIcon, latLngBounds, map, marker, polyline, tileLayer } from 'leaflet'
