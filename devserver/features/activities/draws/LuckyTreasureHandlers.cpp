// The lucky treasure. Achievements count the searches of this run of the event.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Format.h"

namespace {

// Sells searches for maps, each search drawing from a pool, and rewards the number of searches
// with achievements that include an item of the player's choice. SearchTreasure raises "draws",
// from which StatusOfAchievement derives the status for the page, the claim, the red dot and the
// mail for what is left. ChooseTreasure saves a choice in "picked", and ClaimTreasure needs it and
// notes the achievement in "taken".
constexpr int32_t luckyTreasureId = 57203;

const DevValue& RulesOfTreasure(DevPlayer& player) { return std::as_const(player.Kingdom())["luckyTreasure"]; }

// These values go to the client as "reward_status", so their order must stay as it is.
enum AchievementStatus : int32_t { ClaimableAchievement, RunningAchievement, ClaimedAchievement };

AchievementStatus StatusOfAchievement(const DevValue& state, const DevValue& rule) {
    // Checked first, because "draws" stays at or above the goal after the claim. With a goal of
    // 10, nine searches are running and ten are claimable, until the id is in "taken".
    if (state["taken"].Contains(rule["id"])) return ClaimedAchievement;
    return state["draws"].Int() < rule["goal"].Int() ? RunningAchievement : ClaimableAchievement;
}

// Its choices are numbered from 1 on.
DevValue TellAchievement(DevPlayer& player, const DevValue& rule) {
    const DevValue& state = ActivityState(player, luckyTreasureId);
    const DevValue* picked = state["picked"].Find("id", rule["id"]);
    // Capped for the page: 37 searches towards a goal of 30 are told as 30.
    const int32_t goal = rule["goal"].Int(), done = std::min(state["draws"].Int(), goal);
    DevValue choices = DevValue::List();
    for (const DevValue& item : rule["choices"]) {
        const int32_t choiceId = choices.Size() + 1;
        // Without a choice "picked" is null, and no item is marked.
        choices.Add({{"t_id", choiceId}, {"picked", picked && (*picked)["t_id"].Int() == choiceId}, {"value", item}});
    }
    return {{"id", rule["id"]},         {"progress", done},
            {"accomplish", goal},       {"reward_status", StatusOfAchievement(state, rule)},
            {"reward", rule["reward"]}, {"ra", choices}};
}

DevValue TellTreasure(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = RulesOfTreasure(player);
    DevValue randoms = DevValue::List(), achievements = DevValue::List();
    // The cost is told as the item and its count: if the map were item 700, a search for five of
    // them would say "700;5".
    for (const DevValue& search : rules["maps"])
        randoms.Add({{"id", search["id"]}, {"cost", Format("{0};{1}", rules["map"].Int(), search["maps"].Int())}});
    for (const DevValue& rule : rules["achievements"]) achievements.Add(TellAchievement(player, rule));
    return {{"ra", rules["pool"]}, {"randoms", randoms}, {"achievements", achievements}};
}

DevValue SearchTreasure(DevPlayer& player, const SFSObject& body) {
    DevValue rules = RulesOfTreasure(player);
    DevValue& state = ActivityState(player, luckyTreasureId);
    const DevValue& search = rules["maps"].Get("id", body.GetInt("id"));
    player.Take({DevReward::Goods(rules["map"].Int(), search["maps"].Int())});
    DevValue found = DevValue::List();
    for (int32_t i = 0; i < search["times"].Int(); ++i) found.Add(OneOf(rules["pool"]));
    // Counts the single searches, not the requests: an offer with ten "times" is paid once, draws
    // ten times from the same pool, so finds can repeat, and moves each achievement on by ten.
    state["draws"] += search["times"].Int();
    return {{"ra", player.Give(FromRecords(found))}};
}

DevValue ChooseTreasure(DevPlayer& player, const SFSObject& body) {
    DevValue rules = RulesOfTreasure(player);
    const DevValue id = body.EnsureGetUtfString("id");
    rules["achievements"].Get("id", id)["choices"].At(body.GetInt("t_id") - 1);  // it must be there
    // Saves the number, not the item. The item is looked up in the rules when the reward is given,
    // so the order of the choices must not change during a run.
    ActivityState(player, luckyTreasureId)["picked"].Ensure("id", id)["t_id"] = body.GetInt("t_id");
    return DevValue::Object();
}

// The fixed reward plus the chosen item. Choices count from 1, so choice 2 is the item at index 1.
DevRewards RewardsOfAchievement(const DevValue& rule, int32_t choice) {
    DevRewards rewards = FromRecords(rule["reward"]);
    const DevValue item = rule["choices"].At(choice - 1);
    rewards.push_back(DevReward::Goods(item["id"].Int(), item["num"].Int()));
    return rewards;
}

DevValue ClaimTreasure(DevPlayer& player, const SFSObject& body) {
    DevValue rules = RulesOfTreasure(player);
    DevValue& state = ActivityState(player, luckyTreasureId);
    const DevValue id = body.EnsureGetUtfString("id");
    DevValue& rule = rules["achievements"].Get("id", id);
    // Unlike in CollectUnclaimedAchievements, there is no default of 1 here: a claim relies on an
    // earlier ChooseTreasure.
    const int32_t choice = state["picked"].Get("id", id)["t_id"].Int();
    // Also thrown while the goal isn't reached yet, not just after a claim.
    if (StatusOfAchievement(state, rule) != ClaimableAchievement) throw DevError("L00005");  // "Claimed"
    state["taken"].Add(id);
    return {{"ra", player.Give(RewardsOfAchievement(rule, choice))}};
}

// Where he hasn't chosen, he gets the first.
DevRewards CollectUnclaimedAchievements(DevPlayer& player) {
    // This just reads the state and adds nothing to "taken", so a second call would return the
    // same rewards again.
    const DevValue& state = ActivityState(player, luckyTreasureId);
    DevRewards unclaimed;
    for (const DevValue& rule : RulesOfTreasure(player)["achievements"]) {
        const DevValue* picked = state["picked"].Find("id", rule["id"]);
        if (StatusOfAchievement(state, rule) == ClaimableAchievement)
            Append(unclaimed, RewardsOfAchievement(rule, picked ? (*picked)["t_id"].Int() : 1));
    }
    return unclaimed;
}

// On his page, too, the dot means that he can pay for each kind of search, not just for one.
bool CanPayForEachSearch(DevPlayer& player) {
    const DevValue& rules = RulesOfTreasure(player);
    const auto canPay = [&](const DevValue& search) {
        return player.Has({DevReward::Goods(rules["map"].Int(), search["maps"].Int())});
    };
    // Each cost is compared with all his maps, not with what the other searches would leave: for
    // searches of 1 and 10 maps he needs 10, not 11.
    return std::ranges::all_of(rules["maps"], canPay);
}

bool HasAchievementToClaim(DevPlayer& player) {
    const DevValue& state = ActivityState(player, luckyTreasureId);
    return std::ranges::any_of(RulesOfTreasure(player)["achievements"], [&](const DevValue& rule) {
        return StatusOfAchievement(state, rule) == ClaimableAchievement;
    });
}

}  // namespace

void AddLuckyTreasureHandlers(DevServer& server) {
    server.Handle("luck.treasure.panel", TellTreasure);
    server.Handle("luck.treasure.random", SearchTreasure);
    server.Handle("luck.treasure.select", ChooseTreasure);
    server.Handle("luck.treasure.take.achievement", ClaimTreasure);
    MailWhatIsLeft(server, luckyTreasureId, CollectUnclaimedAchievements);
    OnActivityLogin(server, luckyTreasureId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = CanPayForEachSearch(player) || HasAchievementToClaim(player);
    });
}
