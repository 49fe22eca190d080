#pragma once
// Here he chooses a given number of treasures from each pool.

#include "ui/alerts/UIAlertBody.h"

namespace BattlefieldTreasure {

class BattlefieldTreasureActivity;

class ActivityBattlefieldTreasureSelectView : public UIAlertBody {
public:
    ActivityBattlefieldTreasureSelectView();
    static void Open();  // with nothing chosen. Without pools it asks for them instead

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();
    void OnClickConfirm();

    const Ref<BattlefieldTreasureActivity> mActivity;
    Ref<Node> mInfoList;
    Ref<StyledText> mLblTip;
};

}  // namespace BattlefieldTreasure
