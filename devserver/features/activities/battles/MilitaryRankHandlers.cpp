// The military rank: what the lord's attributes have reached is paid in stages, and every few of these raise his rank.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

// Measures the lord against the stages in the kingdom's "militaryRank" rules and pays for those he
// has reached. RankPanel does the work for all: TellRankEffect marks which stages can be claimed,
// GradeOf turns the reached part into a letter, and both the bulb and the claim read the finished
// panel. A claim notes each stage by name in "claimed", and the number of entries there decides
// the rank, so nothing else may be put into it.
constexpr int32_t militaryRankId = 59170, stagesOfARank = 3;

const DevValue& RankRules(DevPlayer& player) { return player.Kingdom()["militaryRank"]; }
DevValue& RankOf(DevPlayer& player) { return player["playerInfo"]["military_rank"]; }

double ValueOf(DevPlayer& player, const DevValue& effect) {
    if (effect.Has("effect")) return EffectOn(player, GameEffect(effect["effect"].Int()));
    return static_cast<double>(DevTasks::Measure(player, effect, {}));
}

// The key of a stage in "claimed", counted from 0: the second stage of "eid" 7 is "7.1".
// TellRankEffect and the claim must name it alike, or paid stages could be claimed again.
std::string StageName(const DevValue& effect, int32_t stage) {
    return effect["eid"].Text() + "." + std::to_string(stage);
}

// "S" to "D", by the part of the stages that is reached.
std::string GradeOf(int32_t reached, int32_t stages) {
    constexpr const char* grades[] = {"D", "C", "B", "A", "S"};
    // Whole numbers round down: 7 of 9 stages are 28 / 9 = 3, an "A", and "S" at 4 needs all of
    // them. Without any stages the divisor is 1 and the grade "D".
    return grades[reached * 4 / std::max(stages, 1)];
}

// Counts claimed stages as well, so a claim doesn't lower the grade.
int32_t StagesReached(DevPlayer& player, const DevValue& effect) {
    const double value = ValueOf(player, effect);
    return static_cast<int32_t>(std::ranges::count_if(
        effect["section"], [value](const DevValue& threshold) { return value >= threshold.Double(); }));
}

DevValue TellRankEffect(DevPlayer& player, const DevValue& effect) {
    const DevValue& claimed = ActivityState(player, militaryRankId)["claimed"];
    const double value = ValueOf(player, effect);
    DevValue canClaim = DevValue::List();
    // The size of canClaim is the number of the present stage, because each threshold adds one
    // entry, true or false. At the third threshold two are in, and the name ends in ".2".
    for (const DevValue& threshold : effect["section"])
        canClaim.Add(value >= threshold.Double() && !claimed.Has(StageName(effect, canClaim.Size())));
    return effect.Only({"eid", "section", "link"}).With({{"value", value}, {"can_reward", canClaim}});
}

DevValue RankPanel(DevPlayer& player) {
    int32_t all = 0, allReached = 0;
    DevValue subjects = DevValue::List();
    for (const DevValue& rule : RankRules(player)["subjects"]) {
        int32_t reached = 0, stages = 0;
        DevValue effects = DevValue::List();
        for (const DevValue& effect : rule["effect"]) {
            effects.Add(TellRankEffect(player, effect));
            reached += StagesReached(player, effect);
            stages += effect["section"].Size();
        }
        subjects.Add({{"type", rule["type"]}, {"sub_score", GradeOf(reached, stages)}, {"effect", effects}});
        all += stages;
        allReached += reached;
    }
    // The top rank is what all stages together make: 31 stages give 31 / 3 = 10, and the odd one
    // raises nothing.
    return {{"name", player["user"]["name"]},
            {"register_time", player["user"]["registerTime"]},
            {"max_rank", RankOf(player).Int() >= all / stagesOfARank},
            {"rank_type", RankOf(player)},      // on the page
            {"cur_rank_type", RankOf(player)},  // in his profile, once he has claimed
            {"score", GradeOf(allReached, all)},
            {"subject", subjects}};
}

// Those of all subjects.
DevValue EffectsIn(const DevValue& panel) {
    DevValue effects = DevValue::List();
    for (const DevValue& subject : panel["subject"])
        for (const DevValue& effect : subject["effect"]) effects.Add(effect);
    return effects;
}

bool HasRankReward(DevPlayer& player) {
    return std::ranges::any_of(EffectsIn(RankPanel(player)),
                               [](const DevValue& effect) { return effect["can_reward"].Contains(true); });
}

// Claims all waiting stages at once.
DevValue ClaimRankRewards(DevPlayer& player, const SFSObject&) {
    DevValue& claimed = ActivityState(player, militaryRankId)["claimed"];
    int64_t stages = 0;
    // The panel is made once, before the loop, so writing to "claimed" doesn't change "can_reward"
    // on the way.
    for (const DevValue& effect : EffectsIn(RankPanel(player))) {
        int32_t stage = 0;
        for (const DevValue& canClaim : effect["can_reward"]) {
            if (canClaim.Bool()) claimed[StageName(effect, stage)] = true;
            stages += canClaim.Bool();
            // Moves on for stages that can't be claimed, too, since the number is part of the
            // name.
            ++stage;
        }
    }
    if (stages == 0) throw DevError("quest_not_complete");
    // Counts everything claimed so far, not just now: 4 before and 3 now make 7 / 3 = 2. std::max
    // keeps a higher rank that he already has.
    RankOf(player) = std::max(RankOf(player).Int(), static_cast<int32_t>(claimed.Size()) / stagesOfARank);
    // Every stage pays the same reward, here times the number just claimed.
    const DevValue records = player.Give(Multiplied(FromRecords(RankRules(player)["reward"]), stages));
    // Made after the writes, so the reply shows the new rank and the claimed stages as taken.
    return RankPanel(player).With({{"ra", records}});
}

}  // namespace

void AddMilitaryRankHandlers(DevServer& server) {
    server.Handle("power.guide.panel", [](DevPlayer& player, const SFSObject&) { return RankPanel(player); });
    server.Handle("power.guide.reward", ClaimRankRewards);
    server.Handle("power.guide.reward.check", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"have_reward", HasRankReward(player)}};
    });
    // The profile shows a rank only after the client has been sent one.
    OnActivityLogin(server, militaryRankId, [](DevPlayer& player, DevValue& element, DevValue&) {
        if (!player["playerInfo"].Has("military_rank")) RankOf(player) = 0;
        element["bulb"] = HasRankReward(player);
    });
}
