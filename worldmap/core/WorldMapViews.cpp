// The views that others open through the world map.

#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/ServerListView.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/march_views/MarchArmyInfoNewView.h"
#include "worldmap/march_views/wars/AllianceWarView.h"
#include "worldmap/tools/MoveToAlertContent.h"
#include "worldmap/tools/minimap/MiniMapView.h"
#include "worldmap/tools/search/BigMapSearchView.h"

// Opens the views that belong to the world map, so that callers need only WorldMapSystem and not
// the view classes. For troop selection, MarchParamFactory builds a parameter for the kind of
// march, and the same HeroMarchViewV2 opens with it. The ladder and peak battle marches first
// request their formation and open the view from the callback. The remaining functions hand their
// arguments straight to a view.
void WorldMapSystem::ShowHeroMarchView(const Ref<BaseTileModel>& dstTileModel, EnumMarchMethodType marchMethod) {
    HeroMarchViewV2::Open(MarchParamFactory::CreateNormalParam(dstTileModel, marchMethod));
}

void WorldMapSystem::ShowResourceMarchView(const Ref<BaseTileModel>& dstTileModel, int32_t leftResource) {
    HeroMarchViewV2::Open(MarchParamFactory::CreateResourceMarchParam(dstTileModel, leftResource));
}

// Unlike the reinforcement below, joining a rally also needs the team's id, as the tile alone
// isn't passed as its key.
void WorldMapSystem::ShowHeroMarchUnionView(const Ref<BaseTileModel>& tileModel, const std::string& teamID,
                                            int32_t maxSoldiers) {
    HeroMarchViewV2::Open(MarchParamFactory::CreateJoinMassMarchParam(tileModel, teamID, maxSoldiers));
}

void WorldMapSystem::ShowHeroYuanView(const Ref<BaseTileModel>& tileModel, int32_t maxSoldiers) {
    HeroMarchViewV2::Open(MarchParamFactory::CreateYuanZhuMarchParam(tileModel, maxSoldiers));
}

// Works on a formation by its index, so no target tile is involved.
void WorldMapSystem::ShowEditFormationMarchView(int32_t formationIndex) {
    HeroMarchViewV2::Open(MarchParamFactory::CreateEditFormationParam(formationIndex));
}

// Nothing opens until the callback runs. The parameter is built inside it, not before the request,
// so that it is made after the formation has been asked for and answered.
void WorldMapSystem::ShowLadderMarchView() {
    Systems().Troops()->Troop().RequestLadderFormation(
        {this, [] { HeroMarchViewV2::Open(MarchParamFactory::CreateLadderMarchParam()); }});
}

void WorldMapSystem::ShowPeakBattleMarchView() {
    Systems().Troops()->Troop().RequestPeakBattleFormation(
        {this, [] { HeroMarchViewV2::Open(MarchParamFactory::CreateBattlePeakMarchParam()); }});
}

// No formation is requested first, so this view opens at once, unlike the two above.
void WorldMapSystem::ShowSinglePVPMarchView() { HeroMarchViewV2::Open(MarchParamFactory::CreateSinglePVPMarchParam()); }

void WorldMapSystem::ShowMarchArmyInfoView(const Ref<MarchQueueEntry>& marchQueueEntry) {
    // A null entry is an expected case: he gets a message instead of an empty view.
    if (!marchQueueEntry) return ToastOf("No_Garrison");
    MarchArmyInfoNewView::Open(marchQueueEntry);
}

void WorldMapSystem::ShowAllianceWarView() { AllianceWarView::Open(); }
void WorldMapSystem::ShowMiniMapView() { MiniMapView::Open(); }
void WorldMapSystem::ShowSearchView(Ptr<UIActionBarBaseView> over) { BigMapSearchView::Open(over); }
void WorldMapSystem::ShowBlockView(Callback<> action) { BlockView::Open(std::move(action)); }
void WorldMapSystem::ShowServerListView() { ServerListView::Open(); }
// The status view takes a type, and from here it is opened for King only.
void WorldMapSystem::ShowBigThroneStatusView() { BigThroneStatusView::Open(EnumBigThroneStatusType::King); }
void WorldMapSystem::ShowCountryChoodsFlagView(const std::string& curFlag) { CountryChooseFlagView::Open(curFlag); }

void WorldMapSystem::ShowBigThroneAppointView(const std::string& uid, int64_t location, bool havePosition) {
    BigThroneApopointView::Open(uid, location, havePosition);
}
