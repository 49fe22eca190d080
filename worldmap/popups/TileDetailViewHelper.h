#pragma once
// What the buttons of a tile's pop-up do. Most close it; those that send troops only once the march's checks have
// passed.

#include <string>

class TileDetailView;

namespace TileDetailViewHelper {

// ---- troops ----
void ShowScoutView(TileDetailView& context);
void ShowMassMarchView(TileDetailView& context);
void ShowMarchView(TileDetailView& context);
void ShowMarchView_NoAgeisCheck(TileDetailView& context);  // his own shield is at no risk
void ShowMarchResourceView(TileDetailView& context, int32_t leftResourceNumber);
void ShowTroopsHelpView(TileDetailView& context);  // to reinforce it
void SendTroopsBack(TileDetailView& context);      // his own that stand there, once he has confirmed it
void ShowOccupiedTroopInfo(TileDetailView& context);

// ---- a city and its lord ----
void ShowResourceHelpView(TileDetailView& context);
void ClickStealthScout(TileDetailView& context);
void ShowPlayerProfileView(TileDetailView& context, const std::string& playerUid);
void ShowPlayerProfileViewByLocationId(TileDetailView& context, int64_t locationId);
void ClickAppointView(TileDetailView& context, const std::string& playerUid, bool havePosition);
void ClickVisitBuilding(TileDetailView& context, const std::string& playerUid, int64_t locationId);

// ---- the player's own ----
void ShowBuffEntranceView(TileDetailView& context);
void ShowLordTalentMainView(TileDetailView& context);
void EnterCity(TileDetailView& context);
void OnInviteMoveCityInCurrentBattleFieldClicked(TileDetailView& context);  // opens his alliance's members
void OnMoveCityInCurrentBattleFieldClicked(TileDetailView& context);
void OnMoveCityInAllianceArenaClicked(TileDetailView& context);
void OnClickCrossServerBattle(TileDetailView& context);  // moves his city there from another server

}  // namespace TileDetailViewHelper

namespace TileDetailButtonHelper {
// The button with which an alliance's leader marks the tile, or removes the mark. Returns whether the player gets it.
bool CheckAddAllianceMark(TileDetailView& context);
}  // namespace TileDetailButtonHelper
