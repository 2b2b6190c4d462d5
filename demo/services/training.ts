/*
 * Answers the training screens: merchants with their numbers of qualified staff, learners with
 * their practice and exam results, and the details of one person. Requests that name a plaza pass
 * through merchantsIn, which refuses users who may not see it, before any learner is read. Results
 * are not stored in these rows but worked out from each learner's training by practiceResult,
 * which gives numbers, and examResult, which gives text. Lists leave through paged, and pictures
 * through pictureOf, which needs the request to build a full address.
 */
import type {
  EmployeeQuery, ExamRecord, MerchantQuery, PracticeCount, PracticeDetail, ShopOption, TrainEmployee, TrainMerchant,
  TrainPageQuery, TrainPageReply,
} from '../../src/api/service/train.ts'
import { dictionaries, nameOf } from '../dictionaries.ts'
import { plazasOf, unitById } from '../organisation.ts'
import type { Account } from '../people.ts'
import { type Merchant, merchantById, merchantsOf } from '../places.ts'
import { refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { examResult, learnersOf, practiceResult, type Training, trainingOf } from '../training.ts'

/**
 * What the handlers here use of a call. The request is part of it because picture addresses are
 * resolved against its URL.
 */
interface Call<Body> {
  user: Account
  body: Body
  request: Request
}

/** The merchants of a plaza, for who may see it. */
function merchantsIn(user: Account, projectId: string) {
  // Clients name a plaza by its id with PG_ in front, as merchantRow sends it. An unknown plaza
  // and one outside the user's reach end in the same refusal.
  const plaza = plazasOf(user).find(({ id }) => `PG_${id}` === projectId)
  if (!plaza) throw refuse('您没有查看该广场的权限')
  return merchantsOf(plaza.id)
}

/**
 * A page that is only partly filled counts as well: 21 rows at 10 a page make a totalPage of 3,
 * and no rows make 0.
 */
function paged<Row>(rows: Row[], { pageNo, pageSize }: TrainPageQuery<unknown>): TrainPageReply<Row> {
  const totalPage = Math.ceil(rows.length / pageSize)
  return { pageNo, pageSize, totalPage, totalCount: rows.length, data: pageOf(rows, pageNo, pageSize) }
}

/** Where a picture is fetched: by its id, or at its own address. */
const pictureOf = ({ inStore }: Training, name: string, request: Request) =>
  (inStore ? new URL(`/obs/train/${name}`, request.url).href : name)

function learners(user: Account, { projectId, merchantId, fullName }: EmployeeQuery) {
  // The plaza's shops are gathered first, so a refusal comes before the search. A merchantId from
  // another plaza finds nobody, because the shop must be in this set too; an empty one leaves the
  // whole plaza.
  const shops = new Set(merchantsIn(user, projectId).map(({ id }) => id))
  return learnersOf(one => shops.has(one.merchantId) && (!merchantId || one.merchantId === merchantId)
    && one.fullName.includes(fullName))
}

/**
 * Counts the merchant's learners afresh on each call. Mind the types: a passed practice is the
 * number 1, a passed exam the text '1', and under strict comparison neither matches the other.
 */
function merchantRow({ id, merchantName, piazzaId }: Merchant): TrainMerchant {
  const staff = learnersOf(one => one.merchantId === id)
  return {
    id, merchantName, projectId: `PG_${piazzaId}`, projectName: unitById(piazzaId)!.name, userSum: staff.length,
    practicalQualified: staff.filter(({ training }) => practiceResult(training) === 1).length,
    examQualified: staff.filter(({ training }) => examResult(training) === '1').length,
  }
}

service('/api/api-train/train', {
  'POST merchant/page': ({ user, body }: Call<TrainPageQuery<MerchantQuery>>) => {
    const { projectId, merchantCode, name } = body.params
    // The code is searched within SH and the shop number together: shop number 101 is found by
    // '101', 'SH1' or 'H10'. Empty search texts match every merchant.
    const found = merchantsIn(user, projectId)
      .filter(({ merchantName, shopNo }) => merchantName.includes(name) && `SH${shopNo}`.includes(merchantCode))
    // All found merchants become rows before the page is cut, so the learners are gone through
    // once for each merchant found, not just for those shown.
    return paged(found.map(merchantRow), body)
  },
  'POST merchant/list/shopList': ({ user, body }: Call<{ projectId: string }>): ShopOption[] =>
    merchantsIn(user, body.projectId).map(({ id, merchantName }) => ({ id, merchantName })),
  'POST fwuser/queryPracticalReserveShopUserPage': ({ user, body, request }: Call<TrainPageQuery<EmployeeQuery>>) =>
    paged(learners(user, body.params).map(({ training, ...one }): TrainEmployee => ({
      id: one.id, userName: one.fullName, unitName: merchantById(one.merchantId)!.merchantName,
      userTypeStr: nameOf('construction_external_people_usertype', one.userType),
      positionStr: nameOf('zwlx', one.position),
      photo: pictureOf(training, training.portrait, request), isObsPhoto: training.inStore,
      practicaStatus: practiceResult(training), studyResult: examResult(training),
      practicalReserves: training.practice ? 1 : 0,
    })), body),
})

service('/api/api-train/resApi/train', {
  'POST queryPracticalReserveCount'({ user, body }: Call<EmployeeQuery>): PracticeCount {
    // Learners without a practice reservation are left out before results are taken, so they count
    // neither as examined nor as qualified.
    const results = learners(user, body).filter(({ training }) => training.practice)
      .map(({ training }) => practiceResult(training))
    // Result 2 means that no examination has taken place yet. Results of 1, 2 and 2 give 1
    // examined and 1 qualified.
    return {
      examined: results.filter(result => result !== 2).length, qualified: results.filter(result => result === 1).length,
    }
  },
  'POST queryPracticalReserveByuserId'({ body, request }: Call<{ userId: string }>): PracticeDetail | null {
    // An id that matches no learner is answered with null instead of a refusal.
    const [learner] = learnersOf(({ id }) => id === body.userId)
    if (!learner) return null
    const { training, fullName, merchantId, userType, position } = learner
    const { merchantName, piazzaId, phone } = merchantById(merchantId)!
    const user = {
      photo: pictureOf(training, training.portrait, request), isObsPhoto: training.inStore, fullName, mobile: phone,
      userTypeStr: nameOf('construction_external_people_usertype', userType),
      orgName: `${unitById(piazzaId)!.name}-${merchantName}`, positionTypeName: nameOf('zwlx', position),
    }
    // Without a reservation the reply holds the person alone, and practicalReserve is absent
    // rather than empty.
    if (!training.practice) return { user }
    const { photos, apptTime, planTime, reviewTime } = training.practice
    // The keys of photos name the kinds of device. They supply the comma-separated practicalPhoto
    // and one picture address each.
    const kinds = Object.keys(photos)
    const result = practiceResult(training)
    // The fields photos and photosStatus travel as JSON text inside the reply. A device's picture
    // name is the portrait's name with 'portrait' replaced, so that word must occur in it, or all
    // kinds would show the same picture. Only kinds with a mark enter photosStatus, and the
    // reviewer and review time are added once the result is no longer 2.
    return {
      user,
      practicalReserve: {
        apptTime, planTime, qualified: result, practicalPhoto: kinds.join(),
        photos: JSON.stringify({
          type: training.inStore ? 'obs' : 'file',
          ...Object.fromEntries(kinds.map(kind =>
            [kind, pictureOf(training, training.portrait.replace('portrait', `device-${kind}`), request)])),
        }),
        photosStatus: JSON.stringify(Object.fromEntries(Object.entries(photos).filter(([, mark]) => mark))),
        ...(result !== 2 && { reviewName: '周明远', reviewTime }),
      },
    }
  },
  'POST queryExamRecord': ({ body }: Call<TrainPageQuery<{ userId: string }>>): TrainPageReply<ExamRecord> =>
    paged(trainingOf(body.params.userId)?.exams ?? [], body),
})

// Sends the same dictionary from which nameOf takes the user type names above, so choices and
// shown names agree.
service('/api/api-security-duty-applet/securityDuty/applet/merchant/nonKoDanger', {
  'GET nonKoUserType': () => dictionaries.construction_external_people_usertype,
})
