/*
 * Shows the player's boosts on two or three tabs, with one page behind each. Whether there is a
 * battlefield tab is decided once, when the view opens. A tap on a tab first passes CheckBuffTab
 * and then reaches ShowTab, which makes the page if needed and hides the others. ShowView takes a
 * shorter way and goes to ShowTab without that check.
 */
#include "effects/status/views/BuffEntranceView.h"

#include "alliance/core/AllianceSystem.h"
#include "effects/status/StatusParts.h"
#include "effects/status/views/AllianceBuffView.h"
#include "effects/status/views/BattlefieldBuffView.h"
#include "effects/status/views/ItemStatusView.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/weather/WeatherDataProvider.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {

// The tab is left out only if the switch is on and none of its sources has anything to show:
// privilege, world buffs, king, totem or weather. One of them is enough to keep it.
bool HidesBattlefield() {
    const DataConfigModel& config = Tuning();
    const auto& kingdom = Systems().WorldMap()->ThroneController().KindomOfficerModel;
    return config.Switch.ClientSwitches.PayPressureSwitch && !config.christmas2018Privilege.IsActive() &&
           !GameEffects().HasWorldBuff() && kingdom.KingBuffs.empty() && !kingdom.KingTotemModel.Shown() &&
           !GameEffects().GetWeatherDataProvider().IsWeatherBuff();
}

// Refusing keeps the player on his present tab. Only the alliance's tab can be refused: on a
// foreign server with a tip, without an alliance by leading him to the search for one.
bool CheckBuffTab(int32_t tab) {
    if (tab != BuffEntranceView::INDEX_TABTYPE_ALLIANCE_BUFF) return true;
    if (User().CheckCrossServerState(/*showTip=*/true)) return false;
    if (Me().IsInAlliance()) return true;
    Systems().Alliance()->ShowAllianceSearchView();
    return false;
}

}  // namespace

Ref<BuffEntranceView> BuffEntranceView::Open(bool isFullScreen) {
    return UIManager::CreateActionBarView<BuffEntranceView>(ViewLayer::ActionBarView, isFullScreen);
}

void BuffEntranceView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("buff_entrance_title"));
}

void BuffEntranceView::OnBind(Binder& node) {
    node("mStyledTab", mTabs);
    node("mInfoList", mPagePlace);
}

void BuffEntranceView::OnInitializeComponent() {
    // The order gives the tabs their indexes, which have to match the INDEX_TABTYPE values. The
    // battlefield comes last, so leaving it out moves no other tab.
    std::vector<std::string> tabs{Lang::GetString(102000), Lang::GetString(105602)};  // "City", "Alliance"
    if (!HidesBattlefield()) tabs.push_back(Lang::GetString(105300));                 // "Battlefield"
    mTabs->InitTabs(tabs);
    mTabs->onTabChanged.AddListener({this, &BuffEntranceView::ShowTab});
    mTabs->PreToggleOnCheck = &CheckBuffTab;
    ShowTab(INDEX_TABTYPE_HQ_BUFF);
}

void BuffEntranceView::ShowView(int32_t index) {
    // Compared with the real number of tabs, since index 2 exists only if the battlefield's tab
    // was added.
    if (index < 0 || index >= static_cast<int32_t>(mTabs->TabCount())) return;
    // The callback is held back because ShowTab is called directly on the next line.
    mTabs->SetSelectTab(index, /*sendCallback=*/false);
    ShowTab(index);
}

Ref<UIItem> BuffEntranceView::MakePage(int32_t tab) {
    if (tab == INDEX_TABTYPE_HQ_BUFF) return AddSubitemToNode<ItemStatusView>(mPagePlace);
    if (tab == INDEX_TABTYPE_ALLIANCE_BUFF) return AddSubitemToNode<AllianceBuffView>(mPagePlace);
    return AddSubitemToNode<BattlefieldBuffView>(mPagePlace);
}

void BuffEntranceView::ShowTab(int32_t tab) {
    if (!mPages[tab]) mPages[tab] = MakePage(tab);
    for (const Ref<UIItem>& page : mPages)
        if (page) page->SetActive(page == mPages[tab]);
}
