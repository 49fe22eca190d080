#include "activities/heroes/herotraining/HeroSpecialTrain.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroexchange/HeroExchange.h"
#include "activities/heroes/herotraining/ActivityHeroSpecialTrainView.h"
#include "city/items/views/ItemViewParts.h"
#include "config/general/EventTables.h"
#include "heroes/core/HeroCardInfo.h"

namespace HeroTraining {

ACTIVITY_MAKER(HeroSpecialTrainActivity)

void ActivityHeroSpecialTrainCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.TakeFlag("sopen", StarUpOpen).TakeFlag("qopen", QualityUpOpen).TakeFlag("lopen", LevelUpOpen);
}

bool HeroSpecialTrainActivity::HasTab(bool ActivityHeroSpecialTrainCom::* tab) {
    const Ptr<HeroSpecialTrainActivity> hub = GetActivity<HeroSpecialTrainActivity>();
    return hub && hub->Info.*tab && hub->State() != EnumActivityState::End;
}

bool HeroSpecialTrainActivity::HasTabForGood(bool ActivityHeroSpecialTrainCom::* tab) {
    return HasTab(tab) && !GetActivity<HeroSpecialTrainActivity>()->IsOnSchedule();
}

// ---- its life ----

// The events in its tabs read the same data, but without the "id", which is that of this event.
void HeroSpecialTrainActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    SFSObject shared = data;
    shared.RemoveElement("id");
    const auto link = [&](auto& linked, auto activity) {
        if (linked || !activity) return;
        linked = activity;
        linked->Info.ParseFrom(shared);
        shared.Take("bulb", linked->BoolNotify());
        linked->OnParseActivityInfoData(shared);
    };
    if (Info.QualityUpOpen)
        link(mHeroUpgradeQualityActivity, GetActivity<HeroExchange::ActivityHeroUpgradeQualityActivity>());
    if (Info.StarUpOpen) link(mHeroEvolveActivity, GetActivity<ActivityHeroEvolveActivity>());
}

// A dot that is lit doesn't say for which of the tabs, but one that is out also says so for "Hero Rebirth".
void HeroSpecialTrainActivity::OnRenewInfoData(const SFSObject& element, const SFSObject& data) {
    if (mHeroEvolveActivity) mHeroEvolveActivity->OnRenewInfoData(element, data);
    mCanLevelUp = Info.LevelUpOpen && BoolNotify().Value();  // now: a star may change the dot before the login's end
    if (BoolNotify().Value() || !mHeroUpgradeQualityActivity) return;
    mHeroUpgradeQualityActivity->BoolNotify().SetValue(false);
    BoolNotify().SetValue(false);  // a star may just have lit it again, which would count as a level's
}

void HeroSpecialTrainActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    mCanLevelUp = Info.LevelUpOpen && BoolNotify().Value();  // until the page has asked
    const auto follow = [this](ActivityInfo& info) {
        info.Bulb.Subscribe({this, [this](bool) { RefreshRedPoint(); }}).AddTo(mSinceLogin);
    };
    if (mHeroUpgradeQualityActivity) follow(mHeroUpgradeQualityActivity->Info);
    if (mHeroEvolveActivity) follow(mHeroEvolveActivity->Info);
}

void HeroSpecialTrainActivity::RefreshRedPoint() {
    BoolNotify().SetValue(mCanLevelUp ||
                          (mHeroUpgradeQualityActivity && mHeroUpgradeQualityActivity->BoolNotify().Value()) ||
                          (mHeroEvolveActivity && mHeroEvolveActivity->BoolNotify().Value()));
}

EnumActivityState HeroSpecialTrainActivity::GetCustomizedState() {
    return IsOnSchedule() ? GameActivity::GetCustomizedState() : EnumActivityState::Open;
}

// Without a schedule it is there for everybody, however low his main building, once the login has told of it.
bool HeroSpecialTrainActivity::CanShow() {
    return Info.IsParsedWithInit && !Info.IsOffline && (!IsOnSchedule() || GameActivity::CanShow());
}

// "Here your heroes gain stars, are reborn in a better quality or..."
std::string HeroSpecialTrainActivity::GetTipStr() { return Lang::GetString("hero_special_training_1"); }

Ref<UIItem> HeroSpecialTrainActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    // The login's dot doesn't say which of the tabs it is for. The page doesn't wait for that: each tab asks for what
    // it shows, and stays if another one's data are refused.
    if (Info.LevelUpOpen) SendGetHeroSpecialTrainLevelInfoCommand(/*isPageWaiting=*/false);
    if (mHeroUpgradeQualityActivity) mHeroUpgradeQualityActivity->SendGetInfoCmd(/*isPageWaiting=*/false);
    return container.AddSubitemToNode<ActivityHeroSpecialTrainView>(parent);
}

// ---- the level ----

void HeroSpecialTrainActivity::RefreshModel(const SFSObject& data) {
    LevelUpInfo.ParseFrom(data);
    const ItemPrice price{.ItemId = LevelUpInfo.ItemId, .Count = LevelUpInfo.Cost};
    mCanLevelUp = !LevelUpInfo.IsUsedUp() && price.IsHeld();
    RefreshRedPoint();
    Changed.OnNext();
}

void HeroSpecialTrainActivity::SendGetHeroSpecialTrainLevelInfoCommand(bool isPageWaiting) {
    Command request = Request("get.hero.special.train.level.info");
    if (isPageWaiting) request.Loading();
    request.Send({this, &HeroSpecialTrainActivity::RefreshModel});
}

void HeroSpecialTrainActivity::SendHeroSpecialTrainLevelUpCommand(const std::string& uuid) {
    const auto onRaised = [this](const SFSObject& reply) {
        if (const SFSObject item = reply.GetSFSObject("item"))
            Bag().UpdateItemCount(item.EnsureGetUtfStringAsInt("item_id", 0), item.EnsureGetInt("item_count"));
        RefreshModel(reply);
        TakeRaised(reply);
    };
    Request("hero.special.train.level.up").PutUtfString("uuid", uuid).Waiting().Send({this, onRaised});
}

}  // namespace HeroTraining
