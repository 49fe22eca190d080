/*
 * Runs the page of the gift cards and the show that follows a purchase. The page listens to the
 * activity: Refresh fills the rows, and Delivered opens a small window in which the bought card
 * turns over. When that window is gone, ShowChanged picks by the card's type where to take the
 * player: to a building, an event, or the window of the hero, plane, piece or robot. By then
 * everything is booked, so these functions look the target up by its uuid and change no data
 * themselves.
 */
#include "activities/payments/giftcards/ActivityChristmasGiftCardView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardActivity.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardCell.h"
#include "airforce/core/AirforceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/OutputController.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"

namespace ChristmasGiftCard {

namespace {

// Turns over the card that he has bought. The window closes by itself; its callback is called once, however it closes.
class ActivityChristmasGiftCardCellEffect : public UIAlertBody {
public:
    // Set it before the window closes; it is run from OnDestroy.
    Callback<> EffectCallBack;

    // The card narrows to nothing in 0.4 seconds, gets its picture while it can't be seen, and
    // widens again until 0.8. The window closes 2.3 seconds after the start, which leaves the
    // front in view for about 1.5.
    void Play(const std::string& icon) {
        constexpr double secondsOfAHalfTurn = 0.4, secondsShown = 2.3;
        const auto showFront = [this, icon] {
            mCard->SetHotImageId(icon);
            Tween::Scale(mCard->GetNode(), Vector3::One, secondsOfAHalfTurn);
        };
        // A tap beside the card doesn't cut the show short.
        Alert()->SetClickBGClose(false);
        Tween::Scale(mCard->GetNode(), {0, 1, 1}, secondsOfAHalfTurn)->OnComplete({this, showFront});
        // Tied to the window's Disposables, so the timer doesn't outlast a window that closes
        // earlier.
        Timer::After(secondsShown, {this, &ActivityChristmasGiftCardCellEffect::CloseAlert}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override { node("mCard", mCard); }
    void OnDestroy() override {
        UIAlertBody::OnDestroy();
        // Posted, not called directly, so that the next window isn't opened in the middle of this
        // one's destruction. The exchange empties the member, so the callback can't run twice.
        Timer::Post(std::exchange(EffectCallBack, nullptr));
    }

    Ref<UIHotImage> mCard;
};

// ---- what the card has changed, in its own window ----

void GoToBuilding(const GiftCardDelivery& gift) {
    // A Build card leads to the very building that was raised. A resource card has no such target
    // and leads to the best building that makes its resource.
    const Ref<BuildingModel> building =
        gift.card->Type == ChristmasGiftCardEnum::Build ? City().TryGetModelWithUuid(gift.uuid) : gift.card->Building();
    // Comes before the check, so that the message about a missing building also appears over the
    // main screen.
    UIManager::BackToUIMain();
    if (!building) return ToastOf("newsolidermanual_no_building");
    // Runs after the jump, when the gift may be gone, so it keeps its own copies of the building
    // and the amount.
    const auto onArrival = [building, amount = gift.amount] {
        // A Build card has an amount of 0, so resources fly only for a resource card whose gain is
        // known.
        if (const Ptr<ResBuilding> producer = Cast<ResBuilding>(building); producer && amount > 0)
            Systems().Building()->OutputController().PlayFlyEffect(*producer, amount, 0);
    };
    ActivityBuildJumper(building->Type, EnumQuestType2::UPGRADE, onArrival, /*showHud=*/false).Goto();
}

void ShowHeroOf(const GiftCardDelivery& gift) {
    HeroSystem& heroes = *Systems().Hero();
    const Ref<HeroCardInfo> hero = heroes.HeroListManager.GetHeroByUUID(gift.uuid);
    // A hero that isn't in the list opens no window, and no message is shown.
    if (!hero) return;
    switch (gift.card->Type) {
        case ChristmasGiftCardEnum::HeroStar: return heroes.ShowHeroPromotionStarView(*hero)->DoUpgradeStarAni();
        case ChristmasGiftCardEnum::HeroRank:
            // Any gain in stages plays the whole effect.
            return heroes.ShowHeroPromotionRankView(*hero)->DoUpgradeRankAni(gift.card->Amount(), /*rankStageDiff=*/1,
                                                                             /*progress=*/0);
        // ShowChanged sends only the three hero types here, so this is HeroLevel, and the amount
        // is in levels.
        default: return heroes.ShowHeroPromotionLevelView(*hero)->DoUpgradeLevelAni(gift.card->Amount());
    }
}

// Serves planes that he picked and planes that the card names alike, since the delivery carries
// the uuid in both cases.
void ShowPlaneOf(const GiftCardDelivery& gift, EnumAirplaneUpgradeTab tab) {
    AirforceSystem& air = *Systems().Airforce();
    if (const Ref<AirplaneInfo> plane = air.AirplaneCtl().GetAirplaneInfo(gift.uuid))
        air.UIController.ShowAirplaneUpgradeView(plane, tab);
}

void ShowPieceOf(const GiftCardDelivery& gift) {
    AirforceSystem& air = *Systems().Airforce();
    if (const auto piece = air.EquipCtr.GetInfoForCurAirplaneEquipsDict(gift.uuid))
        air.UIController.OpenApEquipStrengthenView(piece);
}

// Cards with a status effect, Solider and Battle, have no window to open and end in the default,
// as unknown types do. A new type needs a case here, or nothing follows its turning card.
void ShowChanged(const GiftCardDelivery& gift) {
    using enum ChristmasGiftCardEnum;
    switch (gift.card->Type) {
        case Build:
        case Res: return GoToBuilding(gift);
        case Activity:
            return Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeAnniversaryRecharge);
        case HeroLevel:
        case HeroStar:
        case HeroRank: return ShowHeroOf(gift);
        case AirplaneLevel:
        case DesignatedAirplaneLevel: return ShowPlaneOf(gift, EnumAirplaneUpgradeTab::UpLeve);
        case AirplaneStar:
        case DesignatedAirplaneStar: return ShowPlaneOf(gift, EnumAirplaneUpgradeTab::UpStar);
        case Equip: return ShowPieceOf(gift);
        case RobotLevel: return CrazyRobot::ShowRobot(gift.uuid, CrazyRobot::AttributesTab);
        case RobotReform: return CrazyRobot::ShowRobot(gift.uuid, CrazyRobot::SkillsTab);
        case RobotWeapon: return CrazyRobot::ShowRobot(gift.uuid, CrazyRobot::WeaponTab);
        default: break;
    }
}

}  // namespace

// ---- the page ----

ActivityChristmasGiftCardView::ActivityChristmasGiftCardView()
    : mActivity(GetActivity<ActivityChristmasGiftCardActivity>()) {}

void ActivityChristmasGiftCardView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("top_part/_top_bg", mPoster)("top_part/_DiscountNode", mDiscountIcon);
    node("_m_tableNode", mCards);
}

// Subscribes before it sends the request, so that the reply finds its listener. The subscriptions
// go into Disposables and end with the page.
void ActivityChristmasGiftCardView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    mActivity->Refresh.Subscribe({this, &ActivityChristmasGiftCardView::ShowCards}).AddTo(Disposables());
    mActivity->Delivered.Subscribe({this, &ActivityChristmasGiftCardView::OnDelivered}).AddTo(Disposables());
    mActivity->SendGetInfoCommand();
}

// Shows the whole list anew at each Refresh. Until the first one, the page has no rows.
void ActivityChristmasGiftCardView::ShowCards() { ShowRows<ActivityChristmasGiftCardCell>(mCards, mActivity->Models); }

void ActivityChristmasGiftCardView::OnDelivered(const GiftCardDelivery& delivery) {
    const auto effect = OpenAlert<ActivityChristmasGiftCardCellEffect>();
    // Captures the delivery by value, because the reference is no longer valid when the card has
    // finished turning.
    effect->EffectCallBack = {this, [delivery] { ShowChanged(delivery); }};
    // Takes the picture from the card as it was sold, not from the list, which may have been
    // replaced by now.
    effect->Play(delivery.card->Icon());
}

}  // namespace ChristmasGiftCard
