#include "activities/payments/firstrecharge/FirstRechargeViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/firstrecharge/FirstRechargeActivity.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "city/items/ItemModel.h"
#include "config/general/GoodsTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace FirstRecharge {

namespace {

using enum EnumFirstRechargeRewardType;
constexpr double restAfterLast = 2.5;  // seconds before the window closes, so that he sees that all is claimed

void OnClickButton(FirstRechargeBase& event) {
    const Ptr<FirstRechargeModel> tier = event.CurrentModel;
    if (!tier) return;
    if (tier->Rs == NotComplete) Systems().IAP()->ShowIAPShopViewOfGoldRecharge();
    if (tier->Rs == CompleteNotReward) event.SendGetReward();
}

void ShowButton(RechargeOffer& offer, const FirstRechargeModel& tier) {
    offer.ShowButton(/*canClaim=*/tier.Rs == CompleteNotReward, /*isClaimed=*/tier.Rs == Rewarded);
}

}  // namespace

// ---- the window ----

FirstRechargeView::FirstRechargeView() : mActivity(GetActivity<FirstRechargeActivity>()) {}

void FirstRechargeView::Open() {
    UIManager::CreateActionBarView<FirstRechargeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void FirstRechargeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("first_recharge_icon"));
}

void FirstRechargeView::OnBind(Binder& node) {
    node("mLblCD", mTimeLeft)("mOffer", mOffer)("Bottom", mBottom);
    node("Bottom/mBtnTryUse", mTryButton, &FirstRechargeView::OnClickTryUse);
    node("Bottom/mBtnInfo", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("first_recharge_tip")); });
}

void FirstRechargeView::OnInitializeComponent() {
    constexpr int64_t month = 2'592'000;
    const int64_t end = mActivity->Info.EndTime;
    const bool endsSoon = end - TimeHelper::GetWorldTimestampInSec() < month;
    mTimeLeft->SetActive(endsSoon);
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
    if (endsSoon) mTimeLeft->Until(end, {this, &FirstRechargeView::OnKeyBack});
    // The icon may outlast the event by a second, and a countdown to the past calls nothing.
    if (end <= TimeHelper::GetWorldTimestampInSec())
        Timer::NextFrame({this, &FirstRechargeView::OnKeyBack}).AddTo(Disposables());
    mOffer->SetUp({mActivity, [event = mActivity.Raw()] { OnClickButton(*event); }});
    mActivity->ModelChanged.Subscribe({this, &FirstRechargeView::RefreshView}).AddTo(Disposables());
    const auto closeSoon = [this] {
        Timer::After(restAfterLast, {this, &FirstRechargeView::OnKeyBack}).AddTo(Disposables());
    };
    mActivity->AllClaimed.Subscribe({this, closeSoon}).AddTo(Disposables());
    RefreshData();
}

void FirstRechargeView::RefreshData() { mActivity->SendGetData(); }

void FirstRechargeView::RefreshView() {
    // The first tier brings a hero, the second one raises his star, and the third one brings parts of a robot.
    constexpr int32_t heroTier = 1, robotTier = 3, ironGreta = 2078;
    constexpr const char* madRaider = "10300";
    const Ptr<FirstRechargeModel> tier = mActivity->CurrentModel;
    mBottom->SetActive(tier != nullptr);
    mTryButton->SetActive(tier && tier->Id == heroTier && RTSBattleLayer::Find());
    if (!tier) return;
    if (tier->Id == robotTier) {
        mOffer->ShowRobot(madRaider);
    } else {
        const auto hero = Make<HeroCardInfo>(ironGreta, EnumHeroDataSource::Others);
        hero->SetStar(tier->Id == heroTier ? 4 : 5);
        mOffer->ShowHero(*hero);
    }
    const int32_t place = std::clamp(tier->Id, heroTier, robotTier);
    ActionProvider->SetTitle(Lang::GetString(Format("first_recharge_title_{0}", place)));
    const std::string desc = Format("first_recharge_desc_{0}", place);
    mOffer->ShowTexts(Lang::GetString(desc, tier->DisplayPrice()), Lang::GetString("first_recharge_brings"));
    ItemPresenterInfoList rewards = tier->Ra;
    if (!tier->Sid.empty()) {  // in this event, only the tier that raises a hero's star names him
        const auto star = Make<VirtualItemInfo>(Lang::GetString("first_recharge_star"),
                                                Lang::GetString("first_recharge_star_desc"), "icon_hero_up5star", 1);
        star->mColor = static_cast<int32_t>(EnumItemColor::ORANGE);
        rewards.insert(rewards.begin(), star);
    }
    mOffer->ShowRewards(rewards);
    ShowButton(*mOffer, *tier);
}

// A trial fight with the offered hero, which only the scene of the battles can start.
void FirstRechargeView::OnClickTryUse() {
    if (const Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find()) battle->BattleMapArrangement->StartFirstTryAttack();
}

// ---- the page ----

ChristmasFirstRechargeView::ChristmasFirstRechargeView() : mActivity(GetActivity<ChristmasFirstRechargeActivity>()) {}

void ChristmasFirstRechargeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mOffer", mOffer)("Poster/mSprPic", mPoster);
}

void ChristmasFirstRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    if (!mActivity->Info.DisplayPoster.empty()) mPoster->SetHotImageId(mActivity->Info.DisplayPoster);
    mOffer->SetUp({mActivity, [event = mActivity.Raw()] { OnClickButton(*event); }});
    mActivity->ModelChanged.Subscribe({this, &ChristmasFirstRechargeView::RefreshView}).AddTo(Disposables());
    const auto closeSoon = [this] {
        Timer::After(restAfterLast, [] { UIManager::BackToUIMain(); }).AddTo(Disposables());
    };
    mActivity->AllClaimed.Subscribe({this, closeSoon}).AddTo(Disposables());
    RefreshData();
}

void ChristmasFirstRechargeView::RefreshData() { mActivity->SendGetData(); }

void ChristmasFirstRechargeView::RefreshView() {
    const Ptr<FirstRechargeModel> tier = mActivity->CurrentModel;
    if (!tier) return;
    const auto hero = Make<HeroCardInfo>(TypeExtension::ToInt(tier->Sid), EnumHeroDataSource::Others);
    const std::string name = hero->Config.GetName();
    mOffer->ShowHero(*hero);
    mOffer->ShowTexts(tier->Id == 1 || tier->D.empty()
                          ? Lang::GetString("christmas_first_recharge_any", name)
                          : Lang::GetString("christmas_first_recharge_price", tier->DisplayPrice(), name),
                      Lang::GetString("first_recharge_brings"));
    mOffer->ShowRewards(tier->Ra);
    ShowButton(*mOffer, *tier);
}

}  // namespace FirstRecharge
