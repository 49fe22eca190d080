#pragma once
// The contents and the price of the track's pack, which unlocks the second reward of each level.

#include "ui/alerts/UIAlertBody.h"

class PackButton;
class RewardCardRow;

namespace GentleSecret {

class ActivityGentleSecretActivity;

class ActivityGentleSecretDialog : public UIAlertBody {
public:
    static void Open(const Ref<ActivityGentleSecretActivity>& activity);

private:
    void OnBind(Binder& node) override;
    void SetData(const Ref<ActivityGentleSecretActivity>& activity);

    Ref<StyledText> mName, mSuperName, mDescription;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBuyButton;
};

}  // namespace GentleSecret
