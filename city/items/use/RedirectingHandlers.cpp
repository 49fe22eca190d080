// Items that only open the place where they are spent, or what they have unlocked.
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZone.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/troops/TroopsSystem.h"
#include "config/general/PlayerTables.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/profile/ChangePlayerName.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/WorldMapSummonsMonsterController.h"

namespace {

using Event = EnumActivityEventType;
using UsedItem = const Ref<ItemInfo>&;

void BackToMain() { UIManager::BackToUIMain(); }
// The caller says whether the event is open, because GoToThanksgiving decides that by its own
// clock. The test comes before BackToMain, so a refusal leaves the player where he was.
void GoToEvent(Event event, bool isOpen, const char* otherwise) {
    if (!isOpen) return ToastOf(otherwise);
    BackToMain();
    Systems().Activity()->ShowActivityView(event);
}

void GoToEvent(Event event, const char* otherwise) { GoToEvent(event, IsActivityOpen(event), otherwise); }

void GoToEquipmentSales(EnumEquipmentSalesTab tab) {
    Systems().Airforce()->UIController.ShowAirforceEquipmentSalesView(tab);
}

// Many items share this one handler type, so the id decides where each leads.
void SpendSpecialCurrency(UsedItem item) {
    // May be null, so each case that opens a hero view tests it first.
    Ptr<HeroSystem> heroes = Systems().Hero();
    switch (item->Id) {
        case ItemIds::ExchangeStone: return GoToEquipmentSales(EnumEquipmentSalesTab::enBlackMarket);
        case ItemIds::SupplyTicket:
        case ItemIds::SupplyTicket2:
        case ItemIds::SupplyTicket3: return GoToEquipmentSales(EnumEquipmentSalesTab::enEquipmentSales);
        case ItemIds::RenameCard:
            // The only case that asks before it goes on.
            UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, Lang::GetString(item->Config->Name)),
                                          &ChangePlayerName::Open);
            return;
        case ItemIds::RecruitingOrder:
        case ItemIds::EliteRecruitingOrder:
        case ItemIds::GreatOrderOfHonour:
        case ItemIds::OrderOfHonour:
        case ItemIds::ConfidentialOrder:
        case ItemIds::LinkRecruitingOrder:
            if (heroes) heroes->ShowHeroRecruitView();
            return;
        case ItemIds::SignalBeacon: return RTSZone::UseRefreshGoods();
        case ItemIds::Horn:
            BackToMain();
            Systems().Chat()->ShowChatView(Chat::EnumChatTab::World);
            return;
        case ItemIds::TransferRequest:
        case ItemIds::TransferRequest2:
            BackToMain();
            if (heroes) heroes->ShowHeroReplaceView();
            return;
        // He uses it in its event: while that runs, there is nothing to say. Live servers may have this item and
        // the event, ours has neither.
        case ItemIds::BraveMission:
            if (!IsActivityOpen(Event::kEventTypeRTS_CHALLENGE))
                UIManager::CreateCustomConfirmAlert(Lang::GetString("brave_mission_attack_tooluse"));
            return;
        case ItemIds::PresentCard: return GoToEvent(Event::kEventTypeThanksgivingCharge, "blog_activity_not_open");
        case ItemIds::HeroSwitchCoin: return GoToEvent(Event::kEventTypeHeroSwitch, "tool_cannot_use_tips");
        case ItemIds::TrainingPlan: return GoToEvent(Event::kEventTypeHeroSpecialTrain, "blog_activity_not_open");
        // Live servers may have this coin. Its event has no page in this client.
        case ItemIds::ChristmasShopCoin: return GoToEvent(Event::kEventTypeChristmasShop, "tool_cannot_use_tips");
        // An item of this type whose id has no case ends here, so a new one needs a case above.
        default: return ToastOf("item_use_error");
    }
}

void GoToSpecialTrain(UsedItem) { Systems().Troops()->ShowSpecialTrainView(); }

void GoToThanksgiving(UsedItem) {
    constexpr Event event = Event::kEventTypeNewThanksgivingCharge;
    // Looks one second ahead, which shifts both ends of the event. If it runs from 1000 to 2000,
    // it counts as open at 999, since 1000 <= 1000, and as closed at 1999, since 2000 is no longer
    // less than 2000.
    const int64_t soon = TimeHelper::GetWorldTimestampInSec() + 1;
    // If the event isn't known at all, nothing happens, not even a toast.
    if (Ptr<ActivityInfo> info = GetActivityInfoByType(event))
        GoToEvent(event, info->StartTime <= soon && soon < info->EndTime, "blog_activity_not_open");
}

void GoToFreeCard(UsedItem item) {
    Ptr<ActivitySystem> events = Systems().Activity();
    // Para1 is compared as text, and the two conditions exclude each other, so at most one card's
    // page opens. Any value but "5", "6" or none opens neither.
    if (item->Para1 == "5") events->ShowActivityView(Event::kEventTypeMonthCard);
    if (item->Para1 == "6" || item->Para1.empty()) events->ShowActivityView(Event::kEventTypeWeekCard);
}

void MoveCity(UsedItem item) {
    // Both relocators share one handler type and are told apart by id. The controller carries out
    // the move; no "item.use" is sent from this handler.
    WorldMapMoveCityController& moves = Systems().WorldMap()->MoveCityController();
    if (item->Id == ItemIds::RandomRelocator) moves.MoveCitybyUseRandomMoveCityItem();
    if (item->Id == ItemIds::AllianceRelocator) moves.MoveCityByUseAllianceInviteItem();
    UIManager::ShowWaitInterface(1);
}

void GoToLockedTile(UsedItem) {
    BackToMain();
    OpenUnBuyTileJumper().Goto();
}

// Live servers may have coupons, ours has none.
void SpendCoupon(UsedItem item) {
    // A coupon whose time ends in this very second counts as expired. If it is still good but the
    // shop is null, nothing happens.
    if (item->VanishTime() <= TimeHelper::GetWorldTimestampInSec())
        ToastOf(2000299);  // "This has expired."
    else if (Ptr<IAPSystem> shop = Systems().IAP())
        shop->ShowIAPShopViewOfRecommendGift();
}

void SummonMonster(UsedItem item) {
    BackToMain();
    // The item goes along with the number from its Para1, so that the placeholder knows what it is
    // placed for.
    Systems().WorldMap()->SummonsMonsterController().ShowPlaceHolder(NumberOrZero(item->Para1), item);
}

void SummonWishMonster(UsedItem item) {
    if (!Me().IsInAlliance()) return ToastOf("E100057");  // "Join an alliance first."
    // An unknown event ends this silently; one that is known but not open gets the toast of the
    // next line.
    if (!GetActivityInfoByType(Event::kEventNewYearWish)) return;
    if (!IsActivityOpen(Event::kEventNewYearWish)) return ToastOf("blog_activity_not_open");
    // "The wishes are over." The event goes on for the mines.
    if (GetActivity<NewYearWish::NewYearWishActivity>()->IsDemandTime()) return ToastOf("new_year_wish22");
    // Keeps only the id, since the lambda may run later, after he has confirmed. Both ways below
    // share it.
    const auto placeWish = [id = item->Id] {
        BackToMain();
        // For its picture on the map: the event learns it only when its page opens.
        GetActivity<NewYearWish::NewYearWishActivity>()->ViewModel.MonsterToolId = id;
        // Must follow the setting of MonsterToolId, from which the picture on the map is taken.
        NewYearWish::ShowPlaceHolder();
    };
    // Having no attacks left doesn't forbid the wish: he is warned, and may place it all the same.
    if (NewYearWish::HasAttackTime())
        placeWish();
    else
        // "You have no attacks on the..."
        UIManager::CreateConfirmAlert(Lang::GetString("new_year_wish24"), placeWish);
}

// How a redirect answers calls that so far are made only for other items: for these, the bag just calls OnReadyUseItem
// without a count.
enum RedirectFlag {
    // The flags are bits and can be combined: NotBought | AlsoWithoutAsking is 1 + 4 = 5. A
    // further one would have to be 8.
    NotBought = 1,          // BuyAndUse does nothing
    OnlyWithoutCount = 2,   // OnReadyUseItem with a count does nothing
    AlsoWithoutAsking = 4,  // DoUseItem leads there, too
};

// One row describes one kind of item. A plain function pointer is enough, as the functions keep no
// state. With no flags, the item can be bought, opens its place with or without a count, and does
// nothing in DoUseItem.
struct Redirect {
    HandlerType type;
    void (*go)(UsedItem item);
    int flags = 0;
};
// Has to stay at namespace scope: each handler keeps a reference to its row for as long as it
// lives. A new redirect needs only a row here.
constexpr Redirect redirects[] = {
    {HandlerType::UseSpecialCurrency, SpendSpecialCurrency, NotBought},
    {HandlerType::SpecialTrain, GoToSpecialTrain, NotBought | AlsoWithoutAsking},
    {HandlerType::NewThanksGivingActivity, GoToThanksgiving, OnlyWithoutCount},
    {HandlerType::UseFreeCard, GoToFreeCard},
    {HandlerType::MoveCity, MoveCity, NotBought},
    {HandlerType::OpenTile, GoToLockedTile},
    {HandlerType::Coupon, SpendCoupon},
    {HandlerType::SummonsVoucher, SummonMonster},
    {HandlerType::NewYearWishMonster, SummonWishMonster},
};

// Turns a row of the table into a handler. The jump itself never passes CanUsing, so level, stock
// and version don't hold it back; what the place requires is tested by the function in the row.
class RedirectingHandler : public ItemUseBaseHandler {
public:
    RedirectingHandler(ItemSystem& system, const Redirect& redirect)
        : ItemUseBaseHandler(system), mRedirect(redirect) {}

    // Overridden because the base would forward to OnReadyUseItem, where OnlyWithoutCount would
    // stop the jump in just the case that it is meant to allow.
    void OnReadyUseOne(const ItemUse& use) override { mRedirect.go(use.Item); }
    void OnReadyUseItem(const ItemUse& use) override {
        if (!(mRedirect.flags & OnlyWithoutCount)) mRedirect.go(use.Item);
    }
    void OnConfrimUsing(const ItemUse& use) override {
        // DoUseItem arrives here. Without the flag it has no effect, so a jump isn't made where no
        // question was asked.
        if (mRedirect.flags & AlsoWithoutAsking) mRedirect.go(use.Item);
    }
    void BuyAndUse(const ItemUse& use, Callback<bool> onResponse) override {
        // A permitted purchase takes the usual way through the base, including its check and its
        // reply. With NotBought, onResponse isn't called.
        if (!(mRedirect.flags & NotBought)) ItemUseBaseHandler::BuyAndUse(use, std::move(onResponse));
    }

private:
    // Refers to the table and isn't a copy, so the row must outlive the handler.
    const Redirect& mRedirect;
};

// Asked about and sent like a default item. Only after the answer does it show what was unlocked,
// so a refusal opens nothing.
struct PersonalDecoItemUseHandler : DefaultItemUseHandler {
    using DefaultItemUseHandler::DefaultItemUseHandler;
    void OnAfterUseItem(ItemInfo& item) override {
        // For these items, Type2 is the id of a row in IndividuationConfig, and that row's Type
        // picks what the view shows. If there is no such row, the view gets -1.
        const auto row = IndividuationConfig::GetDataById(item.Config->Type2);
        Systems().Player()->ShowIndividuationView(row ? static_cast<int32_t>(row->Type) : -1);
    }
};

// Differs from the default only after the answer: it leaves the bag for the main screen, opens the
// player's info, and then the lord's view.
struct ItemUseLordIndividuationHandler : DefaultItemUseHandler {
    using DefaultItemUseHandler::DefaultItemUseHandler;
    void OnAfterUseItem(ItemInfo& item) override {
        BackToMain();
        Systems().Player()->ShowPlayerInfoView("", "");
        Systems().Player()->ShowLordIndividuationView();
    }
};

}  // namespace

void RegisterRedirectingHandlers(ItemUseHandlerAgent& agent, ItemSystem& system) {
    // The loop variable must be a reference. A copy would end with each round, and the handler
    // would be left with a reference to nothing.
    for (const Redirect& row : redirects) agent.RegisterItemUseHandler(row.type, Make<RedirectingHandler>(system, row));
    // These two aren't rows of the table, because they act after the server's answer and not in
    // place of the use.
    agent.RegisterItemUseHandler(HandlerType::PersonalDeco, Make<PersonalDecoItemUseHandler>(system));
    agent.RegisterItemUseHandler(HandlerType::LordIndividuation, Make<ItemUseLordIndividuationHandler>(system));
}
