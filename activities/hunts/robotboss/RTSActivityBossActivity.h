#pragma once
// "Robot Boss": for some days the whole kingdom fights against one robot, from the campaign's map. The robot's state is
// in RTSActivityBossContainer (battle/modes/).

#include "activities/framework/GameActivity.h"

namespace RobotBoss {

class RTSActivityBossActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    bool IsRunning() const;
};

class RTSActivityBossActivity : public GameActivity<RTSActivityBossActivityInfo> {
public:
    using GameActivity::GameActivity;

    void SendGetInfoCmd();
    bool CanShow() override;
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnAddPushCommandHandler() override;
};

}  // namespace RobotBoss
