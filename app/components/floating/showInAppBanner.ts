import {BannerCubit, type News} from '#/components/floating/BannerCubit'
import {BannerView} from '#/components/floating/BannerView'
import {service} from '#/shell/service'

export function showInAppBanner(news: News): void {
  service(BannerCubit).show({...news, View: BannerView})
}
