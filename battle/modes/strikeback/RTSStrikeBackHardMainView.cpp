/*
 * Shows the secret war as one of three pages and lets the player act on it. ShowPage picks the
 * page from the troop and the model: healing if nobody in the troop has health left, else the shop
 * if there is one, else the ways. Requests end in another look at the model, so the page follows
 * the model and isn't remembered here. A chosen way leads to a battle or, behind a curtain, to a
 * shop or the outcome dialog; closing the dialog comes back to ShowPage.
 */
#include "battle/modes/strikeback/RTSStrikeBackHardMainView.h"

#include "activities/battles/strikeback/RTSStrikeBackActivity.h"
#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/modes/RTSWoundedHeroCell.h"
#include "battle/modes/strikeback/BehindCurtain.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSStrikeBackMainView.h"
#include "battle/modes/strikeback/StrikeBackStoreView.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"

using SecretWar = StrikeBack::RTSStrikeBackHardActivity;

namespace {

constexpr int32_t onlyWay = 3;  // the last slot, for levels with a single way

SecretWar& War() { return *GetActivity<SecretWar>(); }
RTSHardStrikeBackContainer& Troop() { return *RTSZoneLayer::Find()->HardStrikeBackContainer; }

const char* WayTitle(int32_t slot) {
    // "The left way", "The middle way", "The right way", "The only way"
    static constexpr const char* titles[] = {"maze9", "maze10", "maze11", "maze17"};
    // With a single level the slot is ignored, because OnClickWay passes 0 for it and would get
    // the left way's title. Otherwise the clamp keeps the index between 0 and 3.
    return titles[War().Model.LevelInfo.size() == 1 ? onlyWay : std::clamp(slot, 0, onlyWay)];
}

// While a fight waits, he can't choose another way. Live servers may leave out the ways then.
bool IsOffered(int32_t slot) {
    const auto& model = War().Model;
    // The last slot and the other three exclude each other: it is offered exactly when there is
    // one way.
    if (slot == onlyWay || model.HasOneWay()) return slot == onlyWay && model.HasOneWay();
    const bool isFightWaiting = model.Pos != -1 && model.BattleMap;
    // With a fight waiting at Pos 1, slot 1 alone is offered, even with an empty LevelInfo.
    // Otherwise two levels offer slots 0 and 1; ssize keeps the comparison signed.
    return isFightWaiting ? slot == model.Pos : slot < std::ssize(model.LevelInfo);
}

const char* GroundOf(const StrikeBack::RTSStrikeBackHardModel& model) {
    if (model.HasOneWay()) return "rts_strike_hard_bg3";
    return model.Level == 1 ? "rts_strike_hard_bg1" : "rts_strike_hard_bg2";
}

const char* PictureOf(RTSStrikeBackHardLevelTypeEnum type) {
    switch (type) {
        case RTSStrikeBackHardLevelTypeEnum::Random: return "rts_strike_hard_ui_random";
        case RTSStrikeBackHardLevelTypeEnum::Battle: return "rts_strike_hard_ui_battle";
        case RTSStrikeBackHardLevelTypeEnum::Reward: return "rts_strike_hard_ui_reward";
        case RTSStrikeBackHardLevelTypeEnum::Shop: return "rts_strike_hard_ui_shop";
    }
    // Reached by a value that is none of the four enumerators.
    return "rts_strike_hard_ui_random";
}

}  // namespace

void RTSStrikeBackHardMainView::OnBind(Binder& node) {
    node("mSprBackGround", mBackground)("Content", mWaysPage)("ShopLayer", mShopPage)("Front", mHealPage);
    // The single way is the last slot on screen but entry 0 of LevelInfo, so its click is passed
    // on as 0.
    node("Content/Ways/Choose{0}", mWays, 4, [this](int32_t slot) { OnClickWay(slot == onlyWay ? 0 : slot); });
    node("Content/Top/PowerLabel", mMorale)("Content/Top/mBtnRank", [] { RTSStrikeBackRankList::Open(); });
    node("Content/HeroNode", mHeroes)("Front/MaskLabel1", mHealsLeft);
    node("Front/MaskBtn1", mPaidHealButton, [this] { Recover(/*isFree=*/false); })(
        "Front/MaskBtn2", mFreeHealButton, [this] { Recover(/*isFree=*/true); });
    node("Dialog", mOutcomePart)("Dialog/Body/DialogContentText", mOutcome);
    node("Dialog/Body/DialogConfirmBtn", &RTSStrikeBackHardMainView::CloseOutcome);
}

void RTSStrikeBackHardMainView::OnInitializeComponent() {
    // Hides all pages until the model is fresh, so no page of an earlier state shows while the
    // request runs.
    ShowOnly(nullptr);
    // At midnight the floors are back, which pause the secret war.
    if (const auto floors = GetActivity<StrikeBack::RTSStrikeBackActivity>())
        AskEachDay(*floors, [] { MessageBroker::Publish(StrikeBackRefreshView()); }).AddTo(Disposables());
    if (War().Model.IsWon()) return RefreshView();
    const auto onOpened = [this] {
        ShowPage();
        if (mWaysPage->IsActive()) ShowTipOfTheDay();
    };
    War().SendOpenView({this, onOpened});
}

void RTSStrikeBackHardMainView::ShowPage() {
    // The order counts: a troop without health gets the healing page even if a shop is open too.
    // Each of the two returns false if its page doesn't apply.
    if (!ShowRecoveryView() && !ShowShopView()) RefreshView();
}

void RTSStrikeBackHardMainView::ShowOnly(Ptr<Node> part) {
    mBackground->SetActive(part && part != mShopPage);
    for (const Ref<Node>& each : {mWaysPage, mShopPage, mHealPage}) each->SetActive(each.Raw() == part.Raw());
}

void RTSStrikeBackHardMainView::ShowTipOfTheDay() {
    constexpr const char* key = "RTSStrikeBackHardActivity_LastEnterDate";
    constexpr int32_t lastWithChoice = 24;  // the last level has only one way
    // Counts whole days, so the tip depends on the day's number and not on 24 hours having passed:
    // second 172799 is day 1, second 172800 is day 2.
    const int32_t day = static_cast<int32_t>(TimeHelper::GetWorldTimestampInSec() / TimeHelper::ONE_DAY);
    if (UserDefaultSecured::GetIntForKey(key) == day || War().Model.Level > lastWithChoice) return;
    UIManager::CreateConfirmAlert(Lang::GetString("maze12"));  // "Your troop keeps its wounds and its morale..."
    UserDefaultSecured::SetIntForKey(key, day);
    UserDefaultSecured::Flush();
}

// ---- the ways on ----

void RTSStrikeBackHardMainView::RefreshView() {
    const auto& model = War().Model;
    ShowOnly(mWaysPage);
    mBackground->SetHotImageId(GroundOf(model));
    ShowChoices();
    mMorale->SetActive(!model.IsWon());
    mMorale->SetText(Lang::GetString("maze18", Troop().TroopData.CurMoraleValue));  // "Morale: {0}"
    ShowHeroes();
}

void RTSStrikeBackHardMainView::ShowChoices() {
    const auto& levels = War().Model.LevelInfo;
    for (int32_t slot = 0; slot <= onlyWay; ++slot) {
        mWays[slot]->SetActive(IsOffered(slot));
        if (!IsOffered(slot)) continue;
        mWays[slot]->Find("Label")->Get<StyledText>()->SetText(Lang::GetString(WayTitle(slot)));
        const size_t entry = slot == onlyWay ? 0 : static_cast<size_t>(slot);
        // A waiting fight can offer a slot for which LevelInfo has no entry. It then gets its
        // title, but its icon stays as it was.
        if (entry < levels.size())
            mWays[slot]->Find("Icon")->Get<AdvancedImage>()->SetSprite(
                SpriteCollectionManager::GetSprite(PictureOf(levels[entry])));
    }
}

void RTSStrikeBackHardMainView::ShowHeroes() {
    ShowItems<RTSWoundedHeroCell>(mHeroes, War().Model.IsWon() ? std::vector<RTSWoundedTroops::HeroData>()
                                                               : Troop().TroopData.GetAllHeroTroopData());
}

// A fight that waits begins at once.
void RTSStrikeBackHardMainView::OnClickWay(int32_t slot) {
    const auto& model = War().Model;
    if (model.IsWon()) return void(UIManager::CreateConfirmAlert(Lang::GetString("challenge_attack_over")));
    // The second test is for the single way: its click arrives as 0, which may differ from Pos.
    if (model.BattleMap && (model.Pos == slot || model.LevelInfo.size() == 1))
        return Troop().StartBattle(model.BattleMap, "");
    UIManager::CreateConfirmAlert(Lang::GetString("maze14", Lang::GetString(WayTitle(slot))),  // "{0}: do you take it?"
                                  {this, [this, slot] {
                                       War().SendChooseLevel(slot, {this, &RTSStrikeBackHardMainView::OnChosen},
                                                             {this, &RTSStrikeBackHardMainView::ShowPage});
                                   }});
}

void RTSStrikeBackHardMainView::OnChosen(const SFSObject& reply) {
    if (War().Model.BattleMap) return Troop().StartBattle(War().Model.BattleMap, reply.EnsureGetUtfString("desc"));
    // Must be set before OutcomeText, which lists mFound.
    mFound = RewardItemFactory::Parse2RewardList(reply.GetData("rd").Elements());
    // The text is made now, as the callback runs later and the reply is only borrowed for this
    // call. If the way led to a shop, that takes the place of the outcome.
    BehindCurtain({this, [this, text = OutcomeText(reply)] {
                       if (!ShowShopView()) ShowOutcome(text);
                   }});
}

std::string RTSStrikeBackHardMainView::OutcomeText(const SFSObject& reply) const {
    std::string text = Lang::Find(reply.EnsureGetUtfString("desc"));
    // Live servers may send texts that our content lacks. "Somebody has left this behind: {0}", "Your troop goes..."
    if (text.empty()) text = Lang::GetString(reply.ContainsKey("rd") ? "maze_story_reward" : "maze_story_other");
    if (reply.ContainsKey("rd")) {
        std::string list;
        // Two rewards give "A x2", the language's comma, then "B x1"; the first gets no comma as
        // the list is still empty.
        for (const Ref<ItemPresenterInfo>& each : mFound)
            list += Format("{0}{1} x{2}", list.empty() ? "" : Lang::Comma(), each->Name(), each->Count.Value());
        return Format(text, list);
    }
    if (const SFSValue uuid = reply.GetData("uuid")) {
        Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid.ToUtfString());
        return Format(text, hero ? hero->Name() : "");
    }
    return text;
}

void RTSStrikeBackHardMainView::ShowOutcome(const std::string& content) {
    mOutcomePart->SetActive(true);
    mOutcome->SetText(content);
}

void RTSStrikeBackHardMainView::CloseOutcome() {
    mOutcomePart->SetActive(false);
    ShowPage();
    // The exchange empties mFound, so closing the next dialog doesn't fly the same rewards again.
    // They start after ShowPage, over the new page.
    if (!mFound.empty()) Systems().Item()->FlyRewardItemWithAni(std::exchange(mFound, {}));
}

// ---- a shop ----

bool RTSStrikeBackHardMainView::ShowShopView() {
    // Done even if there is no shop now, so that an old one doesn't stay in the node.
    RemoveSubitemsFromNode(mShopPage);
    if (!War().Model.StoreInfo) return false;
    ShowOnly(mShopPage);
    // Going on leads through ShowPage, which stays in a shop as long as the model has StoreInfo.
    AddSubitemToNode<RTSHiddenBaseStoreView>(mShopPage)->OnGoOn = {
        this, [this] { War().SendShopForward({this, &RTSStrikeBackHardMainView::ShowPage}); }};
    return true;
}

// ---- nobody is left ----

bool RTSStrikeBackHardMainView::ShowRecoveryView() {
    const auto heroes = Troop().TroopData.GetAllHeroTroopData();
    // An empty troop is excluded first, as otherwise it would count as having nobody left with
    // health. Health of 0, 0 and 5 doesn't bring up this page, 0 and 0 does.
    if (heroes.empty() || std::ranges::any_of(heroes, [](const auto& hero) { return hero.hp > 0; })) return false;
    const auto& model = War().Model;
    ShowOnly(mHealPage);
    // "You can heal it {0} more {0:time|times}."
    mHealsLeft->SetText(Lang::GetString("maze21", model.RecoveryLimit - model.RecoveryTimes));
    mPaidHealButton->SetButtonLabelString(Lang::GetString("mase22"));  // "Heal it"
    mPaidHealButton->SetSpriteName(IconSpriteName(IconType::RtsJointCoin));
    mPaidHealButton->SetNumberText(std::to_string(model.RecoverCost));
    mFreeHealButton->SetButtonLabelString(Lang::GetString("mase23", model.FreeRecover));  // "Heal it ({0} free)"
    mFreeHealButton->SetSpriteName(IconSpriteName(IconType::RtsJointCoin));
    mFreeHealButton->SetNumberText(Lang::GetString(Lang::Free));
    return true;
}

void RTSStrikeBackHardMainView::Recover(bool isFree) {
    const auto& model = War().Model;
    const auto refuse = [](const std::string& why) { UIManager::CreateConfirmAlert(why); };
    // "Your troop can't be healed any more."
    if (model.RecoveryTimes >= model.RecoveryLimit) return refuse(Lang::GetString("new_goods_201817"));
    // The limit above holds for both kinds of healing, the price only for the paid one. Exactly
    // RecoverCost points are enough: 50 of 50 pass.
    if (!isFree && model.Point < model.RecoverCost)
        return refuse(Lang::GetString(Lang::NeedMore, Lang::GetString("R_RTSJointCoin_Name")));
    War().SendRecoveryTroop(isFree, {this, &RTSStrikeBackHardMainView::ShowPage});
}
