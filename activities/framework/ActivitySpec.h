#pragma once
// Which class serves which type of event.

#include "activities/framework/GameActivity.h"

namespace ActivitySpec {
Ref<IGameActivity> GetActivityInstanceByType(const ActivityContext& context, EnumActivityEventType type);
}

// Used for every type without a class. It reads its info and keeps its state, but has no tab; a link to it opens an
// empty page.
class UnImplementActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    bool CanShow() override { return false; }
};
