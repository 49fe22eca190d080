#pragma once
// "Strike-Back": its fights' data are in RTSStrikeBackContainer (battle/modes/strikeback/), with their windows.

#include "activities/framework/GameActivity.h"

namespace StrikeBack {

class StrikeBackActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

class RTSStrikeBackActivity : public GameActivity<StrikeBackActivityInfo> {
public:
    using GameActivity::GameActivity;

    bool CanShow() override;
    std::string GetUnlockTips() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
};

}  // namespace StrikeBack
