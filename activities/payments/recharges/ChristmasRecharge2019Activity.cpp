/*
 * Holds the state of a daily and a total recharge reward, and brings it from the server. The info
 * request and both claims go through SendAndParse, so OnData replaces the whole state after each
 * of them and then fires ModelChanged. A push carries just a flag: it sets the red dot and asks
 * for a refresh.
 */
#include "activities/payments/recharges/ChristmasRecharge2019Activity.h"

#include "activities/payments/recharges/ChristmasRecharge2019View.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroSpec.h"

namespace ChristmasRecharge2019 {

ACTIVITY_MAKER(ChristmasRecharge2019Activity, ChristmasRecharge2019View)

// "The first recharge of each day brings that day's reward. Who..."
std::string ChristmasRecharge2019Activity::GetTipStr() { return Lang::GetString("Shengdanshouchong_9"); }

void ChristmasRecharge2019Activity::OnAddPushCommandHandler() {
    const auto onBulb = [this](const SFSObject& push) {
        BoolNotify().SetValue(push.EnsureGetBool("bulb"));
        RefreshSoon();
    };
    AddPushHandler("christmas.daily.charge.bulb.push", {this, onBulb});
}

// All replies contain the whole state; those to a claim also the received rewards.
void ChristmasRecharge2019Activity::SendAndParse(Command request) {
    request.Send(Rewarding("rwd", {this, &ChristmasRecharge2019Activity::OnData}, EnumRewardAlertType::ShowRewardList));
}

void ChristmasRecharge2019Activity::OnData(const SFSObject& reply) {
    constexpr auto canReceive = EnumChristmasRecharge2019RwdState::CanReceive;
    DisplayHeroId = reply.EnsureGetUtfString("hero_icon");
    ProductId = reply.EnsureGetUtfString("product_id");
    // Converts milliseconds to seconds: 1999 becomes 1.
    NextRefreshTime = reply.EnsureGetLong("et") / 1000;
    // The cast accepts numbers outside the enum as well; the page treats those as claimed.
    DailyRwdState = EnumChristmasRecharge2019RwdState{reply.EnsureGetInt("d_receive")};
    TotalRwdState = EnumChristmasRecharge2019RwdState{reply.EnsureGetInt("t_receive")};
    DailyRwdList = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("d_rwd"));
    TotalRwdList = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("t_rwd"));
    NeedRechargeTime = reply.EnsureGetInt("a_num");
    CurRechargeTime = reply.EnsureGetInt("r_num");
    // One claimable reward of the two is enough for the red dot, and it is set before the
    // subscribers run.
    BoolNotify().SetValue(DailyRwdState == canReceive || TotalRwdState == canReceive);
    ModelChanged.OnNext();
}

// Looks for the first hero box in the day's list and takes the hero from its item id. Without one,
// and also while the list is still empty, DisplayHeroId decides, which arrives as text and is
// turned into a number.
Ref<HeroCardInfo> ChristmasRecharge2019Activity::Hero() const {
    const auto box = std::ranges::find(DailyRwdList, EnumRewardType::R_HEROBOX, &ItemPresenterInfo::RewardType);
    const int32_t id =
        box != DailyRwdList.end() ? HeroSpec::GetSafeHeroSpecId((*box)->Id) : TypeExtension::ToInt(DisplayHeroId);
    return Make<HeroCardInfo>(id, EnumHeroDataSource::Others);
}

}  // namespace ChristmasRecharge2019
