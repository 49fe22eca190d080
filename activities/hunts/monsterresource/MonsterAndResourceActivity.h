#pragma once
// "Hidden Treasures": monsters and some fields of the map hold an item of the event while it runs. Its page leads to
// the monsters.

#include <set>

#include "activities/framework/GameActivity.h"
#include "progression/quests/jumps/QuestJumpers.h"

namespace MonsterResource {

struct MonsterAndResourceDataCom : ActivityInfo {
    void ParseFrom(const SFSObject& data) override;

    int32_t ShowItem = 0;
    std::vector<int32_t> ResourceFlag;  // last digits of the locations that take part
    std::set<int32_t> ResourceFlagSet;  // all that were ever told
};

struct MonsterAndResourceModel {
    const char *Poster, *Monster;  // pictures
    const char *Title, *Desc;      // keys
    EnumTileType Target;
    FindLevelType Level;
};

class MonsterAndResourceActivity : public GameActivity<MonsterAndResourceDataCom> {
public:
    using GameActivity::GameActivity;

    static const std::vector<MonsterAndResourceModel>& Models();
    bool HasResource(int64_t locationId) const {  // while it runs
        return State() == EnumActivityState::Open && Info.ResourceFlagSet.contains(locationId % 10);
    }

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
};

}  // namespace MonsterResource
