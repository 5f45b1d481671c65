/*
 * Picks a fixed sentence for each failure; only Closed appends `missed`, while None and Rewarded
 * fall through to the default text.
 */
#include "basics/ad_reward.h"

std::string AdFailureText(AdRewardResult result, std::string_view missed) {
  switch (result) {
    case AdRewardResult::Closed:
      return "广告提前关闭，" + std::string(missed);
    case AdRewardResult::Failed:
      return "广告播放失败，请稍后重试";
    case AdRewardResult::NotReady:
      return "广告加载中，请稍后再试";
    case AdRewardResult::NotAvailable:
      return "广告当前不可用";
    default:
      return "广告未完成";
  }
}
