// The lord's talents: "talent", with "ta" for the levels of small ones and "bta" for the big ones that he has chosen.

#include "config/general/LordTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevServer.h"
#include "engine/text/Parse.h"

namespace {
namespace Talents {

DevValue& TalentsOf(DevPlayer& player) { return player["talent"]; }
// Throws, so the code after a call can rely on the condition being false.
void RefuseIf(bool isRefused) {
    if (isRefused) throw DevError("server_talent_refused");
}

// A talent that isn't in the list has level 0.
int32_t Level(DevPlayer& player, int32_t id) {
    const DevValue* talent = TalentsOf(player)["ta"].Find("item_id", id);
    return talent ? (*talent)["lv"].Int() : 0;
}

// The pointer to member picks which list of the medal is searched, Big or Small. Besides finding
// the medal it checks the request: an id in no medal, or a medal above the player's level, is
// refused before the callers look up the talent's own row.
const Lord_Talent_MedalConfigLine& MedalOf(DevPlayer& player, int32_t id,
                                           std::vector<int32_t> Lord_Talent_MedalConfigLine::* kind) {
    for (const Lord_Talent_MedalConfigLine& medal : Lord_Talent_MedalConfig::DataList())
        if (std::ranges::count(medal.*kind, id)) {
            RefuseIf(player["user"]["level"].Int() < medal.Unlock_Lv);
            return medal;
        }
    throw DevError("server_talent_refused");
}

// Conditions that name one talent must all be met; of those that name several, any one is enough.
bool IsOpen(DevPlayer& player, int32_t id) {
    // A condition packs id and level into one number, the level in the last digit: 10203 asks for
    // talent 10200 at level 3. This needs ids that end in 0 and levels below 10.
    const auto isReached = [&](int32_t talentAndLevel) {
        return Level(player, talentAndLevel / 10 * 10) >= talentAndLevel % 10;
    };
    bool hasOptions = false, isAnyMet = false;
    for (std::string_view condition : Lord_Talent_SmallConfig::GetDataById(id)->Condition) {
        const std::vector<int32_t> numbers = ParseNumbers(condition);
        const bool isMet = std::ranges::any_of(numbers, isReached);
        if (numbers.size() == 1 && !isMet) return false;
        // A single condition that got here is met, and an empty one asks for nothing. Neither
        // counts as an option.
        if (numbers.size() < 2) continue;
        hasOptions = true;
        // The options of all such conditions are pooled: one met number in any of them is enough
        // for the lot.
        isAnyMet = isAnyMet || isMet;
    }
    return !hasOptions || isAnyMet;
}

// The price of going from this level to the next stands in the row id + level: talent 10200 at
// level 2 pays by row 10202. The first number of the cost picks the kind of points, the second is
// the amount.
DevReward PriceFrom(int32_t id, int32_t level) {
    const std::vector<int32_t>& cost = Lord_Talent_SmallConfig::GetDataById(id + level)->Cost;
    return {cost.at(0) == 1 ? EnumRewardType::R_LordTalentBuildPoint : EnumRewardType::R_LordTalentCrusadePoint,
            cost.at(1)};
}

DevValue TellPoints(DevPlayer& player) {
    return {{"bp", static_cast<int32_t>(player.Count(EnumRewardType::R_LordTalentBuildPoint))},
            {"cp", static_cast<int32_t>(player.Count(EnumRewardType::R_LordTalentCrusadePoint))}};
}

// Keeps one big talent for each medal: choosing another of the same medal replaces the first,
// while those of other medals stay.
DevValue ChooseBig(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetUtfStringAsInt("item_id", 0);
    const Lord_Talent_MedalConfigLine& medal = MedalOf(player, id, &Lord_Talent_MedalConfigLine::Big);
    DevValue& bigTalents = TalentsOf(player)["bta"];
    const auto isOfMedal = [&](const DevValue& talent) {
        return std::ranges::count(medal.Big, talent["item_id"].Int()) > 0;
    };
    // Choosing the same one again is refused before the payment, so he can't pay for no change.
    RefuseIf(bigTalents.Find("item_id", id) != nullptr);
    // Below the level "fl" he can change his choice for free.
    if (std::ranges::any_of(bigTalents, isOfMedal) && player.MainLevel() >= TalentsOf(player)["fl"].Int())
        player.Take({DevReward::Goods(Lord_Talent_BigConfig::GetDataById(id)->Cost.at(1), 1)});
    // Only after the payment, so that a throw there leaves the old choice in place.
    bigTalents.RemoveIf(isOfMedal);
    return bigTalents.Add({{"item_id", std::to_string(id)}});
}

DevValue UpgradeSmall(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetUtfStringAsInt("item_id", 0);
    MedalOf(player, id, &Lord_Talent_MedalConfigLine::Small);
    // The talent has as many levels as this text has lines.
    const int32_t maxLevel = Lord_Talent_SmallConfig::GetDataById(id)->Upgradeinfotitle.CountLine();
    int32_t level = Level(player, id);
    RefuseIf(level >= maxLevel || !IsOpen(player, id));
    // The first level is taken without asking whether he can pay. The further ones are asked for
    // with Has, so the loop just stops when the points run out: from level 1 with points for three
    // levels he ends at 4.
    player.Take({PriceFrom(id, level)});
    ++level;
    const bool wantsAll = body.GetBool("if_full");  // as many levels as he can pay
    while (wantsAll && level < maxLevel && player.Has({PriceFrom(id, level)})) {
        player.Take({PriceFrom(id, level)});
        ++level;
    }
    // Written once, after all the payments. Ensure also serves a talent that had no entry until
    // now.
    TalentsOf(player)["ta"].Ensure("item_id", std::to_string(id))["lv"] = level;
    return TellPoints(player).With({{"lv", level}});
}

// Gives back the points by walking the levels again with the same PriceFrom that UpgradeSmall
// charged: a talent at level 3 returns the prices from 0, 1 and 2.
DevValue ResetSmall(DevPlayer& player, const SFSObject&) {
    // Asked before the item is taken, so that it isn't spent when there is nothing to reset.
    RefuseIf(!TalentsOf(player).Has("ta"));
    player.Take({DevReward::Goods(ItemIds::TalentReset, 1)});
    for (const DevValue& talent : TalentsOf(player)["ta"])
        for (int32_t level = 0; level < talent["lv"].Int(); ++level)
            player.Give({PriceFrom(talent["item_id"].Int(), level)});
    // Must follow the loop, which reads the levels from it. The big talents in "bta" stay.
    TalentsOf(player).Remove("ta");
    return TellPoints(player).With({{"item_id", std::to_string(ItemIds::TalentReset)},
                                    {"item_count", player.Item(ItemIds::TalentReset)["count"].Int()}});
}

}  // namespace Talents
}  // namespace

void AddTalentHandlers(DevServer& server) {
    server.Handle("choose.big.talent", Talents::ChooseBig);
    server.Handle("upgrade.small.talent", Talents::UpgradeSmall);
    server.Handle("reset.all.small.talent", Talents::ResetSmall);
}
