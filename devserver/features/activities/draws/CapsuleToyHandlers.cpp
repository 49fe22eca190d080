// The capsule machine. A batch holds each reward of the pool once; an hour after the last one was drawn the next batch
// begins. An open page isn't told: it stays empty until he opens it again.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"

namespace {

constexpr int32_t capsuleToysId = 57242;
constexpr int64_t msUntilRefill = HourMs;

const DevValue& RulesOfCapsules(DevPlayer& player) { return std::as_const(player.Kingdom())["capsules"]; }

// Says for each reward of the pool whether it was drawn.
DevValue& DrawnCapsules(DevPlayer& player) {
    DevValue& state = ActivityState(player, capsuleToysId);
    const int32_t count = RulesOfCapsules(player)["pool"].Size();
    if (state["emptyUntil"].Long() > 0 && state["emptyUntil"].Long() <= player.Now())
        state.Merge({{"emptyUntil", int64_t{0}}, {"batch", state["batch"].Int() + 1}, {"ids", DevValue::List()}});
    while (state["ids"].Size() < count) state["ids"].Add(0);
    return state["ids"];
}

DevValue TellCapsules(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfCapsules(player), &drawn = DrawnCapsules(player);
    return {{"r_m", drawn.Size()},
            {"r_r", static_cast<int32_t>(std::ranges::count(drawn, DevValue(0)))},
            {"item", Format("{0};{1}", rules["token"].Int(), rules["tokens"].Int())},
            {"b_n", ActivityState(player, capsuleToysId)["batch"]},
            {"ra", rules["pool"]},
            {"ids", drawn}};
}

DevValue DrawCapsule(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = RulesOfCapsules(player);
    DevValue& drawn = DrawnCapsules(player);
    std::vector<int32_t> left;
    for (int32_t i = 0; i < drawn.Size(); ++i)
        if (drawn.At(i).Int() == 0) left.push_back(i);
    if (left.empty()) throw DevError("gacha_soldout");
    const int32_t token = rules["token"].Int();
    player.Take({DevReward::Goods(token, rules["tokens"].Int())});
    const int32_t place = left[Random::Range(0, static_cast<int32_t>(left.size()))];
    drawn.At(place) = 1;
    if (left.size() == 1) ActivityState(player, capsuleToysId)["emptyUntil"] = player.Now() + msUntilRefill;
    return TellCapsules(player, body)
        .With({{"reward", player.Give(FromRecords(DevValue::List({rules["pool"].At(place)})))},
               {"item_info", player.Item(token)}});
}

}  // namespace

void AddCapsuleToyHandlers(DevServer& server) {
    server.Handle("egg.twisting.panel", TellCapsules);
    server.Handle("egg.twisting.random", DrawCapsule);
}
