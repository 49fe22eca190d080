// An alliance's research.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "config/general/AllianceTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "engine/text/Parse.h"

namespace DevAlliances {

using Right = EnumAllianceAuthority;

namespace {

// A weapon on the map has the same id as its research, so `weapon` is simply the research's id.
// The player must be in an alliance.
int32_t CountOnMap(DevPlayer& player, const std::string& weapon) {
    int32_t count = 0;
    for (const DevValue& building : player.Kingdom()["buildings"])
        count += building["alliance"] == Own(player)["uid"] && building["itemId"].Text() == weapon;
    return count;
}

DevValue ScienceRecord(const std::string& id, const DevValue& rule, int32_t level, int32_t onMap) {
    // The client shows the effect and its values as texts.
    const auto worth = [&rule](int32_t at) { return std::to_string(rule["step"].Int() * at); };
    // "para2" is what the level gives now, "nextPara2" what the next would: a step of 5 at level 2
    // shows "10" and "15". The prices are for the next level, by the same rule as in Research.
    DevValue record{{"itemId", id},
                    {"level", level},
                    {"max_lv", rule["max"]},
                    {"para1", std::to_string(rule["effect"].Int())},
                    {"para2", worth(level)},
                    {"nextPara2", worth(level + 1)},
                    {"up_supplies", rule["supplies"].Int() * (level + 1)},
                    {"up_parts", rule["parts"].Int() * (level + 1)}};
    // Only weapons have this part; other research ends with the fields above.
    const DevValue& weapon = rule["weapon"];
    if (weapon.IsNone()) return record;
    // A level allows one more on the map, and changes neither its range nor its time.
    const int32_t range = 2 * weapon["radius"].Int() + 1, time = weapon["life_cycle"].Int();
    return record.With(weapon).With({{"sw_max_num", level},
                                     {"sw_now_num", onMap},
                                     {"max", level},
                                     {"nextMax", level + 1},
                                     {"range", range},
                                     {"nextRange", range},
                                     {"time", time},
                                     {"nextTime", time}});
}

DevValue Research(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("item_id");
    // Read before the right is checked, because the rule decides which right is needed: weapons
    // have their own.
    const DevValue rule = Rules(player, "research")[id];
    DevValue& alliance =
        OwnWithRight(player, rule.Has("weapon") ? Right::ResearchSuperWeapon : Right::ResearchTerritoryBuff);
    // Research needs both an entry in the client's table, which has the requirements, and a rule,
    // which has the price and the highest level.
    const auto row = Alliance_ScienceConfig::GetDataById(NumberOrZero(id));
    const int32_t nextLevel = alliance["levels"][id].Int() + 1;
    if (!row || rule.IsNone() || nextLevel > rule["max"].Int()) throw DevError("alliance_error_requirements");
    // "Need" has the form "id:level|id:level". With "12:3" the alliance must have research 12 at
    // level 3 or more. A part that isn't such a pair, as in an empty text, asks for nothing.
    for (std::string_view need : Split(row->Need, '|')) {
        const auto idAndLevel = Split(need, ':');
        if (idAndLevel.size() == 2 && alliance["levels"][idAndLevel[0]].Int() < NumberOrZero(idAndLevel[1]))
            throw DevError("alliance_error_requirements");
    }
    // Each level costs its number times the basic price: level 3 at 100 supplies costs 300.
    // Widened before multiplying, so that the product is worked out in 64 bits.
    const int64_t supplies = int64_t{rule["supplies"].Int()} * nextLevel,
                  parts = int64_t{rule["parts"].Int()} * nextLevel;
    // Both stocks are checked before either is reduced, so a refusal takes nothing.
    if (alliance["supplies"].Long() < supplies || alliance["science_parts"].Long() < parts)
        throw DevError("alliance_error_requirements");
    alliance["supplies"] -= supplies;
    alliance["science_parts"] -= parts;
    alliance["levels"][id] = nextLevel;
    PushUpdate(player.Server, alliance);
    Log(player, EnumAllianceEvent::Science, {player.GameUid, player["user"]["name"], id});
    // Built after the level has been raised, so it already shows the new level and the price of
    // the one after it.
    return ScienceOf(player)
        .With(alliance.Only({"supplies"}))
        .With({{"parts", alliance["science_parts"]}, {"itemId", id}});
}

// The page shows research as bonuses of the alliance's ground, though some of it counts anywhere.
DevValue TellBuffs(DevPlayer& player, const SFSObject&) {
    // Stays false, and the list empty, for a lord without an alliance.
    bool hasGround = false;
    DevValue researched = DevValue::List();
    if (const DevValue* alliance = Of(player)) {
        for (const DevValue& building : player.Kingdom()["buildings"])
            hasGround |= building["alliance"] == (*alliance)["uid"];
        // Weapons are left out, as they are built on the map and don't work as a bonus.
        for (const std::string& id : (*alliance)["levels"].Keys())
            if ((*alliance)["levels"][id].Int() > 0 && !Rules(player, "research")[id].Has("weapon"))
                researched.Add({{"item_id", id}});
    }
    // Whether the bonuses count for this lord now. If not, the list is sent empty, but
    // "have_tbuff" still says that there is research.
    const bool works = std::as_const(player.Data)["territory_positive_effect"].Bool();
    return {{"have_territory", hasGround},
            {"have_tbuff", researched.Size() > 0},
            {"territory_buffs", works ? researched : DevValue::List()}};
}

}  // namespace

// Adds up step times level over all research with this effect: a step of 5 at level 2 and a step
// of 3 at level 1 give 13. Weapons are passed over even if they name the effect. It needs no
// player, so the rules are read from the server directly.
int32_t ResearchedEffect(DevServer& server, const DevValue& alliance, GameEffect effect) {
    const DevValue rules = server.Read({"allianceWork"})["research"];
    int32_t sum = 0;
    for (const std::string& id : rules.Keys())
        if (rules[id]["effect"] == effect && !rules[id].Has("weapon"))
            sum += rules[id]["step"].Int() * alliance["levels"][id].Int();
    return sum;
}

// Lists all research that has a rule, also at level 0, so that the page can offer it. Without an
// alliance the answer is an empty object.
DevValue ScienceOf(DevPlayer& player) {
    const DevValue* alliance = Of(player);
    if (!alliance) return DevValue::Object();
    const DevValue rules = Rules(player, "research");
    DevValue all = DevValue::List();
    int32_t weapons = 0, deployed = 0;
    for (const std::string& id : rules.Keys()) {
        const int32_t level = (*alliance)["levels"][id].Int();
        const int32_t onMap = CountOnMap(player, id);
        all.Add(ScienceRecord(id, rules[id], level, onMap));
        if (!rules[id].Has("weapon")) continue;
        // A weapon's level is how many of it may stand on the map, so the sum of the levels is the
        // limit for all: two weapons at levels 2 and 1 allow 3.
        weapons += level;
        deployed += onMap;
    }
    return {{"alliance_science", all},
            {"asw_now_num", deployed},
            {"asw_max_num", weapons},
            {"recharge_limit", DevTerritory::ChargeHours}};
}

}  // namespace DevAlliances

void AddAllianceScienceHandlers(DevServer& server) {
    using namespace DevAlliances;
    server.Handle("research.new.alliance.science", Research);
    server.Handle("get.new.alliance.science.buff", TellBuffs);
}
