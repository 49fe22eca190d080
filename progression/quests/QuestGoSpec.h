#pragma once
// Which jump leads to where a task is done.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class IQuestJumper : public Counted {
public:
    virtual void Goto() = 0;
};

namespace QuestGoSpec {
inline Ref<IQuestJumper> GetQuestJumper(int32_t jumpId, int32_t param) { return Unbuilt(); }  // none: there is no way
}  // namespace QuestGoSpec
