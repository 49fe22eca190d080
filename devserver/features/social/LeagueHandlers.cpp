// The ranking's league: a section takes a week, and its last day is the closing phase.

#include <algorithm>

#include "devserver/DevHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/core/Sort.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

namespace {

// Keeps a player's standing in a weekly league and answers the ranking command from it. The state
// is one small record in player.Kept, and both the command and the score event reach it through
// LeagueOf, which creates it and, once the week has changed, settles the old section by mail. A
// section therefore ends when the player next earns listed points or opens the ranking, not by a
// timer. The scores of the others in his group are worked out from stored totals and the elapsed
// time.
constexpr int64_t sectionMs = 7 * DateTime::Day;
constexpr int64_t playedMs = sectionMs - DateTime::Day;

// What somebody with so many points in the whole section has by then. Each deed brings a multiple of 5.
int64_t LeaguePointsBy(int64_t elapsed, int64_t ofSection) {
    // Multiplies before dividing, since whole numbers would otherwise give 0 until the sixth day
    // is over. With 1000 points in the section, two days give 1000 * 2 / 6 = 333, rounded down to
    // 330.
    return ofSection * std::min(elapsed, playedMs) / playedMs / 5 * 5;
}

// The order of the fields matters: LeagueGroup fills them by position and TellLeague unpacks them
// by position.
struct LeaguePlayer {
    int64_t points;
    std::string uid;
};

// His group as it is so long after the section's beginning: by then the others have that part of their points.
std::vector<LeaguePlayer> LeagueGroup(DevPlayer& player, int64_t points, int64_t elapsed) {
    std::vector<LeaguePlayer> group{{points, player.GameUid}};
    const DevValue rules = player.Stored("league.rank.info");
    for (const DevValue& place : rules["totalRankReward"])
        if (const std::string uid = place["user_info"]["uid"].Text(); !uid.empty())
            group.push_back({LeaguePointsBy(elapsed, place["user_info"]["score"].Long()), uid});
    // The negated key puts the highest points first, and PlaceInLeague reads the place from this
    // order.
    SortByKey(group, [](const LeaguePlayer& each) { return -each.points; });
    return group;
}

int32_t PlaceInLeague(DevPlayer& player, int64_t points, int64_t elapsed) {
    const auto group = LeagueGroup(player, points, elapsed);
    // The search can't fail, since LeagueGroup always puts the player himself in.
    return static_cast<int32_t>(std::ranges::find(group, player.GameUid, &LeaguePlayer::uid) - group.begin()) + 1;
}

void EndLeagueSection(DevPlayer& player, DevValue& league) {
    DevValue rules = player.Stored("league.rank.info");
    const int64_t points = league["points"].Long();
    // Passing playedMs gives the others their final points, however late the section is settled.
    const int32_t place = PlaceInLeague(player, points, playedMs), places = rules["totalRankReward"].Size();
    constexpr int32_t highest = 7;
    const bool rises = place <= rules["top_rank"].Int() && league["stage"].Int() < highest;
    // With 50 places and a bottom_rank of 10, places 41 to 50 are among the last. Nobody falls
    // below stage 1.
    const bool isAmongLast = place > places - rules["bottom_rank"].Int() && league["stage"].Int() > 1;
    // In the high stages only a second bad section in a row costs him his stage.
    const bool isWarned =
        isAmongLast && league["stage"].Int() >= rules["keep_rank"].Int() && !league["isWarned"].Bool();
    // The decisions above read the stage, so it changes only now. With a keep_rank of 5, a bad
    // section at stage 5 just sets isWarned, and a second one in a row lowers him to 4 and clears
    // it.
    if (rises) league["stage"] += 1;
    if (isAmongLast && !isWarned) league["stage"] -= 1;
    league["isWarned"] = isWarned;
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", "rank_tab_league"},  // "League"
                       {"contents", rises ? Format("newrank_mail_desc1|{0}|{1}", points, league["stage"].Int())
                                          : Format("rank_mail_place|rank_tab_league|{0}", place)},
                       {"ra", rules["totalRankReward"].At(place - 1)["reward"]}});
}

// Pays for the stage that he has reached.
void EndLeagueSeason(DevPlayer& player, const DevValue& league) {
    const DevValue rules = player.Stored("league.rank.info");
    // If no record matches his stage, the mail goes out without a reward.
    const DevValue* stage = rules["sr"].Find("rank", league["stage"]);
    DevMails::Deliver(
        player, Mail::EnumMailType::MAIL_SYSTEM,
        {{"title", "rank_tab_league"},  // "League"
         {"contents", Format("newrank_mail_desc3|{0}|{1}", league["points"].Long(), league["stage"].Int())},
         {"ra", stage ? (*stage)["reward"] : DevValue()}});
}

// "number" of the section, his "stage" and his "points" in it.
DevValue& LeagueOf(DevPlayer& player) {
    DevValue& league = player.Kept["leagueSection"];
    const int64_t sectionNumber = player.Now() / sectionMs;
    if (league["number"] == sectionNumber) return league;
    const DevValue rules = player.Stored("league.rank.info");
    if (!league.Has("number")) {
        // A new record starts with the points he would have by now, counted from the section's
        // beginning or from his registration, whichever is later.
        const int64_t since = std::max(sectionNumber * sectionMs, player["user"]["registerTime"].Long());
        league = {{"stage", rules["section"]}, {"points", LeaguePointsBy(player.Now() - since, rules["ap"].Long())}};
    } else {
        EndLeagueSection(player, league);
        const int64_t ofSeason = rules["allSection"].Long();
        // Comes after EndLeagueSection, so that the season pays for the stage after the last rise
        // or fall. With 4 sections a season, going from section 11 to 12 ends one (2 < 3), from 9
        // to 10 doesn't (2 = 2).
        if (league["number"].Long() / ofSeason < sectionNumber / ofSeason) EndLeagueSeason(player, league);
        // Both mails report the points, so they can't be cleared earlier.
        league["points"] = int64_t{0};
    }
    league["number"] = sectionNumber;
    return league;
}

void EarnInLeague(DevPlayer& player, const DevValue& earned) {
    if (player.Stored("league.rank.info")["ac"].Text().find(earned["rule"].Text() + ":") == std::string::npos) return;
    DevValue& league = LeagueOf(player);
    if (player.Now() % sectionMs < playedMs) league["points"] += earned["points"].Long();
}

DevValue TellLeague(DevPlayer& player, const SFSObject&) {
    const DevValue ownLeague = LeagueOf(player);
    DevValue league = player.Stored("league.rank.info");
    const int64_t points = ownLeague["points"].Long(), begin = ownLeague["number"].Long() * sectionMs,
                  elapsed = player.Now() - begin;
    league.Merge({{"section", ownLeague["stage"]},
                  {"current_stage", static_cast<int32_t>(ownLeague["number"].Long() % league["allSection"].Long()) + 1},
                  {"ap", static_cast<int32_t>(points)},
                  {"r", PlaceInLeague(player, points, elapsed)},
                  {"count_down", begin + playedMs},
                  {"count_down_end", begin + sectionMs}});
    int32_t place = 0;
    for (const auto& [score, uid] : LeagueGroup(player, points, elapsed)) {
        DevPlayer& lord = player.Server.Player(uid);
        // Replaces only user_info, so each row keeps the reward that belongs to its place.
        league["totalRankReward"].At(place)["user_info"] =
            PublicInfo(lord)
                .Only({"name", "pic", "picVer", "abbr"})
                .With({{"uid", uid}, {"sid", DevCrossings::KingdomOf(lord)}, {"score", score}});
        ++place;
    }
    return league;
}

}  // namespace

void AddLeagueHandlers(DevServer& server) {
    server.Handle("league.rank.info", TellLeague);
    server.On("score.earned", EarnInLeague);
}
