/*
 * Builds the pop-up for a bare place on the map and decides which actions it offers. Open makes
 * the view, stores the mask flag and calls ShowGround, which wraps the place in a tile model made
 * on the spot. From there control goes one of two ways: AddButtonsHere if the player looks at the
 * battlefield he is in, AddButtonsElsewhere if he looks at another. The cloud test is made twice,
 * once for the title and once for the buttons, and the two must agree.
 */
#include "worldmap/popups/BigMapEmptyFieldView.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"

namespace {

// Some battlefields have ground that isn't open to all cities.
bool IsOpenToHisCity(RapidVector2Int place) {
    const PlayerSystem& player = *Systems().Player();
    const BattleLeagueDataProvider& league = player.BattleLeagueDataProvider;
    // In the league a place is closed unless it lies in one of the alliance's two ranges. In the
    // national war it is the other way round: a place is open unless it lies in the enemy's black
    // area. Anywhere else all ground is open.
    if (User().IsBattleLeague()) return league.IsSelfAllianceRange(place) || league.IsSelfAllianceOccupiedRange(place);
    return !User().IsNationWar() || !player.NationWarDataProvider.IsEnemyBlackArea(place);
}

}  // namespace

void BigMapEmptyFieldView::Open(RapidVector2Int logicPosition, bool battleMask) {
    const Ref<BigMapEmptyFieldView> view = ShowBigMapView<BigMapEmptyFieldView>();
    // Set before ShowGround, because AddButtonsHere reads it while the buttons are made.
    view->BattleMask = battleMask;
    view->ShowGround(logicPosition);
}

void BigMapEmptyFieldView::ShowGround(RapidVector2Int place) {
    const Ref<EmptyTileModel> ground = Make<EmptyTileModel>(World());
    ground->LocationId = WorldMapSpec::LogicPositionToLocationId(place);
    // The layer or its terrain row may be missing; the title is then left empty. Clouds outrank
    // the terrain's name.
    const auto terrain = World().TargetLayer ? World().TargetLayer->GetTerrainConfigByLogicPosition(place) : nullptr;
    const bool isUnseen = User().IsSinglePVP() && World().SinglePVPCloudController().HasCloud(place);
    const std::string terrainName = terrain ? Lang::GetString(terrain->Name) : "";
    AttachTo(ground, isUnseen ? Lang::GetString("terrain_clouds") : terrainName);
    mTemplate->SetLineActive(false);
    PlaySound("outdoor_plain");
    if (IsLookAtCurrentBattleField())
        AddButtonsHere(place);
    else
        AddButtonsElsewhere(place);
}

void BigMapEmptyFieldView::AddButtonsHere(RapidVector2Int place) {
    using namespace TileDetailViewHelper;
    const UserSession& session = User();
    // Under a cloud "Explore" is the one action: the return skips camping, moving, inviting and
    // the alliance mark.
    if (session.IsSinglePVP() && World().SinglePVPCloudController().HasCloud(place)) {
        AddAction("Qunxiongzhengba_45", [this] {  // "Explore"
            World().MarchController().SendSinglePVPMarch(CurTileModel());
            CloseAlert();
        });
        return;
    }

    // A masked place on the ordinary map offers no camp, but in the alliance arena or the national
    // war it does. The league forbids camps, masked or not.
    const bool mayCamp =
        !session.IsBattleLeague() && (!BattleMask || session.IsAllianceArena() || session.IsNationWar());
    if (mayCamp) AddAction("108720", ShowMarchView);  // "Camp"
    if (IsOpenToHisCity(place))
        AddAction("108719",  // "Move city"
                  session.IsAllianceArena() ? OnMoveCityInAllianceArenaClicked : OnMoveCityInCurrentBattleFieldClicked);
    // "Invite to move"
    if (World().DataRef().CanInviteTeleport()) AddAction("115285", OnInviteMoveCityInCurrentBattleFieldClicked);
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

void BigMapEmptyFieldView::AddButtonsElsewhere(RapidVector2Int place) {
    const CrossServerInfo info = World().CrossServerController().AutoDetectCrossServerTypeForServerLookAt(place);
    const char* label = "";
    switch (info.CrossServerType) {
        // Nothing can be entered from this place, so the pop-up that ShowGround has just filled is
        // closed again.
        case EnumCrossServerType::None: return CloseAlert();
        // "Move here", "Join the war"
        case EnumCrossServerType::CrossKingdom:
        case EnumCrossServerType::FourKing: label = info.IsBack ? "cross_server_text" : "w10019"; break;
        // "Leave arena", "Enter arena"
        case EnumCrossServerType::ArcadeGame: label = info.IsBack ? "w10119" : "w10118"; break;
        case EnumCrossServerType::NewPlayer: label = "cross_server_text"; break;
        default: break;  // never comes: the other battlefields aren't entered from the map
    }
    AddAction(label, TileDetailViewHelper::OnClickCrossServerBattle);
}
