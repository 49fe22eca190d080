/*
 * Opens the windows that belong to the player, so that callers need to know just PlayerSystem and
 * not the views. For a player's page, a client switch chooses between the newer and the older
 * form, except where the older one is asked for by name. The picture windows are left to PicCtrl;
 * the others are opened directly.
 */
#include "city/troops/weapons/TroopsWeaponView.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/views/IndividuationView.h"
#include "player/decorations/views/LordIndividuationView.h"
#include "player/heads/PlayerPicCtrl.h"
#include "player/profession/talents/LordTalentMainView.h"
#include "player/profile/LordInfoView.h"
#include "player/profile/RoleInfoView.h"
#include "ui/core/UIManager.h"
#include "ui/main/entries/PowerNode.h"

namespace {

// Who is either a uid or a location on the map, and is handed to the page unchanged.
template <class Page, class Who>
void OpenPlayerPage(const std::string& title, const Who& who) {
    UIManager::CreateActionBarView<Page>(ViewLayer::ActionBarView, /*isFullScreen=*/true)->SetData(title, who);
}

// Both branches are compiled for both kinds of Who, so SetData() of either page has to accept a
// uid and a location, whichever page the switch selects.
template <class Who>
void OpenPageInUse(const std::string& title, const Who& who) {
    if (Tuning().Switch.ClientSwitches.TowerDefence_UseNewPlayerInfoPanel)
        OpenPlayerPage<LordInfoView_V2>(title, who);
    else
        OpenPlayerPage<RoleInfoView>(title, who);
}

}  // namespace

// Asking by uid is refused in single PVP; the form for a location has no such check.
void PlayerSystem::ShowPlayerInfoView(const std::string& title, const std::string& playerUid) {
    if (!IsRefusedInSinglePVP()) OpenPageInUse(title, playerUid);
}

void PlayerSystem::ShowPlayerInfoView(const std::string& title, int64_t locationId) {
    OpenPageInUse(title, locationId);
}

// The older page tells more: the newer one has a button that leads to it.
void PlayerSystem::ShowRoleInfoView(const std::string& title, const std::string& playerUid) {
    OpenPlayerPage<RoleInfoView>(title, playerUid);
}

void PlayerSystem::ShowIndividuationView(int32_t showCategory) {
    // Apart from -1 the number is cast unchecked, so pass a value of EnumPersonalCategory.
    IndividuationView::Open(showCategory == -1 ? EnumPersonalCategory::HQSkin : EnumPersonalCategory(showCategory));
}

void PlayerSystem::ShowUploadView(Ptr<PlayerModel> player) { PicCtrl.ShowUploadView(player); }
void PlayerSystem::UpdateUploadView() { PicCtrl.UpdateUploadView(); }
void PlayerSystem::ShowDoUploadView() { PicCtrl.ShowDoUploadView(); }
void PlayerSystem::CloseUploadView() { PicCtrl.CloseUploadView(); }
void PlayerSystem::ShowPlayerPowerView() { FightingInfoNewView::Open(); }
void PlayerSystem::ShowLordIndividuationView() { LordIndividuationView::Open(); }
void PlayerSystem::ShowLordTalentMainView() { LordTalentMainView::Open(); }
void PlayerSystem::ShowTroopsWeaponView() { TroopsWeaponView::Open(); }
void PlayerSystem::ShowTroopsWeaponHandbookView() { TroopsWeaponListView::Open(); }
