/*
 * Shows the points of both alliances and an icon for each known building over the map while the
 * player's session is in the alliance arena. Everything shown is read from
 * WorldMapAllianceArenaController, once when the panel is set up and again whenever that
 * controller fires Changed. The panel keeps no copy of the scores, so a refresh needs no
 * arguments.
 */
#include "worldmap/arena/AllianceArenaInfoItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/TileType.h"
#include "worldmap/arena/WorldMapAllianceArenaController.h"

namespace {

class AllianceArenaBuildingItem : public UIItem {
public:
    void Binding(const WorldMapAllianceArenaController::Building& building) {
        constexpr float baseScale = 0.75f;
        const bool isCenter = building.TileType == static_cast<int32_t>(EnumTileType::ALLIANCE_ARENA_CENTER);
        // The side chooses the sprite: 1 gives battle_league_bottom_green, 2 gives
        // battle_league_bottom_red, and any other number, 0 included, gives
        // battle_league_bottom_empty.
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(Format("battle_league_bottom_{0}", ColourOf(building))));
        mIcon->GetNode()->SetLocalScale(isCenter ? Vector3{1, 1, 1} : Vector3{baseScale, baseScale, 1});
    }

private:
    static const char* ColourOf(const WorldMapAllianceArenaController::Building& building) {
        switch (building.Side) {
            case 1: return "green";
            case 2: return "red";
            default: return "empty";
        }
    }
    void OnBind(Binder& node) override { node("mIcon", mIcon); }

    Ref<AdvancedImage> mIcon;
};

}  // namespace

bool AllianceArenaInfoItem::VisibleCondition() const { return User().IsAllianceArena(); }

void AllianceArenaInfoItem::OnBind(Binder& node) {
    node("Scores/mSelfScore", mSelfScore)("Scores/mEnemyScore", mEnemyScore)("mBuildings", mBuildings);
}

void AllianceArenaInfoItem::OnInitializeComponent() {
    Systems()
        .WorldMap()
        ->AllianceArenaController()
        .Changed.Subscribe({this, &AllianceArenaInfoItem::ShowScore})
        .AddTo(Disposables());
    // Changed tells of later news, so scores that came before the panel was set up have to be
    // fetched here.
    ShowScore();
}

void AllianceArenaInfoItem::ShowScore() {
    const WorldMapAllianceArenaController& arena = Systems().WorldMap()->AllianceArenaController();
    mSelfScore->SetText(Lang::GetString("season_pvp_61", arena.SelfScore));    // "Your alliance: {0:N0}"
    mEnemyScore->SetText(Lang::GetString("season_pvp_62", arena.EnemyScore));  // "Enemy: {0:N0}"
    ShowItems<AllianceArenaBuildingItem>(mBuildings, arena.AllianceArenaStatus);
}
