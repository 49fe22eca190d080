// The fighter lottery. After enough draws at a machine he gets its big reward along with the prizes.
//
// At a machine he has drawn "h_c" of the "m_c" times that lead to the big reward, "m_r". "c_n" says what one draw costs
// in tokens ("c_i"), and what several cost. Prizes come from "p_r"; "d_r" are those on the page.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t fighterLotteryId = 57244;

// The board repeats the prizes.
DevValue TellMachines(DevPlayer& player, const SFSObject&) {
    constexpr int32_t places = 20;
    DevValue machines = player.Kingdom()["fighterLottery"];
    for (DevValue& machine : machines) {
        machine["h_c"] = ActivityState(player, fighterLotteryId)[machine["id"].Text()].Int();
        machine["d_r"] = DevValue::List();
        for (int32_t i = 0; i < places; ++i) machine["d_r"].Add(machine["p_r"].At(i % machine["p_r"].Size()));
    }
    return {{"b", machines}};
}

DevValue DrawAtMachine(DevPlayer& player, const SFSObject& body) {
    DevValue machine = player.Kingdom()["fighterLottery"].Get("id", body.EnsureGetUtfString("id"));
    const int32_t times = body.EnsureGetInt("r"), token = machine["c_i"].Int(), goal = machine["m_c"].Int();
    DevValue& drawn = ActivityState(player, fighterLotteryId)[machine["id"].Text()];
    const auto kinds = ParsePairs(machine["c_n"].Text());
    const auto kind = std::ranges::find(kinds, times, &std::pair<int32_t, int32_t>::first);
    if (kind == kinds.end()) throw DevError("toy_arcade_2");  // "Each machine has prizes of its own. Tokens pay..."
    player.Take({DevReward::Goods(token, kind->second)});

    DevValue prizes = DevValue::List();
    for (int32_t i = 0; i < times; ++i) prizes.Add(OneOf(machine["p_r"]));
    DevRewards rewards = FromRecords(prizes);
    drawn += times;
    if (goal > 0 && drawn.Int() >= goal) {
        drawn -= goal;
        Append(rewards, FromRecords(machine["m_r"]));
    }
    return {{"ra", player.Give(rewards)}, {"item_info", player.Item(token)}};
}

}  // namespace

void AddFighterLotteryHandlers(DevServer& server) {
    server.Handle("arcade.hegemony.panel", TellMachines);
    server.Handle("arcade.hegemony.random", DrawAtMachine);
    OnActivityLogin(server, fighterLotteryId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = false;
        for (const DevValue& machine : std::as_const(player.Kingdom())["fighterLottery"])
            for (const auto& [times, tokens] : ParsePairs(machine["c_n"].Text()))
                if (player.Has({DevReward::Goods(machine["c_i"].Int(), tokens)})) element["bulb"] = true;
    });
}
