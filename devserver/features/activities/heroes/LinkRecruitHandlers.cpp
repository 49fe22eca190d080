// While a poster shows heroes who join only now, the recruiting has their pool.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

void AddPoolOf(DevServer& server, int32_t activityId, const std::string& key) {
    OnActivityLogin(server, activityId, [key](DevPlayer& player, DevValue& element, DevValue&) {
        const DevValue& rules = std::as_const(player.Kingdom())["linkRecruit"][key];
        DevValue* pool = player[key].Find("aid", rules["aid"]);
        if (!pool) pool = &player[key].Add(rules);
        pool->Merge({{"st", element["startTime"]}, {"et", element["endTime"]}});
    });
    // His recruiting has the pools of his login, and asks for the others once it is told.
    server.On("activity.begins", [activityId](DevPlayer& player, const DevValue& event) {
        if (event["id"] == activityId) player.Push("push.hero.lottery.update", DevValue::Object());
    });
}

}  // namespace

void AddLinkRecruitHandlers(DevServer& server) {
    AddPoolOf(server, 57133, "linkage_hero");        // "Allied Heroes"
    AddPoolOf(server, 57164, "christmas2019_hero");  // "Anniversary Recruiting"
}
