// Gifts of elves. Each strike takes a share of a gift. The player who finishes it gets its drop, and one strike in five
// brings more. Finished gifts are back at the next full hour.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/social/ReportHandlers.h"

namespace {
namespace Elves {

// Scatters elf gifts over a player's map and lets his marches strike them for drops and score. The
// record under elfId ties the parts together: ShowGifts keeps the hour until which gifts are
// shown, and StrikeElfGift counts strikes, score and finished gifts for the page to tell.
// OpenPage, Jump, the login and the timer all go through ShowGifts, which does its work once for
// each full hour. TellElfGift and StrikeElfGift must use the same constants, or the strikes
// promised to the client won't match those needed.
constexpr int32_t elfId = 57162, giftsOnTheMap = 4, giftHealth = 3'000, strikeDamage = 1'000, strikesForMore = 5,
                  scoreOfAStrike = 10;

const DevValue& RulesOfElves(DevPlayer& player) { return std::as_const(player.Kingdom())["elfGifts"]; }
// Rounds down to the full hour and adds one, so the result lies after now even at a full hour:
// 10:20 gives 11:00, and 11:00 sharp gives 12:00.
int64_t NextGifts(DevPlayer& player) { return (player.Now() / HourMs + 1) * HourMs; }

int64_t ElfScore(DevPlayer& player) { return ScoreIn(player, elfId, "score", 20'000, scoreOfAStrike); }

void ShowGifts(DevPlayer& player) {
    const int64_t nextGifts = NextGifts(player);
    DevValue& shownUntil = ActivityState(player, elfId)["shownUntil"];
    // Pages, jumps and logins within the same hour stop here. Without this each of them would
    // scatter four more gifts and set another timer.
    if (shownUntil == nextGifts) return;
    DevHunt::Scatter(player,
                     {{"t", EnumTileType::ElfGiftWorldType},
                      {"t1", RulesOfElves(player)["monster"].Text()},
                      {"mchp", giftHealth},
                      {"mmhp", giftHealth}},
                     giftsOnTheMap, nextGifts);
    shownUntil = nextGifts;
    // When this timer runs, NextGifts is an hour further on and no longer equals shownUntil, so
    // the next gifts are scattered and the next timer is set.
    player.LaterAt(nextGifts, "elves.come");
}

DevValue OpenPage(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, elfId);
    ShowGifts(player);
    return {{"rt", NextGifts(player)}, {"rd", state["gifts"]}, {"score", state["score"]}};
}

DevValue Jump(DevPlayer& player, const SFSObject&) {
    ShowGifts(player);
    // Takes the first gift in the list, not the nearest. One whose time is up may still be listed,
    // hence the look at "until".
    for (const DevValue& tile : std::as_const(player.Kingdom())["tiles"])
        if (EnumTileType{tile["t"].Int()} == EnumTileType::ElfGiftWorldType && tile["until"].Long() > player.Now())
            return {{"pt", tile["i"]}};
    throw DevError("113182");  // "There is none on the map now. Try again later."
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    return {{"self_score", ElfScore(player)},
            {"totalRankReward",
             DevRankings::WithRewards(RankingOf(player, ElfScore), RulesOfElves(player)["rankRewards"])}};
}

}  // namespace Elves
}  // namespace

DevValue DevFestivals::TellElfGift(DevPlayer& viewer, const DevValue& gift) {
    const DevValue &rules = Elves::RulesOfElves(viewer), &state = ActivityState(viewer, Elves::elfId);
    // "lt" is the number of strikes still needed, rounded up: 3000 health gives 3, and 2500 would
    // give 3 as well. "ct" of "mt" is the progress to the extra reward: after 7 strikes, 2 of 5.
    return {{"spirit_tree_info",
             {{"rd", rules["drops"]},
              {"srd", rules["more"]},
              {"lt", (gift["mchp"].Int() + Elves::strikeDamage - 1) / Elves::strikeDamage},
              {"ct", state["strikes"].Int() % Elves::strikesForMore},
              {"mt", Elves::strikesForMore}}}};
}

void DevFestivals::StrikeElfGift(DevPlayer& lord, const Team& team, const DevValue& gift) {
    using namespace Elves;
    DevWorld world(lord);
    DevValue& state = ActivityState(lord, elfId);
    const DevValue& rules = RulesOfElves(lord);
    const int32_t healthLeft = std::max(gift["mchp"].Int() - strikeDamage, 0);
    state["strikes"] += 1;
    state["score"] += scoreOfAStrike;
    DevRewards rewards;
    if (healthLeft == 0) {
        state["gifts"] += 1;
        rewards = FromRecords(rules["drops"]);
    }
    // The strike has been counted already, so the 5th and the 10th bring more. If such a strike
    // also finishes the gift, both rewards are joined.
    if (state["strikes"].Int() % strikesForMore == 0) Append(rewards, FromRecords(rules["more"]));
    // These push the tile: from the push of a march the client learns nothing about a gift.
    if (healthLeft > 0)
        world.Put(gift.With({{"mchp", healthLeft}}));
    else
        world.Remove(gift["i"].Long());
    DevReports::TellHunt(lord, *team[0], gift, strikeDamage, {{"goods", lord.Give(rewards)}});
    DevHunt::GoHome(lord, team);
}

void AddElfGiftHandlers(DevServer& server) {
    using namespace Elves;
    server.Handle("ice.spirit.gift.open", OpenPage);
    server.Handle("ice.spirit.gift.jump", Jump);
    server.Handle("ice.spirit.gift.rank", TellRanks);
    DevRankings::PayRanks(server, elfId, [](DevPlayer& player) {
        return DevRankings::WithRewards(RankingOf(player, ElfScore), RulesOfElves(player)["rankRewards"]);
    });
    server.On("elves.come", [](DevPlayer& player, const DevValue&) {
        // Once the event is over no new timer is set, and the hourly chain ends. A login during a
        // running event starts it again.
        if (IsActivityRunning(player, elfId)) ShowGifts(player);
    });
    OnActivityLogin(server, elfId, [](DevPlayer& player, DevValue&, DevValue&) { ShowGifts(player); });
}
