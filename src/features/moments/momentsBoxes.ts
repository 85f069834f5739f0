import { asList } from '@/core/records/kinds'
import { accountBox } from '@/platform/boxes/HiveHelper'
import { QuiroMomentsModel } from './records/QuiroMomentsModel'

/** The family feed as last loaded, newest first. */
export const userFeedBox = accountBox('userFeed', QuiroMomentsModel)

/** The posts of one person, under that person's token. */
export const userArticleBox = accountBox('userArticle', asList(QuiroMomentsModel))
