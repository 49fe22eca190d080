#pragma once
// The list of attacks on the boss and their rewards. Also used for the new year's bosses.

#include "ui/alerts/UIAlertBody.h"

enum class EnumRTSGameType;

namespace RobotBoss {

class RTSActivityBossBattleRecordView : public UIAlertBody {
public:
    static void Open(EnumRTSGameType gameType, const std::string& newYearBoss = "");

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRecords();

    Ref<Node> mText, mRecords;
};

}  // namespace RobotBoss
