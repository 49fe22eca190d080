#pragma once
// What the towers have earned while the player was away.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;
class Text;
struct TDHangUpInfoModel;

class TDHangUpAlertView : public UIAlertBody {
public:
    static void Open(const TDHangUpInfoModel& model, Callback<> closed);

private:
    void OnBind(Binder& node) override;

    Ref<Text> mTimeAway, mLimitHint;
    Ref<RewardCardRow> mRewards;
};
