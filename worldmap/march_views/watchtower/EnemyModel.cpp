/*
 * Turns the server's objects into the fields of a march, its teams and its plane's equipment.
 * ParseFrom runs for a new march and again on the same object for each update, so it has to work
 * on fields that are already filled. The small templates turn lists of rows into plain columns or
 * maps.
 */
#include "worldmap/march_views/watchtower/EnemyModel.h"

namespace {

template <class T>
std::vector<T> ColumnOf(const SFSArray& rows, const char* key) {
    std::vector<T> column;
    // The entry is added before its key is read, so the column has one entry for each row.
    for (const SFSObject& row : rows.Objects()) row.Take(key, column.emplace_back());
    return column;
}

template <class Key>
OrderedMap<Key, int32_t> PairsOf(const SFSArray& rows, const char* keyName, const char* valueName) {
    OrderedMap<Key, int32_t> pairs;
    for (const SFSObject& row : rows.Objects()) {
        Key key{};
        row.Take(keyName, key);
        // Rows with id 7, level 2 and id 9, level 1 become the pairs 7 to 2 and 9 to 1.
        pairs.Set(key, row.EnsureGetInt(valueName));
    }
    return pairs;
}

}  // namespace

void EnemyAirForceEquip::ParseFrom(const SFSObject& data) {
    data.Take("s_level", SLevel).Take("spec_id", SpecID).Take("idts", Idts);
    // Empty ids are dropped and the others keep their order, so that readers of the list needn't
    // check for them.
    std::erase(Idts, "");
}

void EnemyTeam::ParseFrom(const SFSObject& data) {
    data.Take("monsterId", MonsterID).Take("name", Name).Take("level", Level).Take("abbr", Asn).Take("pic", Pic);
    data.Take("totalTroops", TotalTroops).Take("soldiers", Soldiers);
}

void EnemyModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("teamId", TeamId).Take("type", Type).Take("defType", DefType);
    data.Take("xy", LocationId).Take("defXy", DefenceLocationId);
    // The arrival may come under either key; if under both, the second counts.
    data.Take("et", ArrivalTime).Take("arrivalTime", ArrivalTime).Take("marchTime", MarchTime);
    // In seconds, unlike the arrival; the list's rally bar divides the arrival by 1000 before it
    // subtracts this.
    data.TakeSeconds("createTime", CreateTime);

    data.Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("allianceId", AllianceId).Take("pic", Pic);
    data.Take("picVer", PicVer).Take("level", Level).Take("power", Power);
    data.Take("turkeyTurn", TurkeyTurn).Take("monsterCount", MonsterCount);

    data.Take("totalTroops", TotalTroops).Take("soldiers", Soldiers).Take("team", Teams);
    data.Take("heroes", Heros).Take("block_hero", BlockHero).Take("air_force_equip", AirForceEquipList);

    data.Read("air_force_science", AirForceSciences);
    // These lists are assigned whole instead of being added to, otherwise a second update of the
    // same march would double them.
    AirForceTetrisList = ColumnOf<std::string>(data.GetSFSArray("air_force_tetris"), "spec_id");
    Abilitys = ColumnOf<int32_t>(data.GetSFSArray("ability"), "id");
    Generals = PairsOf<std::string>(data.GetSFSArray("generals"), "genId", "level");
    Science = PairsOf<int32_t>(data.GetSFSArray("science"), "id", "level");
    Talents = PairsOf<int32_t>(data.GetSFSArray("talent"), "id", "level");
    TradeRes = PairsOf<int32_t>(data.GetSFSArray("tradeRes"), "t", "v");
}

// Asks the table of pictures, so a wave added there counts as a wave here too.
bool IsTurkeyWave(std::string_view uid) { return !TurkeyHeadOf(uid).empty(); }

std::string TurkeyHeadOf(std::string_view uid) {
    // The numbers of the pictures differ from those of the waves.
    constexpr std::pair<std::string_view, const char*> heads[] = {
        {"1001", "turkey_2_icon"}, {"1002", "turkey_3_icon"}, {"1003", "turkey_1_icon"}};
    for (const auto& [wave, head] : heads)
        if (wave == uid) return head;
    return "";
}
