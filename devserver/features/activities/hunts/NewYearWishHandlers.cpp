// The wishes of the new year. A march to a box takes one piece of its contents, and brings a score; the third march
// empties it. A beast that an alliance calls lasts for three rallies. Once the rewards have begun, the leader of an
// alliance that is among the first three may place mines.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Wishes {

// Runs the wishes: boxes and beasts on the map raise a player's score, which opens reward boxes on
// his page and feeds the ranking of alliances. Map actions come in through OpenWishBox and
// StrikeWishBeast, which write "score" in the record of wishId; the page, the mail and the red dot
// read it together with "claimed" and "placed". "rwdTime" divides the event: before it boxes are
// scattered and beasts can be called, from then on mines can be placed.
constexpr int32_t wishId = 57234;
constexpr int32_t ralliesOfABeast = 3, scoreOfABox = 40, scoreOfARally = 100, boxesOnTheMap = 4, rewardedAlliances = 3;
constexpr int64_t beastLifeMs = HourMs;

const DevValue& RulesOfWishes(DevPlayer& player) { return std::as_const(player.Kingdom())["newYearWish"]; }
DevValue& StateOfWishes(DevPlayer& player) { return ActivityState(player, wishId); }

// How often he has attacked beasts today.
DevValue& AttacksToday(DevPlayer& player) { return DevTasks::Today(player, StateOfWishes(player))["attacks"]; }

int64_t WishScore(DevPlayer& player) { return ScoreIn(player, wishId, "score", 8000, scoreOfABox); }

// Compares whole seconds, like the client, which asks for the mines at once.
bool AreRewardsDue(DevPlayer& player) {
    // If the rewards begin at 10,900 ms, they count as due from 10,000 ms on, because both become
    // second 10. Compared in milliseconds, a request within that second would be refused.
    return RunningActivity(player, wishId)["rwdTime"].Long() / 1000 <= player.Now() / 1000;
}

// How many his alliance can place now: none before the rewards are due, or its leader would see a red dot for nothing.
int32_t MinesLeft(DevPlayer& player) {
    if (!AreRewardsDue(player)) return 0;
    const DevValue ranking = AllianceRankingOf(player, WishScore);
    const int32_t rank = DevRankings::PlaceIn(ranking, player["user"]["allianceId"].Text())["rank"].Int();
    // A rank below 1 means that the alliance has no place in the ranking. Only the first three may
    // go on.
    if (rank < 1 || rank > rewardedAlliances) return 0;
    // "placed" lies in the player's own record. With 2 mines allowed and 1 placed, 1 is left; the
    // result doesn't go below 0.
    return std::max(RulesOfWishes(player)["mines"].Int() - StateOfWishes(player)["placed"].Int(), 0);
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfWishes(player), &state = StateOfWishes(player);
    DevValue boxes = DevValue::List();
    // "r" tells whether the box has been claimed. It is worked out for each reply, as the rules
    // are shared by the kingdom.
    for (const DevValue& box : rules["boxes"]) boxes.Add(box.With({{"r", state["claimed"].Contains(box["id"])}}));
    return {{"item_id", rules["callItem"]}, {"ra", rules["boxRewards"]}, {"score", state["score"]},
            {"score_info", boxes},          {"c", rewardedAlliances},    {"p_t", rules["mines"]},
            {"l_t", MinesLeft(player)},     {"r", rules["mineKinds"]}};
}

DevValue ClaimBox(DevPlayer& player, const SFSObject& body) {
    DevValue& state = StateOfWishes(player);
    const DevValue* box = RulesOfWishes(player)["boxes"].Find("id", body.EnsureGetInt("id"));
    // An unknown id, a score that is too low and a second claim all get the same refusal.
    if (!box || (*box)["s"].Int() > state["score"].Int() || state["claimed"].Contains((*box)["id"]))
        throw DevError("blog_activity_not_open");
    // Noted before the rewards are given, so the same box is refused from here on.
    state["claimed"].Add((*box)["id"]);
    return {{"ra", player.Give(FromRecords((*box)["ra"]))}};
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = AllianceRankingOf(player, WishScore);
    const DevValue ownPlace = DevRankings::PlaceIn(ranking, player["user"]["allianceId"].Text());
    return {{"ar", ownPlace["rank"]},
            {"ap", ownPlace["score"]},
            {"alRankReward", ranking},
            {"allianceRankReward", RulesOfWishes(player)["rankRewards"]}};
}

// ---- beasts and mines ----

DevValue CallBeast(DevPlayer& player, const SFSObject& body) {
    const int32_t tool = RulesOfWishes(player)["callItem"].Int();
    // A beast lives an hour, or less near the end: called 20 minutes before the rewards begin, it
    // stays 20 minutes.
    const int64_t point = body.EnsureGetLong("point_id"), end = RunningActivity(player, wishId)["rwdTime"].Long(),
                  until = std::min(player.Now() + beastLifeMs, end);  // it doesn't outlast the wishes
    const DevValue& alliance = DevAlliances::Own(player);
    if (AreRewardsDue(player)) throw DevError("new_year_wish22");    // "The wishes are over."
    if (DevCrossings::HomeOf(player) > 0) throw DevError("E17003");  // "This works only in your own kingdom."
    DevWorld world(player);
    const int32_t side = WorldMapSpec::GetTileLength(EnumTileType::NEWYEAR_WISH_MONSTER);
    // The beast covers a square, so the whole area must be clear and not just the point.
    if (!world.IsClear(point, side) || DevTerritory::IsDisturbed(world, player, point, side))
        throw DevError("108733");  // "Nobody can camp on this ground."
    // Comes after all the checks, so a refused call doesn't cost him the item.
    player.Take({DevReward::Goods(tool, 1)});
    // "alliance" tells whose beast it is, and "rallies" counts up in StrikeWishBeast until the
    // beast is gone.
    const DevValue beast{{"t", EnumTileType::NEWYEAR_WISH_MONSTER},
                         {"i", point},
                         {"tabbr", alliance["abbr"]},
                         {"alliance", alliance["uid"]},
                         {"stamina", 10},
                         {"rallies", 0}};
    world.Put(beast.With(DevHunt::LastingUntil(until)));
    return {{"item", player.Item(tool)}};
}

DevValue PlaceMine(DevPlayer& player, const SFSObject& body) {
    // MinesLeft covers the time, the alliance's rank and the number placed. The leader's rank is
    // asked for here, as MinesLeft answers any member.
    if (MinesLeft(player) < 1 || DevAlliances::Membership(player)["rank"].Int() != AllianceLeaderRank)
        throw DevError("new_year_wish13");  // "Your alliance can't place any more mines."
    DevTerritory::PlaceEventMine(player, EnumTileType::NEWYEAR_WISH_FINAL_RESOURCE, body.EnsureGetLong("point"),
                                 body.EnsureGetInt("res_type"));
    // Counted only once the mine stands: if placing it throws, the leader keeps his right to it.
    StateOfWishes(player)["placed"] += 1;
    return DevValue::Object();
}

// Boxes that his score has opened and that he hasn't claimed, by the same conditions as in
// ClaimBox. It serves both the mail and the red dot, so change the two places together.
DevRewards LeftBoxes(DevPlayer& player) {
    const DevValue& state = StateOfWishes(player);
    return RewardsOf(RulesOfWishes(player)["boxes"], "ra", [&](const DevValue& box) {
        return box["s"].Int() <= state["score"].Int() && !state["claimed"].Contains(box["id"]);
    });
}

// A box to claim, a beast to call or a mine to place. As on his page, a calling item counts even when the wishes are
// over.
bool HasWish(DevPlayer& player) {
    // The order saves work: the ranking of alliances is needed only if there is neither an item
    // nor a box.
    return player.Count(EnumRewardType::R_GOODS, RulesOfWishes(player)["callItem"].Int()) > 0 ||
           !LeftBoxes(player).empty() ||
           (MinesLeft(player) > 0 && DevAlliances::Membership(player)["rank"].Int() == AllianceLeaderRank);
}

void ShowWishBoxes(DevPlayer& player) {
    if (AreRewardsDue(player)) return;  // the wishes are over
    // The boxes stay until the rewards begin. After that the check above keeps new ones from
    // appearing.
    DevHunt::Scatter(player, {{"t", EnumTileType::NEWYEAR_WISH}, {"stamina", 5}, {"taken", 0}}, boxesOnTheMap,
                     RunningActivity(player, wishId)["rwdTime"].Long());
}

}  // namespace Wishes
}  // namespace

DevValue DevFestivals::TellWishBox(DevPlayer& viewer, const DevValue& box) {
    const DevValue& rules = Wishes::RulesOfWishes(viewer);
    return {{"n_y_w",
             {{"item_id", rules["collected"].Text()},
              {"g_n", box["taken"]},
              {"t_n", rules["piecesOfABox"]},
              {"st", box["stamina"]},
              {"rwd", rules["boxRewards"]}}}};
}

void DevFestivals::OpenWishBox(DevPlayer& lord, const Team& team, const DevValue& box) {
    using namespace Wishes;
    DevWorld world(lord);
    const DevValue& rules = RulesOfWishes(lord);
    const int32_t piecesTaken = box["taken"].Int() + 1;
    // The score and the collected item come with each march, whether or not it empties the box.
    StateOfWishes(lord)["score"] += scoreOfABox;
    DevRewards rewards{DevReward::Goods(rules["collected"].Int(), 1)};
    // With 3 pieces, the first two marches put the box back with 1 and 2 taken. The third gets the
    // box's own rewards as well, and the box is removed.
    if (piecesTaken < rules["piecesOfABox"].Int()) {
        world.Put(box.With({{"taken", piecesTaken}}));
    } else {
        Append(rewards, FromRecords(rules["boxRewards"]));
        world.Remove(box["i"].Long());
        // New boxes are asked for as soon as one is empty, not only at the next login.
        ShowWishBoxes(lord);
    }
    DevReports::TellHunt(lord, *team[0], box, 0, {{"goods", lord.Give(rewards)}});
    DevHunt::GoHome(lord, team);
}

DevValue DevFestivals::TellWishBeast(DevPlayer& viewer, const DevValue& beast) {
    using namespace Wishes;
    return {{"n_y_w",
             {{"aid", beast["alliance"]},
              {"a_a_n", beast["rallies"]},
              {"a_s_l", ralliesOfABeast},
              {"a_s_n", scoreOfARally},
              {"rwd", RulesOfWishes(viewer)["beastRewards"]}}}};
}

void DevFestivals::CheckWishBeast(DevPlayer& lord, const DevValue& beast) {
    using namespace Wishes;
    // The daily limit isn't applied to neighbours, and StrikeWishBeast doesn't count their attacks
    // either.
    if (lord.IsNeighbour()) return;
    // An attack is counted only when it strikes, so marches on their way must be added. With a
    // limit of 5, 3 attacks done and 2 under way, the next is refused.
    const int32_t coming = DevMarches::CountUnderWay(lord, EnumTileType{beast["t"].Int()});
    if (AttacksToday(lord).Int() + coming >= RunningActivity(lord, wishId)["a_m_l"].Int())
        throw DevError("new_year_wish25");  // "You have no attacks on the beast left today."
}

void DevFestivals::StrikeWishBeast(DevPlayer& lord, const Team& team, const DevValue& beast) {
    using namespace Wishes;
    DevWorld world(lord);
    // This rally is included: a beast with 2 behind it reaches 3 now and is removed, while one
    // with fewer goes back with the new count.
    const int32_t rallies = beast["rallies"].Int() + 1;
    if (rallies < ralliesOfABeast)
        world.Put(beast.With({{"rallies", rallies}}));
    else
        world.Remove(beast["i"].Long());
    // Members of a rally can belong to different lords, so each march is rewarded and reported to
    // its own. The rewards follow the rules of the lord who leads the strike.
    for (DevValue* march : team) {
        DevPlayer& hunter = DevMarches::LordOf(lord.Server, *march);
        const DevValue goods = hunter.Give(FromRecords(RulesOfWishes(lord)["beastRewards"]));
        DevReports::TellHunt(hunter, *march, beast, 0, {{"goods", goods}});
        // A neighbour keeps the goods and gets the report, but no score, no counted attack and no
        // push.
        if (hunter.IsNeighbour()) continue;
        StateOfWishes(hunter)["score"] += scoreOfARally;
        AttacksToday(hunter) += 1;
        // Sent after the count has gone up, so that his client shows this attack too.
        hunter.Push("push.new.year.wish.monster.att", {{"c", AttacksToday(hunter)}});
    }
    DevHunt::GoHome(lord, team);
}

void AddNewYearWishHandlers(DevServer& server) {
    using namespace Wishes;
    server.Handle("new.year.wish.panel", TellPanel);
    server.Handle("new.year.wish.score.reward", ClaimBox);
    MailWhatIsLeft(server, wishId, LeftBoxes);
    server.Handle("new.year.wish.alliance.rank", TellRanks);
    server.Handle("new.year.wish.call", CallBeast);
    server.Handle("new.year.wish.al.resource.create", PlaceMine);
    // Pays by the ranking of alliances, unlike the boxes, which depend on a player's own score.
    DevRankings::PayRanks(server, wishId, [](DevPlayer& player) {
        return DevRankings::WithRewards(AllianceRankingOf(player, WishScore), RulesOfWishes(player)["rankRewards"]);
    });
    OnActivityLogin(server, wishId, [](DevPlayer& player, DevValue& element, DevValue&) {
        // The login carries the number of attacks used today, so the client knows it before the
        // first push.
        element.Merge({{"a_m_t", AttacksToday(player).Int()}, {"bulb", HasWish(player)}});
        ShowWishBoxes(player);
    });
}
