// Gems are merged while the list of all 2,000 is open: the reply may cost ten times one sort of them.

#include "devserver/DevValue.h"
#include "devserver/GameAtHome.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/test/Beside.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentAllGemView.h"
#include "player/profession/gems/AgentGemControl.h"

#pragma clang diagnostic ignored "-Wdeprecated-declarations"  // inside std::stable_sort

namespace {

constexpr int32_t gemCount = 2000;

// The gem that the reply tells of changes each time; the others are as they were.
SFSObject ReplyWith(int32_t gems, int32_t level) {
    // Gem 0 takes its last part from the level, the others from their index alone, so two replies
    // of the same size differ in gem 0 only. Gem 1, for example, gets 180101 + 700 + 3 = 180804 in
    // both.
    DevValue list = DevValue::List();
    for (int32_t i = 0; i < gems; ++i)
        list.Add({{"uuid", "gem-" + std::to_string(i)},
                  {"sid", 180101 + i * 7 % 12 * 100 + (i == 0 ? level : i * 13 % 5)},
                  {"slot", 0}});
    return DevValue{{"gems", list}, {"ea", DevValue::List({{{"e", "1011"}, {"v", 1.f}}})}}.ToObject();
}

void GemsAreMergedInTheOpenList(benchmark::State& state) {
    GameAtHome game;
    AgentGemControl& gems = PlayerAgents().AgentGemControl;
    gems.UpdateGemInfos(ReplyWith(gemCount, 0));
    // The list is opened and one frame run before the comparison starts, so the first drawing
    // isn't part of it.
    AgentAllGemView::Open();
    Engine::RunFrame();
    // Kept in the order of the uuids. The sort below works on a copy, so it starts from this order
    // each time.
    const AgentGems unsorted = [&] {
        AgentGems list;
        for (int32_t i = 0; i < gemCount; ++i) list.push_back(gems.GetGemInfoByUuid("gem-" + std::to_string(i)));
        return list;
    }();
    // Built ahead, so that the loop applies replies without also paying for making them.
    const SFSObject replies[] = {ReplyWith(static_cast<int32_t>(state.range(0)), 1),
                                 ReplyWith(static_cast<int32_t>(state.range(0)), 2)};
    int turn = 0;
    Beside(
        state,
        [&] {
            // The index flips before use: level 2 comes first, then 1, then 2 again. Gem 0 thus
            // differs from its last state on each turn.
            const SFSObject& reply = replies[turn ^= 1];
            gems.UpdateGemInfos(reply);
            gems.UpdateGemEffects(reply);
            gems.UpdateAllGemEquipInfos();
            // Published last, so that whoever listens reads gems, effects and equipment that are
            // already updated.
            MessageBroker::Publish(AgentGemMessage{EnumAgentMessage::Upgrade});
        },
        [&] {
            AgentGems list = unsorted;
            std::ranges::stable_sort(list,
                                     [](const auto& a, const auto& b) { return AgentGemControl::Sort(*a, *b) < 0; });
        });
}
// One run has a reply with a single gem, the other a reply with all 2,000.
BENCHMARK(GemsAreMergedInTheOpenList)->Arg(1)->Arg(gemCount)->Unit(benchmark::kMillisecond);

}  // namespace
