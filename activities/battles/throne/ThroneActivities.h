#pragma once
// "Throne War", "Kill Event" and "Kingdom Raid": the three events around the throne. They are listed before they begin,
// too; ActivityThroneController keeps their data.

#include "activities/battles/throne/KingScoreModels.h"
#include "activities/framework/GameActivity.h"

namespace Throne {

class ThroneActivity : public GameActivity<DefaultActivityInfo> {
public:
    ThroneActivity(const ActivityContext& context, EnumThroneType kind, const char* pushSuffix)
        : GameActivity(context), Kind(kind), mPushSuffix(pushSuffix) {}

    const EnumThroneType Kind;
    ActivityModel& Model() const;

    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    // The server tells the red dots of the other two only with the login's data.
    bool HearsBulbPush() const override { return Kind == EnumThroneType::Normal; }
    void OnAddPushCommandHandler() override;
    void ThroneActivityComplete(const SFSObject& result);     // his own
    void AllThroneActivityComplete(const SFSObject& result);  // his alliance's
    void ThroneActivityUpdate(const SFSObject& data);

    const std::string mPushSuffix;
};

class ActivityNormalThrone : public ThroneActivity {
public:
    explicit ActivityNormalThrone(const ActivityContext& context)
        : ThroneActivity(context, EnumThroneType::Normal, "") {}
};

class ActivityKillThrone : public ThroneActivity {
public:
    explicit ActivityKillThrone(const ActivityContext& context)
        : ThroneActivity(context, EnumThroneType::OneKill, ".one.kill") {}
};

class ActivityCrossKillThrone : public ThroneActivity {
public:
    explicit ActivityCrossKillThrone(const ActivityContext& context)
        : ThroneActivity(context, EnumThroneType::MoreKill, ".cross.kill") {}

    bool IsOpen() const { return Model().IsOpen(); }
    bool IsOpenAndContainKillBehaviour() const;  // defeating other servers' troops earns points now

private:
    void OnParseInitData(const SFSObject& data) override;
};

}  // namespace Throne
