#pragma once
// Here he chooses a given number of treasures from each pool.

#include "ui/alerts/UIAlertBody.h"

namespace BattlefieldTreasure {

class BattlefieldTreasureActivity;
struct TreasurePoolModel;

class ActivityBattlefieldTreasureSelectView : public UIAlertBody {
public:
    ActivityBattlefieldTreasureSelectView();
    // Begins with nothing chosen. Before the pools have come, it only asks the server for them.
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();
    void Pick(TreasurePoolModel& pool, int32_t treasureId);
    void OnClickConfirm();

    const Ref<BattlefieldTreasureActivity> mActivity;
    Ref<Node> mPools, mConfirmButton;
    Ref<StyledText> mTotalChosenCount;
};

}  // namespace BattlefieldTreasure
