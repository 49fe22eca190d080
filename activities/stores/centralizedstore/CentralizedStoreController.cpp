/*
 * Brings the stores of several systems together, finds which of them the player may see and makes
 * their pages. The table of stores drives it: a row pairs a check with a function that builds the
 * page, so a new store needs a row and perhaps a small function above it. CanShow and GetShowList
 * run the checks afresh and keep no result, so their answers can change from one call to the next.
 * Build a page only for a store whose check passes, since some builders rely on what the check has
 * found.
 */
#include "activities/stores/centralizedstore/CentralizedStoreController.h"

#include "activities/battles/sandarena/SandArenaMainView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"
#include "activities/hunts/christmasboss/ActivityChristmasPVEView.h"
#include "activities/hunts/lightdark/ActivityLightDarkView.h"
#include "activities/hunts/worldboss/ActivityWorldBossView.h"
#include "activities/stores/businessmen/BusinessmenView.h"
#include "activities/stores/centralizedstore/CentralizedStoreView.h"
#include "airforce/equipviews/shop/BlackMarketView.h"
#include "alliance/cooperation/AllianceShopView.h"
#include "battle/modes/strikeback/StrikeBackStoreView.h"
#include "city/buildings/BuildingDataProvider.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/friends/FriendController.h"
#include "player/friends/FriendMarketView.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"

namespace {

using enum EnumActivityEventType;

// Closes the alliance shop and the black market while he is on another server. The other rows
// don't ask for it.
bool IsAway() { return User().IsInAnyCrossServerState(); }

// The type is a template argument because the checks in the table are called without arguments:
// each type thus gets a function of its own.
template <EnumActivityEventType type>
bool IsOpen() {
    return IsActivityOpen(type);
}

bool HasAllianceShop() { return !IsAway() && Me().IsInAlliance(); }

bool HasBlackMarket() {
    // He may have no such building, so the pointer is tested before IsUnlock() is called on it.
    const Ptr<BuildingModel> refitCenter = City().getMaxLvBuildByType(EnumBuildingType::MODEL_TABLE);
    return refitCenter && refitCenter->IsUnlock() && !IsAway() && Unlocks().IsEntranceShown(EnumUnlockType::ZBCJ);
}

bool HasFriendShop() { return Systems().Player()->FriendCtrl.mProvider.mEnabled; }

// ---- their pages ----

template <class PAGE>
Ref<UIItem> ShowPage(UIContainer& container, Ptr<Node> parent) {
    return container.AddSubitemToNode<PAGE>(parent);
}

// The page is added before the data are requested, so that it is there when they come.
Ref<UIItem> ShowFriendShop(UIContainer& container, Ptr<Node> parent) {
    const Ref<UIItem> page = ShowPage<FriendScoreMarketComponent>(container, parent);
    Systems().Player()->FriendCtrl.GetViewData();
    return page;
}

template <EnumActivityEventType type>
Ref<UIItem> ShowEvent(UIContainer& container, Ptr<Node> parent) {
    // Uses the event without a test for null, so it has to exist. The rows that come here are
    // guarded by IsOpen for the same type.
    return Systems().Activity()->DataProvider().TryGetGameActivity(type)->ShowPage(container, parent);
}

// A page with more than a store shows only its store here.
template <EnumActivityEventType type, class PAGE>
Ref<UIItem> ShowStoreOf(UIContainer& container, Ptr<Node> parent) {
    // The event chooses the class of its page. If that isn't PAGE, the cast gives null and the
    // page stays as the event made it.
    const Ref<UIItem> page = ShowEvent<type>(container, parent);
    if (const Ptr<PAGE> view = Cast<PAGE>(page)) view->ShowViewInCentralizedShop();
    return page;
}

// GetShowList keeps the order of these rows, so moving a row moves the store in the list: the
// trader comes first whenever he is there.
constexpr CentralizedStoreInfo stores[] = {
    // "Trader"
    {"163641", "CentralizedStore_BusinessmenStore", IsOpen<kEventTypeBusinessman>,
     ShowPage<Businessmen::BusinessmenSubView>},
    // "Alliance Shop"
    {"115206", "CentralizedStore_AllianceShop", HasAllianceShop, ShowPage<AllianceShopSubView>},
    {"set_equip_store", "CentralizedStore_AirforceBlackMarket", HasBlackMarket, ShowPage<BlackMarketView>},
    // "Market"
    {"friend_system_2", "CentralizedStore_FriendShop", HasFriendShop, ShowFriendShop},
    {"sand_arena_exchange_title", "CentralizedStore_SandAreaExchange", IsOpen<kEventTypeSandArena>,
     ShowPage<SandArena::SandArenaExchangeView>},
    // "Light and Dark"
    {"lightdark3", "CentralizedStore_LightDarkShop", IsOpen<kEventTypeLightDark>,
     ShowStoreOf<kEventTypeLightDark, LightDark::ActivityLightDarkView>},
    // "Strike-Back"
    {"chapter_task_title_5", "CentralizedStore_RTSJointStore", IsOpen<kEventTypeRTS_StrikeBack>,
     ShowPage<RTSJointStoreView>},
    {"christmas_pve_name", "CentralizedStore_ChristmasPVEStore", IsOpen<kEventTypeChristmasPVE>,
     ShowStoreOf<kEventTypeChristmasPVE, ChristmasPve::ActivityChristmasPVEView>},
    // "World Boss"
    {"2000361", "CentralizedStore_WorldBossStore", IsOpen<kEventTypeWorldBoss>,
     ShowStoreOf<kEventTypeWorldBoss, WorldBosses::ActivityWorldBossView>},
    // "Super Rewards"
    {"163726", "Ativity_iconLogo_82", IsOpen<kEventTypeNewThanksgivingCharge>,
     ShowEvent<kEventTypeNewThanksgivingCharge>},
};

}  // namespace

// With the switch off no check is run. With it on, one open store is enough, and the search stops
// at the first.
bool CentralizedStoreController::CanShow() const {
    return Tuning().Switch.ClientSwitches.CentralizedStore &&
           std::ranges::any_of(stores, [](const CentralizedStoreInfo& store) { return store.CanShow(); });
}

// Doesn't look at the client switch, so ask CanShow first. The list is empty if all stores are
// closed.
std::vector<CentralizedStoreInfo> CentralizedStoreController::GetShowList() const {
    std::vector<CentralizedStoreInfo> open;
    std::ranges::copy_if(stores, std::back_inserter(open),
                         [](const CentralizedStoreInfo& store) { return store.CanShow(); });
    return open;
}

void CentralizedStoreController::ShowView() {
    UIManager::CreateActionBarView<CentralizedStoreView>(ViewLayer::ActionBarView);
}

// Can be called before the activity system exists; the answer is then false.
bool CanShowCentralizedStore() {
    const Ptr<ActivitySystem> events = Systems().Activity();
    return events && events->GetCentralizedStoreController().CanShow();
}

// Has no such test and needs the activity system, so call it once CanShowCentralizedStore() has
// said yes.
void ShowCentralizedStoreView() { Systems().Activity()->GetCentralizedStoreController().ShowView(); }
