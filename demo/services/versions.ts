/*
 * Offers the published version to a client whose own number is lower, and answers null to all
 * others.
 */
import { type Call, openService } from '../service.ts'

const published = {
  versionNumber: '1.0.0',
  minorVersionNumber: '10000',
  updateUrl: 'https://example.com/norvane/download',
  isActive: 'true',
  updateDesc: '1. 扫码更快，弱光下也能识别#2. 蓝牙签到自动刷新附近点位#3. 修复已知问题',
  forceUpdate: 'false',
}
/**
 * Each part weighs a hundred times the next, so '1.0.0' becomes 10000 and '0.9.12' becomes 912.
 * Parts must stay below 100 to keep the order right.
 */
const numberOf = (version: string) => version.split('.').reduce((sum, part) => sum * 100 + Number(part), 0)

openService('/api/api-construction/construction/core/public', {
  'POST hasNewVersion': ({ body }: Call<{ versionNumber: string }>) =>
    (numberOf(body.versionNumber) < numberOf(published.versionNumber) ? published : null),
})
