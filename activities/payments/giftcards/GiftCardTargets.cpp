/*
 * Decides what a gift card may be spent on and whether buying it now makes sense. ChooseTarget
 * lists the heroes, planes or equipment that can still grow and writes the chosen one into the
 * card. PreCheck later looks that target up by the card's Uuid. Both paths measure progress with
 * the GrowthOf overloads, so a target that is listed isn't refused as complete unless it has grown
 * since. A check that returns false has told him why by a toast or an alert, or has handed the
 * decision to buyAnyway; a card without an amount or of an unknown kind fails silently.
 */
#include "activities/payments/giftcards/GiftCardTargets.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardModel.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardSelectPlaneView.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/views/MultipleSelectableView.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace ChristmasGiftCard {

using enum ChristmasGiftCardEnum;
using Card = ActivityChristmasGiftCardModel;

namespace {

// ---- levels, stars and stages ----

struct Growth {
    // Fills the placeholder of the notice that CheckGrowth shows at the maximum.
    std::string Name;
    int32_t Now = 0, Max = 0;
    // A value above Max counts as complete too, so data beyond the limit never leads to a sale.
    bool IsComplete() const { return Now >= Max; }
};

// The default branch measures the level, so a new hero card of another kind needs its own case
// here.
Growth GrowthOf(ChristmasGiftCardEnum type, const HeroCardInfo& hero) {
    switch (type) {
        case HeroStar: return {hero.Name(), hero.Star(), hero.GetMaxStar()};
        case HeroRank: return {hero.Name(), hero.RankLevel(), HeroConst::MaxRankLevel};
        default: return {hero.Name(), hero.Level(), hero.Config.GetMaxLevel()};
    }
}

// Serves both the planes that he chooses and those that the card names. A kind that isn't one of
// the two star kinds is measured by level.
Growth GrowthOf(ChristmasGiftCardEnum type, const AirplaneInfo& plane) {
    const bool isStar = type == AirplaneStar || type == DesignatedAirplaneStar;
    const int32_t now = isStar ? plane.SyncInfo.Star.Value() : plane.SyncInfo.Level.Value();
    // Max isn't read from the plane but found by asking how many more steps it takes until the
    // plane reports its maximum. If level 12 reports it first with 8 more, Max is 20. If it holds
    // with 0 already, Max equals Now and the growth is complete.
    int32_t left = 0;
    // Counts up to the last level of the highest star: a card may exceed the limit of the plane's own star.
    while (isStar ? !plane.IsMaxStar(left) : !plane.IsMaxLv(left)) ++left;
    return {plane.Name(), now, now + left};
}

// Needs no card type, because equipment has a single kind of card.
Growth GrowthOf(const AirplaneEquipInfo& piece) {
    return {piece.Name(), piece.StrengthenLevel.Value(), piece.GetMaxStrengthenLevel()};
}

Growth GrowthOf(ChristmasGiftCardEnum type, const CrazyRobot::CrazyRobotModel& robot) {
    switch (type) {
        case RobotReform:
            // Reform is measured by the sizes of two lists. The casts are required, since brace
            // initialization doesn't allow narrowing from size_t to int32_t.
            return {robot.Name(), static_cast<int32_t>(robot.Rs.size()), static_cast<int32_t>(robot.Rsis.size())};
        case RobotWeapon: return {robot.Name(), robot.Wl, robot.Wlm};
        default: return {robot.Name(), robot.L, robot.Lm};
    }
}

// Whether the card can be bought at once. If it would exceed the maximum, and so give less than he pays for, he is
// asked first; at the maximum a notice refuses it. A card that doesn't say how much it gives isn't sold.
bool CheckGrowth(const Card& card, const Growth& growth, const Callback<>& buyAnyway) {
    if (card.Amount() < 1) return false;
    // Must come before the sum below: at the maximum any amount exceeds it, and he would be
    // offered a purchase that brings nothing.
    if (growth.IsComplete()) {
        // "{0} can't get any further in this."
        UIManager::CreateCustomConfirmAlert(Lang::GetString("chris_giftcard29", growth.Name));
        return false;
    }
    // Reaching the maximum exactly is fine. With a maximum of 25 and a card of 5, level 20 passes
    // at once (25), while level 22 (27) asks first and reports false, leaving the purchase to
    // buyAnyway.
    if (growth.Now + card.Amount() <= growth.Max) return true;
    UIManager::CreateCustomConfirmAlert(Lang::GetString("chris_giftcard25"), buyAnyway);  // "That is more than is..."
    return false;
}

// Takes a text key, and returns false in any case so that a check can end with it or put it behind
// `||`.
bool Refuse(const char* text) {
    ToastOf(text);
    return false;
}

// ---- each kind ----

bool CheckBuilding(Card& card, const Callback<>& buyAnyway) {
    // The card doesn't leave this choice to him; it supplies the building itself.
    const Ptr<BuildingModel> building = card.Building();
    if (!building) return Refuse("newsolidermanual_no_building");
    // The one check that changes the card, which is why PreCheck takes it as non-const. It is set
    // before the alert, so that buyAnyway finds the target in place.
    card.Uuid = building->UUID;
    if (building->OperationType == EnumServerOpType::UPGRADE) {
        // Copies the type, because this runs when the alert is answered, long after the local
        // pointer has gone.
        const auto show = [type = building->Type] {
            UIManager::BackToUIMain();
            ActivityBuildJumper(type, EnumQuestType2::UPGRADE, nullptr, /*showHud=*/true).Goto();
        };
        // "This building is being upgraded already. The card ends that work..."
        UIManager::CreateCustomConfirmAndCancelAlert(Lang::GetString("chris_giftcard22"), buyAnyway, show,
                                                     Lang::GetString("chris_giftcard23"),   // "Buy it"
                                                     Lang::GetString("chris_giftcard24"));  // "Go there"
        return false;
    }
    // Refuse is evaluated only if the building is at its highest level, so the toast appears just
    // then.
    return building->Level < building->MaxLevel || Refuse("102103");  // "This building has reached its highest level."
}

bool CheckHero(const Card& card, const Callback<>& buyAnyway) {
    const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(card.Uuid);
    // "Choose a hero first."
    return hero ? CheckGrowth(card, GrowthOf(card.Type, *hero), buyAnyway) : Refuse("chris_giftcard26");
}

bool CheckPlane(const Card& card, const Callback<>& buyAnyway) {
    // For planes the Uuid holds the ID from the configuration, as ChooseTarget stores it, not the
    // ID of a single owned object.
    const Ref<AirplaneInfo> plane = Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(card.Uuid);
    if (plane) return CheckGrowth(card, GrowthOf(card.Type, *plane), buyAnyway);
    // A missing plane has two meanings. Without a target named by the card he hasn't chosen yet,
    // and a toast is enough; a named plane is one that he doesn't own, and he is led to the shop.
    if (!card.NamesTarget()) return Refuse("chris_giftcard_choose_plane");
    UIManager::CreateCustomConfirmAlert(Lang::GetString("Plane_exchange_9"), [] {  // "This plane isn't yours yet..."
        Systems().Airforce()->UIController.OpenAirplaneShowView(EnumAirplaneShopTab::AirplaneShop);
    });
    return false;
}

bool CheckPiece(const Card& card, const Callback<>& buyAnyway) {
    const auto piece = Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict(card.Uuid);
    return piece ? CheckGrowth(card, GrowthOf(*piece), buyAnyway) : Refuse("TradingLine_ChooseEquip");
}

bool CheckRobot(const Card& card, const Callback<>& buyAnyway) {
    // A missing activity and an unknown robot end in the same refusal. Past that check `robots`
    // can't be null, since a robot can only have come from it.
    const Ptr<CrazyRobot::CrazyRobotOperation> robots = GetActivity<CrazyRobot::CrazyRobotOperation>();
    const Ref<CrazyRobot::CrazyRobotModel> robot = robots ? robots->DataProvider->GetRobot(card.Uuid) : nullptr;
    if (!robot) return Refuse("blog_activity_not_open");
    if (!robot->Ia) {
        // If he has all parts, he only has to assemble the robot.
        const auto getIt = [id = card.Uuid, hasParts = robots->DataProvider->isAllItemUnlock(robot->Nis)] {
            if (hasParts) return CrazyRobot::ShowRobot(id);
            CrazyRobot::CrazyRobotOperation::OfferPacks(id);
        };
        UIManager::CreateCustomConfirmAlert(Lang::GetString("chris_giftcard28"), getIt);  // "This robot isn't yours..."
        return false;
    }
    // Comes before CheckGrowth, so a robot below its highest level gets this toast whatever the
    // state of its weapon.
    if (card.Type == RobotWeapon && !robot->IsMaxLv()) {
        ToastOf("robot_reform8", robot->Lm);  // "The robot needs level {0} for this."
        return false;
    }
    return CheckGrowth(card, GrowthOf(card.Type, *robot), buyAnyway);
}

// ---- whom he can choose ----

ItemPresenterInfoList GrowableHeroes(ChristmasGiftCardEnum type) {
    HeroCards heroes = OwnHeroes().GetAllHero();
    // Uses the same measure as CheckHero. A hero who is merely close to his maximum stays in the
    // list, and CheckGrowth then asks about the surplus.
    std::erase_if(heroes, [type](const Ref<HeroCardInfo>& hero) { return GrowthOf(type, *hero).IsComplete(); });
    SortBy(heroes, HeroSortHelper::SortByUseOderHero0);
    return {heroes.begin(), heroes.end()};
}

ItemPresenterInfoList GrowablePieces() {
    RefList<AirplaneEquipInfo> pieces = Systems().Airforce()->EquipCtr.MapCurAirplaneEquips().Values();
    std::erase_if(pieces, [](const Ref<AirplaneEquipInfo>& piece) { return GrowthOf(*piece).IsComplete(); });
    SortBy(pieces, AirforceSpec::SortAirforceEquip);
    return {pieces.begin(), pieces.end()};
}

// Keeps the concrete type, unlike the two lists above, because planes are shown in a view of their
// own rather than in the common picker.
RefList<AirplaneInfo> GrowablePlanes(ChristmasGiftCardEnum type) {
    RefList<AirplaneInfo> planes = Systems().Airforce()->AirplaneCtl().GetAirplanes();
    std::erase_if(planes, [type](const Ref<AirplaneInfo>& plane) { return GrowthOf(type, *plane).IsComplete(); });
    return planes;
}

void ChooseOne(const ItemPresenterInfoList& things, const Callback<Ref<ItemPresenterInfo>>& onChosen) {
    // With nothing to choose from, no window opens and onChosen is never called.
    if (things.empty()) return ToastOf("chris_giftcard_for_nobody");
    MultipleSelectableView* picker =
        UIManager::CreateActionBarView<MultipleSelectableView>(ViewLayer::ActionBarView, /*isFullScreen=*/true).Raw();
    const auto confirm = [picker, onChosen](const ItemPresenterInfoList& chosen) {
        // Confirming without a choice leaves the picker open.
        if (chosen.empty()) return;
        onChosen(chosen[0]);
        picker->Close();
    };
    // The picker allows several: only the last one pressed stays chosen.
    const auto keepLast = [picker, things](const ItemPresenterInfoList& chosen) {
        // Pressing A and then B reports both; the grid is filled again with B alone selected. The
        // lambda holds its own copy of the list, since the parameter refers to a temporary of the
        // caller.
        if (chosen.size() > 1) picker->Grid().SetDatalist(things, {chosen.back()});
    };
    picker->SetTitle(Lang::GetString("chris_giftcard1"));  // "Choose"
    picker->SetConfirmBtnStyle(MultipleSelectableView::ComfirmBtnStyle::NormalStyle,
                               ButtonStyleEnum::LargeButtonNormalBlue, Lang::GetString("confirm"));
    picker->Grid().SetSelectCallBack({picker, keepLast});
    picker->Grid().SetDatalist(things);
    picker->OnSelectConfirm.AddListener({picker, confirm});
}

}  // namespace

// For kinds that need no choice this does nothing, and onChosen isn't called.
void ChooseTarget(const Ref<Card>& card, const Callback<>& onChosen) {
    // What goes into Uuid differs by kind: the UUID of a hero, the configuration ID of a plane,
    // the Uuid of a piece. It must stay the key by which the matching check looks its target up.
    const auto take = [card, onChosen](const std::string& uuid, const Ref<ItemPresenterInfo>& info) {
        card->Uuid = uuid;
        card->ItemPresenterInfo = info;
        onChosen();
    };
    switch (card->Type) {
        case HeroLevel:
        case HeroStar:
        case HeroRank:
            // The picker knows only the common base type. The cast back holds because
            // GrowableHeroes puts nothing but heroes into the list.
            return ChooseOne(GrowableHeroes(card->Type), [take](const Ref<ItemPresenterInfo>& hero) {
                take(Cast<HeroCardInfo>(hero)->UUID, hero);
            });
        case AirplaneLevel:
        case AirplaneStar:
            return ActivityChristmasGiftCardSelectPlaneView::Open(
                GrowablePlanes(card->Type),
                [take](const Ref<AirplaneInfo>& plane) { take(plane->Config.IDStr, plane); });
        case Equip:
            return ChooseOne(GrowablePieces(), [take](const Ref<ItemPresenterInfo>& piece) {
                take(Cast<AirplaneEquipInfo>(piece)->Uuid, piece);
            });
        default: break;  // the others name their target, or need none
    }
}

// `buyAnyway` reaches only the checks that can ask him; buffs are either free to buy or refused.
bool PreCheck(Card& card, const Callback<>& buyAnyway) {
    switch (card.Type) {
        case Build: return CheckBuilding(card, buyAnyway);
        case Res:
        case Activity: return true;
        case Solider:
        // The buff must have run out: with a BuffTime of 1000 the card is refused at second 999
        // and passes from 1000 on.
        case Battle: return card.BuffTime() <= TimeHelper::GetWorldTimestampInSec() || Refuse("164892");  // "Active"
        case HeroLevel:
        case HeroStar:
        case HeroRank: return CheckHero(card, buyAnyway);
        case AirplaneLevel:
        case AirplaneStar:
        case DesignatedAirplaneLevel:
        case DesignatedAirplaneStar: return CheckPlane(card, buyAnyway);
        case Equip: return CheckPiece(card, buyAnyway);
        case RobotLevel:
        case RobotReform:
        case RobotWeapon: return CheckRobot(card, buyAnyway);
        // A kind that isn't handled here can't be bought, and he gets no notice.
        default: return false;
    }
}

}  // namespace ChristmasGiftCard
