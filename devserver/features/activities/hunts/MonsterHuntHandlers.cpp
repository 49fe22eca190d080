// While monsters and fields hold the event's item, each monster that he defeats and each field that he empties brings one.

#include "config/types/ResourceType.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t monsterHuntId = 57048;

void FindItem(DevPlayer& player, const DevValue& deed) {
    if (!IsActivityRunning(player, monsterHuntId)) return;
    const DevValue& event = RunningActivity(player, monsterHuntId);
    const std::vector<int32_t> fields = ParseNumbers(event["resource_flag"].Text());
    // The last digit of a field's place says whether it holds the item.
    const bool isField = deed["kind"].Text() == "gathered" && deed.Has("point") &&
                         std::ranges::count(fields, static_cast<int32_t>(deed["point"].Long() % 10)) > 0;
    if (!isField && deed["kind"].Text() != "monster") return;
    const int32_t item = event["show_item"].Int();
    player.Give({DevReward::Goods(item, 1)});
    player.PushItem(item, /*flash=*/true);
}

}  // namespace

void AddMonsterHuntHandlers(DevServer& server) { server.On("deed", FindItem); }
