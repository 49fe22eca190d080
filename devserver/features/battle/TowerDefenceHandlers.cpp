// The tower defence is played on the client. The server keeps its save, books its food, and pays for stages and for
// time. "td_info" has the stage that he plays ("c_l") and the highest that he has won ("m_l").
#include "devserver/DevHandlers.h"
#include "towerdefence/system/SaveData.h"
#include "towerdefence/tables/BattleBeans.h"

namespace {

DevValue TowerRules(DevPlayer& player) { return player.Server.Read({"towerdefence"}, player.Kind); }

// Rewards that grow with the stage: {"id", "count", "more", "from"}.
DevRewards TowerRewards(const DevValue& list, int32_t stage, int64_t times = 1) {
    DevRewards rewards;
    for (const DevValue& each : list)
        if (stage >= each["from"].Int() && times > 0)
            rewards.push_back(
                DevReward::ById(each["id"].Int(), (each["count"].Long() + each["more"].Long() * stage) * times));
    return rewards;
}

// A time that the towers have earned in: its seconds, and the intervals that it is paid for.
struct EarningTime {
    int64_t Idle = 0, Paid = 0;
    bool IsLong = false;  // worth telling
};

// Counts each whole interval since the last time once. A player who has fought gets the full rate, as his client has
// counted; so do the first idle minutes, and the rest pays less.
EarningTime TakeTime(DevPlayer& player, bool hasFought, int64_t until) {
    const DevValue rules = TowerRules(player);
    const int64_t interval = rules["interval"].Long();
    DevValue& paidAt = player.Kept["td"]["paid_at"];
    if (paidAt.IsNone()) paidAt = player.Now();
    const int64_t idle = std::max<int64_t>(until - paidAt.Long(), 0) / 1000 / interval * interval;
    paidAt += idle * 1000;

    const int64_t counted = hasFought ? idle : std::min(idle, rules["most_idle_time"].Long()),
                  fought = hasFought ? idle : std::min(counted, rules["fighting_time"].Long());
    return {idle, (fought + (counted - fought) / rules["idle_divisor"].Long()) / interval, idle > fought};
}

// Pays for that time, and returns the idle information.
DevValue PayTime(DevPlayer& player, int32_t stage, const EarningTime& time) {
    const DevValue rules = TowerRules(player);
    const DevValue rewards = player.Give(TowerRewards(rules["income"], stage, time.Paid));

    DevValue drops = DevValue::List();
    for (int32_t level : TD::t_mapBean::GetKeys()) {
        const DevValue drop{{"p_t", rules["interval"].Int()},
                            {"l_r", player.Kept["td"]["paid_at"]},
                            {"rwd", AsRecords(TowerRewards(rules["income"], level))}};
        drops.Add({{"level", level}, {"d_l_s", DevValue::List({drop})}});
    }
    return {{"d", time.IsLong}, {"m_t", rules["most_idle_time"]}, {"dr", time.Idle}, {"rwd", rewards}, {"d_l", drops}};
}

// A gold rush doubles what a new stage pays.
bool IsGoldRush(const SFSObject& body) {
    for (const DevValue& skill : DevValue(body.GetSFSArray("battle_skills")))
        if (skill["st"].Int() == static_cast<int32_t>(EnumBattleSkillType::DoubleMoney)) return skill["slt"].Int() > 0;
    return false;
}

// Takes the data that "td.save" and "td.through" have in common.
DevValue TakeTowerSave(DevPlayer& player, const SFSObject& body) {
    const int32_t stage = body.EnsureGetInt("l");
    const int64_t spent = body.EnsureGetInt("c_d"), back = body.EnsureGetInt("g_d");
    if (stage > player["td_info"]["m_l"].Int() + 1 || !TD::t_mapBean::GetConfig(stage) || spent < 0 || back < 0)
        throw DevError("td_bad_save");

    const DevValue earned = PayTime(player, stage, TakeTime(player, /*hasFought=*/true, player.Now()));
    player.Give({{EnumRewardType::R_FOOD, back}});
    // The client has built with it already, so this can't be refused.
    player.Take({{EnumRewardType::R_FOOD, std::min(spent, player.Count(EnumRewardType::R_FOOD))}});
    player["td_info"]["c_l"] = stage;
    for (const char* key : {"turrets", "world_skills", "battle_skills"}) player.Kept["td"][key] = body.GetSFSArray(key);
    player.Raise("td.counted", {{"e_s", body.GetSFSArray("e_s")}});
    return earned;
}

DevValue EnterTowers(DevPlayer& player, const SFSObject&) {
    player["newAccount"] = false;  // the next login tells it
    const int32_t stage = player["td_info"]["c_l"].Int();
    const int64_t leftAt = player.Kept["td"]["left"].Long();
    player.Kept["td"].Remove("left");
    const int64_t paidBefore = leftAt ? TakeTime(player, /*hasFought=*/false, leftAt).Paid : 0;
    EarningTime away = TakeTime(player, /*hasFought=*/false, player.Now());
    away.Paid += paidBefore;
    const DevValue idle = PayTime(player, stage, away);
    return player.Kept["td"]
        .Only({"turrets", "world_skills", "battle_skills"})
        .With(player["td_info"])
        .With({{"h_i", idle}, {"resource", player.Resources()}});
}

// After an elite stage he plays on. What that time has earned is in the stock, so it isn't due once more.
DevValue SaveTowers(DevPlayer& player, const SFSObject& body) {
    const DevValue earned = TakeTowerSave(player, body);
    return {{"h_i", earned}, {"resource", player.Resources()}};
}

// A stage pays when it is won for the first time.
DevValue EndStage(DevPlayer& player, const SFSObject& body) {
    DevValue reply{{"h_i", TakeTowerSave(player, body)}};
    DevValue& progress = player["td_info"];
    const int32_t stage = body.EnsureGetInt("l");
    if (body.EnsureGetBool("win") && stage > progress["m_l"].Int()) {
        progress["m_l"] = stage;
        progress["c_l"] = stage + 1;
        const bool isBoss = TD::t_mapBean::GetConfig(stage)->t_boss == 1;
        const DevValue rewards = TowerRules(player)[isBoss ? "boss" : "first_win"];
        reply["ra"] = player.Give(TowerRewards(rewards, stage, IsGoldRush(body) ? 2 : 1));
        player.Raise("td.won", {{"stage", stage}});
    }
    return reply.With({{"resource", player.Resources()}});
}

}  // namespace

void AddTowerDefenceHandlers(DevServer& server) {
    // At his next start they tell for how long he was away, and all that he gets: also what they had earned before
    // that, while he was in his city.
    server.On("all.done", [](DevPlayer& player, const DevValue&) { player.Kept["td"]["here"] = player.Now(); });
    server.On("login", [](DevPlayer& player, const DevValue&) {
        if (DevValue& towers = player.Kept["td"]; towers.Has("here")) towers["left"] = towers["here"];
    });
    server.Handle("td.enter", EnterTowers);
    server.Handle("td.save", SaveTowers);
    server.Handle("td.through", EndStage);
}
