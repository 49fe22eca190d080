#pragma once
// What others need of the festivals' events, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

class ActivityVote : public GameActivity<DefaultActivityInfo> {
public:
    void ShowView(const std::string& articleId) { Unbuilt(); }
};
