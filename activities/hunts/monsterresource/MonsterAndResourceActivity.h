#pragma once
// "Hidden Treasures": while the event runs, monsters and some resource fields on the map drop its item. The page leads
// to the monsters.

#include <set>

#include "activities/framework/GameActivity.h"
#include "progression/quests/jumps/QuestJumpers.h"

namespace MonsterResource {

struct MonsterAndResourceDataCom : ActivityInfo {
    void ParseFrom(const SFSObject& data) override;

    int32_t ShowItem = 0;  // what they drop; 0: the server hasn't told
    // The last digits of the location ids that take part, as in the last message. Nobody reads these.
    std::vector<int32_t> ResourceFlag;
    std::set<int32_t> ResourceFlagSet;  // what the map asks: all that were ever sent, as they may come one by one
};

struct MonsterAndResourceModel {
    const char *Poster, *Monster;  // pictures
    const char *Title, *Desc;      // text keys
    EnumTileType Target;
    FindLevelType Level;
};

class MonsterAndResourceActivity : public GameActivity<MonsterAndResourceDataCom> {
public:
    using GameActivity::GameActivity;

    static const std::vector<MonsterAndResourceModel>& Models();
    bool HasResource(int64_t locationId) const {  // always false while the event doesn't run
        return State() == EnumActivityState::Open && Info.ResourceFlagSet.contains(locationId % 10);
    }

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
};

}  // namespace MonsterResource
