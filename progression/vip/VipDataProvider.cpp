/*
 * Turns the server's VIP data into the level, the boxes, the effects and the red dots that the
 * rest of the game observes. Messages, purchases and rewards end in UpdateData or in a box, and
 * the reactive properties carry the change on. A box's dot feeds VipBoxRedPoint, which together
 * with the dot for point items feeds VipRedPoint. OnLoaded sets up what lasts as long as this
 * object, while SubscribeOtherSystemsInitialized renews whatever depends on other systems. The
 * effects are stored by level, and whether VIP is active is decided only when one is asked for.
 */
#include "progression/vip/VipDataProvider.h"

#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardController.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipSpec.h"
#include "progression/vip/VipSystem.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

void VipDataProvider::OnLoaded() {
    const auto combine = [this] { VipRedPoint.SetValue(VipBoxRedPoint.Value() || IsVipPointItemExist.Value()); };
    for (ReactiveProperty<bool>* dot : {&VipBoxRedPoint, &IsVipPointItemExist})
        dot->Subscribe({this, combine}).AddTo(Disposables());
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::VIPEffect, {this}).AddTo(Disposables());
    if (Ptr<IAPSystem> shop = mParentSystem.Manager().IAP())
        shop->PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
    const auto tick = [this] {
        // Computed from the end time at each tick rather than counted down, so a late tick or a
        // corrected world clock leaves no lasting error.
        const int64_t left = VipEndTimestamp - TimeHelper::GetWorldTimestampInSec();
        VipLeftTimeSeconds.SetValue(std::max<int64_t>(left, -1));
    };
    Timer::Every(1, {this, tick}).AddTo(Disposables());
}

// ---- levels ----

bool VipDataProvider::SVipSwitch() const {
    const Ptr<PlayerSystem> player = Systems().Player();
    return player && player->DataConfig.Switch.ItemSwitch.SuperVip;
}

int32_t VipDataProvider::SVipBeginLevel() const { return VipConfigPack::IsNew() ? 1 : 22; }
int32_t VipDataProvider::SVipLookLevel() const { return VipConfigPack::IsNew() ? 1 : 20; }

// Without the super levels, 25 becomes 21 in the old table. The new table must be exempt: its
// super levels begin at 1, so the limit would be 0.
int32_t VipDataProvider::ReachableLevel(int32_t level) const {
    return SVipSwitch() || VipConfigPack::IsNew() ? level : std::min(level, SVipBeginLevel() - 1);
}

bool VipDataProvider::IsVipActive() const { return TimeHelper::GetWorldTimestampInSec() < VipEndTimestamp; }

namespace {

// Ids run on from FirstId, which belongs to level 1. The result may be null, and callers check it.
Ptr<const VipConfigPackLine> RowOf(int32_t level) {
    return VipConfigPack::GetDataById(VipConfigPack::FirstId + level - 1);
}

}  // namespace

int32_t VipDataProvider::GetCurBuildingSpeedUpFreeTimeSeconds() const {
    const auto row = RowOf(VipLevel.Value());
    return row ? row->Speedup * TimeHelper::ONE_MINUTE : 0;
}

int32_t VipDataProvider::GetCurTechSpeedUpFreeTimeSeconds() const {
    const auto row = RowOf(VipLevel.Value());
    return row ? row->Tech_Speedup * TimeHelper::ONE_MINUTE : 0;
}

// ---- from the server ----

void VipDataProvider::UpdateData(const SFSObject& data, bool isInit) {
    const SFSObject vip = data.GetSFSObject("vip");
    // A message without "vip" changes nothing, so any reply can be passed in.
    if (!vip) return;
    vip.Take("score", VipPoints).Take("nextDayScore", NextDayLoginVipReward);
    vip.Take("loginDays", ContinuousLoginDays).Take("freeMoveCityCount", FreeMoveCityCount);
    // The server sends milliseconds, while all comparisons here are in seconds.
    if (const SFSValue end = vip.GetData("vipEndTime")) VipEndTimestamp = end.ToLong() / 1000;
    data.Take("pre_level", mKnownLevel);  // beside "vip", not in it

    // Has to come before ReadEffects, which picks its row by VipLevel.
    VipLevel.SetValue(ReachableLevel(VipSpec::GetVipLevel(VipPoints.Value())));
    ReadBoxes(vip);
    VipLeftTimeSeconds.SetValue(std::max<int64_t>(VipEndTimestamp - TimeHelper::GetWorldTimestampInSec(), 0));
    ReadEffects();

    // Where the message names the earlier level, that one is compared, otherwise the level of the
    // last update. With "pre_level" 3 and points for level 5, OnVipLevelUp gets 3 and 5. A
    // previous level of 0 means that none was known, and nothing is announced.
    const int32_t previousLevel = std::exchange(mKnownLevel, VipLevel.Value());
    if (previousLevel <= 0 || previousLevel == VipLevel.Value()) return;
    if (isInit)
        mLevelBeforeLogin = previousLevel;  // he sees it once he is at home
    else
        mParentSystem.OnVipLevelUp(previousLevel, VipLevel.Value());
}

// The super ones follow the others. None is ever taken away.
void VipDataProvider::ReadBoxes(const SFSObject& vip) {
    // One index runs through both lists, and a box's place alone decides its level. After 21
    // ordinary boxes, the first super one gets index 21, which is level 22. Existing boxes are
    // filled again instead of replaced, so those who observe them stay subscribed.
    size_t index = 0;
    for (const char* key : {"vip_exchange", "super_vip_exchange"})
        for (const SFSObject& box : vip.GetSFSArray(key).Objects()) {
            if (index == mBoxes.size()) AddBox();
            mBoxes[index]->ParseFrom(box);
            ++index;
        }
}

void VipDataProvider::AddBox() {
    // The index is the size before the box is added; creating it after push_back would shift its
    // level by one.
    const Ref<VipBoxInfo> box = Make<VipBoxInfo>(static_cast<int32_t>(mBoxes.size()));
    mBoxes.push_back(box);
    const Callback<bool> onRedDot(this, &VipDataProvider::UpdateBoxRedPoint);
    box->RedPointActive.ObserveChange().Subscribe(onRedDot).AddTo(Disposables());
}

void VipDataProvider::CmdGetSVipReward(int32_t level) {
    const auto onReply = [this](const SFSObject& reply) {
        // The rewards are booked without an alert of their own, since the list is shown below.
        const ItemPresenterInfoList rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            reply.GetSFSArray("rwd"), EnumRewardAlertType::None);
        if (!rewards.empty()) UIManager::CreateGetRewardListAlert(rewards);
        UpdateData(reply, /*isInit=*/false);
    };
    Command("super.vip.reward").PutInt("level", level).Waiting().Send({this, onReply});
}

bool VipDataProvider::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject&) {
    const auto box = std::ranges::find(mBoxes, item->Id, [](const auto& each) { return each->ExchangeId; });
    // SetIsBought recomputes the box's dot, and the subscriptions from AddBox and OnLoaded pass it
    // on to VipBoxRedPoint and VipRedPoint.
    if (box != mBoxes.end()) (*box)->SetIsBought(true);
    return true;
}

// ---- what the level grants ----

void VipDataProvider::ReadEffects() {
    // Cleared before the row is looked up, so that a level without a row doesn't keep the effects
    // of the last one.
    mEffectValues.Clear();
    const auto row = RowOf(VipLevel.Value());
    if (!row) return;
    // The first lightning strike isn't granted, as in VipSpec's list.
    for (const auto& [effect, value] : ParsePairs(row->Effect))
        if (GameEffect{effect} != GameEffect::VIP_LIGHTING_STRIKE_0) mEffectValues.Set(GameEffect{effect}, value);
}

// Checks each time whether VIP is active, as the server doesn't report its end.
EffectValue VipDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    return EffectValue(static_cast<double>(IsVipActive() ? mEffectValues.Get(effect) : 0));
}

// ---- red dots ----

void VipDataProvider::SubscribeOtherSystemsInitialized() {
    mWatching.Clear();  // after a short loss of the line, all systems are initialized again
    // Counts that change together are added up once.
    const auto recount = [this] { mRecount = Timer::EndOfFrame({this, &VipDataProvider::CountPointItems}); };
    const ItemList items =
        Bag().GetBagItemsByGroupWithIgnoreCount(EnumResItemType::ResItem_VipUpgradePoint, BaseLevel());
    for (const Ref<ItemInfo>& item : items) item->Count.Subscribe({this, recount}).AddTo(mWatching);

    // The level is one of the conditions of a box's dot, so a change concerns every box, not just
    // that of the new level.
    const auto onLevel = [this](int32_t level) {
        for (const Ref<VipBoxInfo>& box : mBoxes) box->ResetRedPointActive();
        AnalyticsHelper::Instance().TriggerEventVip(level);
    };
    VipLevel.Subscribe({this, onLevel}).AddTo(mWatching);
    QueueUpgradeView();
}

void VipDataProvider::CountPointItems() {
    const ItemList items = Bag().GetBagItemsByGroup(EnumResItemType::ResItem_VipUpgradePoint, BaseLevel());
    int64_t count = 0;
    for (const Ref<ItemInfo>& item : items) count += item->Count.Value();
    IsVipPointItemExist.SetValue(count > 0);
}

// Looks at all boxes again, because one dot going out says nothing about the others.
void VipDataProvider::UpdateBoxRedPoint() {
    VipBoxRedPoint.SetValue(std::ranges::any_of(mBoxes, [](const auto& box) { return box->RedPointActive.Value(); }));
}

void VipDataProvider::QueueUpgradeView() {
    // Asked for and shown at different times, so both read the current level. If he had 4 before
    // the login and has 6 now, show reports 4 to 6 and sets mLevelBeforeLogin to 0. From then on
    // isRaised is false, and the window doesn't return at the next visit home.
    const auto isRaised = [this] {
        return SVipSwitch() && mLevelBeforeLogin >= 1 && mLevelBeforeLogin < VipLevel.Value();
    };
    const auto show = [this] { mParentSystem.OnVipLevelUp(std::exchange(mLevelBeforeLogin, 0), VipLevel.Value()); };
    UIManager::AutoPopManager().AddPop(
        {EnumPopType::VipUpgrade, AfterPerLogin | OnEnterHome | OnEnterBigMap, {this, show}, {this, isRaised}});
}

// Only for use while the VIP system exists: a reference can't express that there is none.
VipDataProvider& VipData() { return Systems().Vip()->DataProvider; }
