#include "activities/draws/signinlottery/ActivitySignInLotteryActivity.h"

#include "activities/draws/signinlottery/ActivitySignInLottery.h"
#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "heroes/core/HeroCardInfo.h"
#include "ui/ViewParts.h"

namespace SignInLottery {

ACTIVITY_MAKER(ActivitySignInLotteryActivity)

// ---- what the server tells ----

void ActivitySignInLotteryModel::ParseFrom(const SFSObject& data) {
    data.Take("wheel_id", Pos);
    const SFSObject value = data.GetSFSObject("value");
    if (!data.ContainsKey("type") || !value || !value.ContainsKey("id") || !value.ContainsKey("num")) return;
    Info = RewardItemFactory::CreateRewardItem(EnumRewardType(data.EnsureGetInt("type")), value.EnsureGetInt("num"),
                                               value.EnsureGetUtfString("id"));
}

Callback<SFSObject> ActivitySignInLotteryActivity::OnRegisterPushInitExtDataHandler() {
    return {this, &ActivitySignInLotteryActivity::ParseInitData};
}

// Each day has new draws: the bubble over the traders' building tells of them.
void ActivitySignInLotteryActivity::ParseInitData(const SFSObject& data) {
    const SFSObject wheel = data.GetSFSObject("daily_lucky");
    if (!wheel) return;
    wheel.Take("n", LotteryCount).TakeSeconds("startTime", ST).TakeSeconds("endTime", ET);
}

void ActivitySignInLotteryActivity::ParseFrom(const SFSObject& data) {
    data.Take("fg", mDrawToken).Read("po", RewardList).Take("n", LotteryCount).Take("s", StarNum).Take("m", Ultra);
    data.Take("i", RewardId);
    const std::vector<SFSObject> featured = data.GetSFSArray("re").Objects();
    if (!featured.empty()) TakeHero(featured.front());  // there is only one
}

void ActivitySignInLotteryActivity::TakeHero(const SFSObject& featured) {
    const EnumRewardType type{featured.EnsureGetInt("type")};
    const SFSObject value = featured.GetSFSObject("value");
    if (type == EnumRewardType::R_HEROBOX && value && value.ContainsKey("id"))
        HeroInfo = Cast<HeroCardInfo>(RewardItemFactory::CreateRewardItem(type, 0, value.EnsureGetUtfString("id")));
}

// ---- what he does ----

void ActivitySignInLotteryActivity::ShowView() {
    const Ref<ActivitySignInLottery> wheel = OpenAlert<ActivitySignInLottery>();
    wheel->Alert()->SetClickBGClose(true);
    mWheel = Ref<UIItem>(wheel);
}

void ActivitySignInLotteryActivity::SendGetDataCmd() {
    const auto onData = [this](const SFSObject& reply) {
        ParseFrom(reply);
        mIsWheelKnown = true;
        WheelChanged.OnNext();
    };
    Request("daily.lucky.wheel.info.get").Loading().Send({this, onData});
}

void ActivitySignInLotteryActivity::SendLotteryCmd() {
    if (mIsDrawing) return;
    mIsDrawing = true;
    Request("daily.lucky.wheel.reward.get")
        .PutUtfString("fg", mDrawToken)
        .Finally({this, [this] { mIsDrawing = false; }})
        .Send({this, &ActivitySignInLotteryActivity::OnDrawn});
}

// The rewards are shown when the wheel stops, or at once when the page with the wheel isn't open.
void ActivitySignInLotteryActivity::OnDrawn(const SFSObject& reply) {
    DoLotteryResult();  // of an earlier draw, if it wasn't taken
    ParseFrom(reply);
    mLotteryResult = reply;
    if (!mWheel.Lock()) DoLotteryResult();
}

void ActivitySignInLotteryActivity::DoLotteryResult() {
    const SFSObject result = std::exchange(mLotteryResult, nullptr);
    if (!result) return;
    for (const char* key : {"rwd", "fin_rwd"})  // the second comes with the last star
        if (const SFSArray rewards = result.GetSFSArray(key))
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::FlyAnimation);
    // The next hero may be another one, and the page shows what is new only after this request.
    if (result.ContainsKey("fin_rwd") && mWheel.Lock()) SendGetDataCmd();
}

}  // namespace SignInLottery

// ---- for others ----

int32_t SignInLottery::LotteryCount() {
    const Ref<ActivitySignInLotteryActivity> event = GetActivity<ActivitySignInLotteryActivity>();
    return event ? event->LotteryCount.Value() : 0;
}

void SignInLottery::ShowView() {
    if (const Ref<ActivitySignInLotteryActivity> event = GetActivity<ActivitySignInLotteryActivity>())
        event->ShowView();
}
