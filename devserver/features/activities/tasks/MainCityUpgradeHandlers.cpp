// Rewards for levels of the Command Centre: a task for each.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t mainCityUpgradeId = 57076;

DevValue TellUpgrades(DevPlayer& player, const SFSObject&) {
    // Its page opens a day before it begins.
    const bool isAhead = IsActivityAhead(player, mainCityUpgradeId);
    DevValue levels = DevValue::List();
    for (const DevValue& task :
         isAhead ? ActivityRecord(player, mainCityUpgradeId)["tasks"] : DevTasks::Of(player, mainCityUpgradeId))
        levels.Add({{"lv", task["goal"]}, {"st", task["state"].Int()}, {"ra", task["reward"]}});
    return {{"info", levels}};
}

}  // namespace

void AddMainCityUpgradeHandlers(DevServer& server) {
    server.Handle("hq.upgrade.info", TellUpgrades);
    server.Handle("hq.upgrade.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"ra", DevTasks::Claim(player, mainCityUpgradeId, body.GetInt("lv"))}};  // a task's id is its level
    });
    OnActivityLogin(server, mainCityUpgradeId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const auto next = std::ranges::find_if(
            state["tasks"], [&](const DevValue& task) { return task["goal"].Int() > player.MainLevel(); });
        element["nlv"] = next == state["tasks"].end() ? 0 : (*next)["goal"].Int();
    });
}
