#include "worldmap/march_views/watchtower/ArrivalTexts.h"

#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"

namespace {

struct ArrivalText {
    EnumMarchMethodType method;
    EnumTileType target;
    const char *byAlly, *byOther;  // with the time
    const char* untimed;           // without it; at an alliance's building only for marches of the player's allies
};

const ArrivalText* ArrivalTextOf(const EnemyModel& enemy, EnumMarchMethodType method) {
    using enum EnumMarchMethodType;
    using Tile = EnumTileType;
    static constexpr ArrivalText texts[] = {
        {MethodBattle, Tile::City, "137411", "137411", "137417"},  // "Attacks your city in {0}", "Attacking your city"
        {MethodBattle, Tile::Camp, "137413", "137413", "137419"},  // "Attacks your camp in {0}", "Attacking your camp"
        {MethodBattle, Tile::Resource, "137412", "137412", "137418"},  // "Attacks your...", "Attacking your gatherers"
        {MethodBattle, Tile::AllianceArea, "115360", "137674", "115361"},  // "Reinforces the...", "Attacks the..."
        {MethodBattle, Tile::Tower, "115412", nullptr, "115413"},  // "Reaches the tower in {0}", "Heading for your..."
        {MethodBattle, Tile::Stronghold, "117676", "137672"},      // "Reinforces the...", "Attacks the stronghold..."
        {MethodBattle, Tile::SmallThrone, "small_throne_intelligence_3", "small_throne_intelligence_1"},
        {MethodBattle, Tile::MilitaryBase, "small_throne_intelligence_3", "small_throne_intelligence_1"},
        {MethodYuanSolider, Tile::City, "137414", "137414", "137420"},  // "Reinforces your...", "Reinforcing your city"
        {MethodScout, Tile::City, "137426", "137426"},                  // "Scouts your city in {0}"
        {MethodScout, Tile::Camp, "137428", "137428"},                  // "Scouts your camp in {0}"
        {MethodScout, Tile::Resource, "137427", "137427"},              // "Scouts your gatherers in {0}"
    };
    for (const ArrivalText& text : texts)
        if (text.method == method && text.target == static_cast<Tile>(enemy.DefType)) return &text;
    return nullptr;
}

constexpr const char* unknownTarget = "108611";  // "A march is approaching"

// In the list, an attack's target has texts of its own: for marches of the player's alliance, and for others.
const char* AttackKeyInList(const EnemyModel& enemy) {
    using Tile = EnumTileType;
    static constexpr struct {
        Tile target;
        const char *byAlly, *byOther;
    } texts[] = {
        {Tile::City, "137417", "137417"},          // "Attacking your city"
        {Tile::Camp, "137419", "137419"},          // "Attacking your camp"
        {Tile::Resource, "137418", "137418"},      // "Attacking your gatherers"
        {Tile::AllianceArea, "117677", "137675"},  // "Reinforcing your alliance", "Attacking your alliance's fort"
        {Tile::Tower, "115413", unknownTarget},    // "Heading for your alliance's tower"
        {Tile::Stronghold, "117677", "137673"},    // "Reinforcing your alliance", "Attacking your stronghold"
        // "Reinforcing your stronghold", "Attacking your stronghold"
        {Tile::SmallThrone, "small_throne_intelligence_4", "small_throne_intelligence_2"},
        {Tile::MilitaryBase, "small_throne_intelligence_4", "small_throne_intelligence_2"},
        {Tile::BIG_SMASH_CENTER, "137417", "137417"},
    };
    for (const auto& text : texts)
        if (text.target == static_cast<Tile>(enemy.DefType))
            return ArrivalTexts::ComesFromAnAlly(enemy) ? text.byAlly : text.byOther;
    return unknownTarget;
}

const char* KeyInList(const EnemyModel& enemy) {
    using enum EnumMarchMethodType;
    switch (static_cast<EnumMarchMethodType>(enemy.Type)) {
        case MethodScout: return "137440";  // "A scout is approaching"
        case MethodYuanSolider:
            // "Reinforcing your city"
            return static_cast<EnumTileType>(enemy.DefType) == EnumTileType::City ? "137420" : unknownTarget;
        case MethodBattle:
        case MethodTurkeyComing: return AttackKeyInList(enemy);
        default: return unknownTarget;
    }
}

}  // namespace

bool ArrivalTexts::ComesFromAnAlly(const EnemyModel& enemy) {
    return !enemy.AllianceId.empty() && enemy.AllianceId == Me().AllianceId.Value();
}

int32_t ArrivalTexts::SecondsLeft(const EnemyModel& enemy) {
    return static_cast<int32_t>(enemy.ArrivalTime / 1000 - TimeHelper::GetWorldTimestampInSec());
}

std::string ArrivalTexts::Countdown(const EnemyModel& enemy, EnumMarchMethodType method) {
    const std::string time = TimeHelper::GetFullTimeStringBySeconds(std::max(SecondsLeft(enemy), 0));
    const ArrivalText* text = ArrivalTextOf(enemy, method);
    if (!text) return time;
    const char* key = ComesFromAnAlly(enemy) ? text->byAlly : text->byOther;
    return key ? Lang::GetString(key, time) : time;
}

std::string ArrivalTexts::WithoutTime(const EnemyModel& enemy, EnumMarchMethodType method) {
    if (method == EnumMarchMethodType::MethodScout) return Lang::GetString("137440");  // "A scout is approaching"
    const ArrivalText* text = ArrivalTextOf(enemy, method);
    const bool isBuilding = text && (text->target == EnumTileType::AllianceArea || text->target == EnumTileType::Tower);
    const bool fits = text && text->untimed && (!isBuilding || ComesFromAnAlly(enemy));
    return Lang::GetString(fits ? text->untimed : unknownTarget);
}

std::string ArrivalTexts::WithoutTimeInList(const EnemyModel& enemy) { return Lang::GetString(KeyInList(enemy)); }
