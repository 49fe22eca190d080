#pragma once
// Who has hurt the boss, and what it brought. A new year's bosses have such a list, too.

#include "ui/alerts/UIAlertBody.h"

enum class EnumRTSGameType;

namespace RobotBoss {

class RTSActivityBossBattleRecordView : public UIAlertBody {
public:
    RTSActivityBossBattleRecordView() { SetAsset("rts"); }
    static void Open(EnumRTSGameType gameType, const std::string& newYearBoss = "");

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRecords();

    Ref<Node> m_lblDesc, mRecords;
};

}  // namespace RobotBoss
