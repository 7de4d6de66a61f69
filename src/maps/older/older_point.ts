/*
 * Converts a map point and its address, if there is one, into the record that UpdateMapLocation
 * carries.
 */
import type { AddressComponent, MapPoint } from '@/runtime'
import { fullAddress } from '../map/geography'

/** Codes and coordinates are 0 while it isn't resolved. */
export interface OlderMapPoint {
  Address: string
  LocationCityName: string
  LocationCityCode: string | 0
  LocationAdcode: string | 0
  Longitude: number
  Latitude: number
}

/**
 * Without an address the coordinates are dropped too, even though the point is known. An address
 * that merely lacks a citycode keeps them, and only that code becomes 0.
 */
export const olderPoint = (point: MapPoint, address?: AddressComponent): OlderMapPoint => ({
  Address: address ? fullAddress(address) : '无效的地址',
  LocationCityName: address ? address.city || address.province : '',
  LocationCityCode: address?.citycode ?? 0,
  LocationAdcode: address?.adcode ?? 0,
  Longitude: address ? point.lng : 0,
  Latitude: address ? point.lat : 0,
})
