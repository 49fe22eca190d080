#pragma once
// "Beast Hunt": hunting the beast of the new year. The page leads to the nearest one on the map.

#include "activities/framework/GameActivity.h"

namespace KillNian {

class KillNianActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
};

}  // namespace KillNian
