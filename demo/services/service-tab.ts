/*
 * Supplies fixed sample data for two requests: a ranking of cities and portraits of staff.
 */
import { units } from '../organisation.ts'
import { fileRefs } from '../pictures.ts'
import { service } from '../service.ts'
import { hoursAgo } from '../time.ts'

// Amounts fall by 215,300 a place, from 1,234,567 to 1,019,267 and so on; the fifth is 0, which
// shows a city without any.
service('/api/api-project/jpaas-project/achieve/mpf', {
  'POST cityRank': () => units.filter(({ level }) => level === 2).slice(0, 5)
    .map(({ name }, index) => ({
      cityName: name.replace('城市公司', ''), noticeAvgAmt: index === 4 ? 0 : 1_234_567 - index * 215_300,
    })),
})

const staff = [['赵建国', '工程主管'], ['孙丽华', '安全经理'], ['李雨桐', '消防设施维护保养与应急值守主管'], ['周文博', '值班员']]
/**
 * Built once on loading, with 480 hours, or 20 days, between one portrait and the next.
 */
const portraits = staff.map(([name, job], index) => ({
  name, job, coverImage: fileRefs('portrait', `${name}.png`), contentImage: fileRefs('portrait', `${name}事迹.png`),
  publicationTime: hoursAgo(index * 480),
}))
service('/api/api-construction/construction/core', { 'POST employeeStyle/queryEmployeeStyle': () => portraits })
