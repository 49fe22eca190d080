#pragma once
// How long he has waited for a match, and with how many. It stays open until he gives up or the match begins.

#include "ui/alerts/UIAlertBody.h"

namespace SinglePvp {

class ActivitySinglePVP;

class ActivitySinglePVPReadyDialog : public UIAlertBody {
public:
    ActivitySinglePVPReadyDialog();
    void ShowPlayers(int32_t players);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowTime();
    void OnCancel();

    const Ref<ActivitySinglePVP> mActivity;
    int32_t mWaitSeconds = 0;
    Ref<StyledText> mPlayerCount, mWaitTime;
};

}  // namespace SinglePvp
