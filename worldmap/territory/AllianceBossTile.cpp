/*
 * Keeps the state of one tile of an alliance's boss and answers questions about it from the config
 * tables. Parse reads the whole tile, while ParseFromMarch refreshes only health and buffs. Both
 * rebuild the buffs through ParseBuff, which finds the monster by FormationId, so that id must be
 * known first. IsInProtect and CheckCanTroopArmyType then judge by these buffs.
 */
#include "worldmap/territory/AllianceBossTile.h"

#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/WorldMapDataRefController.h"

namespace {

// Ids of Alliance_Big_Boss_BuffConfig.
constexpr int32_t protectingBuff = 19;
constexpr std::pair<ArmyType, int32_t> openingBuffs[] = {{ArmyType::ARM_INFANTRY, 15},
                                                         {ArmyType::ARM_CAVALRY, 16},
                                                         {ArmyType::ARM_ARCHER, 17},
                                                         {ArmyType::ARM_BATTERING, 18}};

}  // namespace

// ---- what its tables say ----

Ptr<const Alliance_Big_BossConfigLine> AllianceBossTileModel::Part() const {
    // FormationId holds the id of a part, not of a formation; Formation has to convert it first.
    return Alliance_Big_BossConfig::GetDataById(FormationId);
}

Ptr<const Alliance_Big_Boss_PlaceConfigLine> AllianceBossTileModel::Formation() const {
    return Alliance_Big_Boss_PlaceConfig::GetDataById(AllianceBossDataSpec::partId_to_formationId(FormationId));
}

Ptr<const Alliance_Big_Boss_MonsterConfigLine> AllianceBossTileModel::Monster() const {
    return Alliance_Big_Boss_MonsterConfig::GetDataById(MonsterId);
}

EnumAllianceBossType AllianceBossTileModel::GetBossType() const {
    const auto formation = Formation();
    // The range is checked before the cast, as an enum would take any number from the table.
    const bool isKnown =
        formation && formation->Type >= 0 && formation->Type <= static_cast<int32_t>(EnumAllianceBossType::Colossus);
    return isKnown ? EnumAllianceBossType{formation->Type} : EnumAllianceBossType::None;
}

bool AllianceBossTileModel::IsMain() const {
    const auto formation = Formation();
    return formation && formation->Mainboss == FormationId;
}

bool AllianceBossTileModel::IsCornerTile() const {
    const auto part = Part();
    // The middle row and column have the number 1, so a part at (0, 2) is a corner and one at (1,
    // 2) isn't.
    return part && part->X != 1 && part->Y != 1;  // of three by three
}

// Without the check for empty, a player in no alliance would match a boss without one.
bool AllianceBossTileModel::IsAlliance() const { return !AllianceID.empty() && AllianceID == Me().AllianceId.Value(); }

// ---- buffs ----

const AllianceBossBuff* AllianceBossTileModel::FindBuff(int32_t id) const {
    // The pointer leads into Buffs, so it is good only until ParseBuff rebuilds the list.
    const auto found = std::ranges::find(Buffs, id, [](const AllianceBossBuff& buff) { return buff.BuffConfig->Id; });
    return found == Buffs.end() ? nullptr : &*found;
}

bool AllianceBossTileModel::IsInProtect() const {
    const AllianceBossBuff* buff = FindBuff(protectingBuff);
    return buff && buff->BuffCount > 0;
}

// A boss with none of the opening buffs is open to all.
bool AllianceBossTileModel::CheckCanTroopArmyType(ArmyType type) const {
    // If a boss has buff 15 unlocked and 16 locked, infantry may go and cavalry may not. Archers
    // have no buff of their own here, but as others exist, they are refused, too.
    bool isOpen = true;
    for (const auto& [opened, id] : openingBuffs) {
        const AllianceBossBuff* buff = FindBuff(id);
        if (buff && opened == type) return !buff->Locked;
        if (buff) isOpen = false;
    }
    return isOpen;
}

// ---- data from the server ----

void AllianceBossTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    // Has to come before ParseBuff, which looks up the part by this id. Data without "t1" keep the
    // old one.
    if (reader.Contains("t1")) FormationId = NumberOrZero(reader.EnsureGetString("t1"));
    // Pushes and marches tell its place as "id", not as "i" like the map.
    reader.Take("id", LocationId).Take("ai", AllianceID).Take("asn", AllianceShortName).Take("mmhp", TotalHp);
    ParseBuff(reader);
    reader.Take("mchp", CurrentHp);  // last, as its observers need the other fields
}

void AllianceBossTileModel::ParseFromMarch(const IDataReader& reader) {
    // Without "boss_buff" the known buffs stay; calling ParseBuff anyway would reset their counts
    // and locks.
    if (reader.Contains("boss_buff")) ParseBuff(reader);
    reader.Take("chp", CurrentHp);
}

void AllianceBossTileModel::ParseBuff(const IDataReader& reader) {
    Buffs.clear();
    const auto part = Part();
    const auto monster = part ? Alliance_Big_Boss_MonsterConfig::GetDataById(part->Monsterid) : nullptr;
    if (!monster || monster->Maxhp == 0) return;  // it can't be fought
    MonsterId = part->Monsterid;
    // Ids without a row are skipped, so BuffConfig is set in each entry, which FindBuff relies on.
    for (int32_t id : ParseNumbers(monster->Buffid, ','))
        if (const auto row = Alliance_Big_Boss_BuffConfig::GetDataById(id))
            Buffs.push_back({.BuffConfig = row, .Locked = row->Active <= 0});
    const Ref<IDataReader> counts = reader.Contains("boss_buff") ? reader.GetObject("boss_buff") : nullptr;
    if (!counts) return;
    for (AllianceBossBuff& buff : Buffs) {
        const std::string key = std::to_string(buff.BuffConfig->Id);
        if (!counts->Contains(key)) continue;
        buff.BuffCount = counts->EnsureGetInt(key);
        // Being listed is enough to unlock a buff, even with a count of 0. One whose Active is 0
        // stays locked until the server lists it.
        buff.Locked = false;
    }
}

Ref<TileDetailModel> AllianceBossTileModel::ParseTileDetailModel(const SFSObject& reply) {
    return ParsedDetail<FieldMonsterDetailModel>(reply);
}
