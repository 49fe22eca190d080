/*
 * Shows the recharge tier that the event names as current, with its prize, texts, rewards and one
 * button, in a window and in a Christmas page. Each view first subscribes to its activity and then
 * asks the server for data, so that the reply finds a listener. RefreshView reads CurrentModel
 * afresh each time ModelChanged fires, and keeps no tier of its own. Presses take the same path in
 * both: the shop while the tier is unpaid, a claim once it is paid. AllClaimed closes either view
 * after a short wait.
 */
#include "activities/payments/firstrecharge/FirstRechargeViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySkins.h"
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
constexpr double secondsOpenAfterLast = 2.5;  // so that he sees that all is claimed

// The first tier brings a hero, the second one another star for that hero, and the third one parts of a robot.
constexpr int32_t heroTier = 1, robotTier = 3;

// Reads the tier at the press and not at set-up, so the one callback that each view installs
// serves all tiers in turn. Before the first reply there is no tier. A Rewarded one, which stays
// current after the last claim, matches neither test, so the press does nothing.
void OnClickButton(FirstRechargeBase& event) {
    const Ptr<FirstRechargeModel> tier = event.CurrentModel;
    if (!tier) return;
    if (tier->Rs == NotComplete) Systems().IAP()->ShowIAPShopViewOfGoldRecharge();
    if (tier->Rs == CompleteNotReward) event.SendGetReward();
}

// NotComplete passes false twice. That is the state in which OnClickButton leads to the shop.
void ShowButton(RechargeOffer& offer, const FirstRechargeModel& tier) {
    offer.ShowButton(/*canClaim=*/tier.Rs == CompleteNotReward, /*isClaimed=*/tier.Rs == Rewarded);
}

// In this event, only the tier with a hero's star names a hero. The star then comes before the tier's rewards.
ItemPresenterInfoList ShownRewards(const FirstRechargeModel& tier) {
    if (tier.Sid.empty()) return tier.Ra;
    const auto star = Make<VirtualItemInfo>(Lang::GetString("first_recharge_star"),
                                            Lang::GetString("first_recharge_star_desc"), "icon_hero_up5star", 1);
    star->mColor = static_cast<int32_t>(EnumItemColor::ORANGE);
    // Works on a copy: RefreshView may run many times for the same tier, and a star put into the
    // model's own list would be added again each time.
    ItemPresenterInfoList rewards = tier.Ra;
    rewards.insert(rewards.begin(), star);
    return rewards;
}

}  // namespace

// ---- the window ----

FirstRechargeView::FirstRechargeView() : mActivity(GetActivity<FirstRechargeActivity>()) {}

void FirstRechargeView::Open() {
    UIManager::CreateActionBarView<FirstRechargeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

// The event's general name stands as the title only until the first tier is known; RefreshView
// then sets the tier's own title.
void FirstRechargeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("first_recharge_icon"));
}

// Bottom is bound as a whole besides its two buttons, because RefreshView hides them together
// while there is no tier.
void FirstRechargeView::OnBind(Binder& node) {
    node("mLblCD", mTimeLeft)("mOffer", mOffer)("Bottom", mBottom);
    node("Bottom/mBtnTryUse", mTryButton, &FirstRechargeView::OnClickTryUse);
    node("Bottom/mBtnInfo", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("first_recharge_tip")); });
}

void FirstRechargeView::OnInitializeComponent() {
    ShowTimeLeft();
    mOffer->SetUp({mActivity, [event = mActivity.Raw()] { OnClickButton(*event); }});
    mActivity->ModelChanged.Subscribe({this, &FirstRechargeView::RefreshView}).AddTo(Disposables());
    // The timer belongs to the view's disposables, so it ends with the view. If he goes back
    // himself within the 2.5 seconds, OnKeyBack isn't called on a window that is gone.
    const auto closeSoon = [this] {
        Timer::After(secondsOpenAfterLast, {this, &FirstRechargeView::OnKeyBack}).AddTo(Disposables());
    };
    mActivity->AllClaimed.Subscribe({this, closeSoon}).AddTo(Disposables());
    RefreshData();
}

void FirstRechargeView::RefreshData() { mActivity->SendGetData(); }

// Only the event's last month is counted.
void FirstRechargeView::ShowTimeLeft() {
    constexpr int64_t month = 30 * TimeHelper::ONE_DAY;
    const int64_t end = mActivity->Info.EndTime, left = end - TimeHelper::GetWorldTimestampInSec();
    // Decided once, when the window opens. With 45 days left, or exactly 30, the label stays
    // hidden; with 29 it counts down and closes the window at the end.
    mTimeLeft->SetActive(left < month);
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
    if (left < month) mTimeLeft->Until(end, {this, &FirstRechargeView::OnKeyBack});
    // The icon may outlast the event by a second, and a countdown to the past calls nothing.
    if (left <= 0) Timer::NextFrame({this, &FirstRechargeView::OnKeyBack}).AddTo(Disposables());
}

void FirstRechargeView::RefreshView() {
    const Ptr<FirstRechargeModel> tier = mActivity->CurrentModel;
    mBottom->SetActive(tier != nullptr);
    // The trial needs the battle scene, so the button also stays hidden for the hero's tier when
    // the window is opened elsewhere.
    mTryButton->SetActive(tier && tier->Id == heroTier && RTSBattleLayer::Find());
    if (!tier) return;
    ShowPrize(tier->Id);
    // Keeps the text keys within _1 to _3, whatever id the server sends: 0 gives 1, and 7 gives 3.
    const int32_t place = std::clamp(tier->Id, heroTier, robotTier);
    ActionProvider->SetTitle(Lang::GetString(Format("first_recharge_title_{0}", place)));
    const std::string desc = Format("first_recharge_desc_{0}", place);
    mOffer->ShowTexts(Lang::GetString(desc, tier->DisplayPrice()), Lang::GetString("first_recharge_brings"));
    mOffer->ShowRewards(ShownRewards(*tier));
    ShowButton(*mOffer, *tier);
}

// Tier 1 shows the hero with four stars, tier 2 the same hero with five, which matches the star
// that ShownRewards puts before that tier's rewards. Tier 3 shows the robot and builds no hero.
void FirstRechargeView::ShowPrize(int32_t tier) {
    constexpr int32_t ironGreta = 2078, starsAtFirst = 4, starsAfterwards = 5;
    constexpr const char* madRaider = "10300";
    if (tier == robotTier) return mOffer->ShowRobot(madRaider);
    const auto hero = Make<HeroCardInfo>(ironGreta, EnumHeroDataSource::Others);
    hero->SetStar(tier == heroTier ? starsAtFirst : starsAfterwards);
    mOffer->ShowHero(*hero);
}

// A trial fight with the offered hero, which only the scene of the battles can start.
void FirstRechargeView::OnClickTryUse() {
    // Looks for the scene again, as the battle may have ended since RefreshView showed the button.
    if (const Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find()) battle->BattleMapArrangement->StartFirstTryAttack();
}

// ---- the page ----

ChristmasFirstRechargeView::ChristmasFirstRechargeView() : mActivity(GetActivity<ChristmasFirstRechargeActivity>()) {}

void ChristmasFirstRechargeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mOffer", mOffer)("Poster/mSprPic", mPoster);
}

// The time and the poster need only the activity itself and its Info, so they are set once here.
// What depends on the tier waits for RefreshView.
void ChristmasFirstRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mOffer->SetUp({mActivity, [event = mActivity.Raw()] { OnClickButton(*event); }});
    mActivity->ModelChanged.Subscribe({this, &ChristmasFirstRechargeView::RefreshView}).AddTo(Disposables());
    const auto closeSoon = [this] {
        // A page has no window of its own to close, so it leaves for the main screen. As a
        // disposable of the view, the timer can't pull him back there after he has left the page.
        Timer::After(secondsOpenAfterLast, [] { UIManager::BackToUIMain(); }).AddTo(Disposables());
    };
    mActivity->AllClaimed.Subscribe({this, closeSoon}).AddTo(Disposables());
    RefreshData();
}

void ChristmasFirstRechargeView::RefreshData() { mActivity->SendGetData(); }

void ChristmasFirstRechargeView::RefreshView() {
    const Ptr<FirstRechargeModel> tier = mActivity->CurrentModel;
    if (!tier) return;
    // Here the tier's Sid is the hero on show, sent as text, whereas in the window it only marks
    // the tier that brings a star.
    const auto hero = Make<HeroCardInfo>(TypeExtension::ToInt(tier->Sid), EnumHeroDataSource::Others);
    const std::string name = hero->Config.GetName();
    mOffer->ShowHero(*hero);
    // The price is named only from the second tier on, and only if the server sent one. Tier 2
    // with D set gets the text with price and hero; tier 1, or a tier with an empty D, gets the
    // one with the hero alone.
    mOffer->ShowTexts(tier->Id == 1 || tier->D.empty()
                          ? Lang::GetString("christmas_first_recharge_any", name)
                          : Lang::GetString("christmas_first_recharge_price", tier->DisplayPrice(), name),
                      Lang::GetString("first_recharge_brings"));
    // The list goes in unchanged. ShownRewards would add a star for every tier that names a hero.
    mOffer->ShowRewards(tier->Ra);
    ShowButton(*mOffer, *tier);
}

}  // namespace FirstRecharge
