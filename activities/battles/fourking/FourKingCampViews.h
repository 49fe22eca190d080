#pragma once
// The matrix of kingdoms with the camps that hold them, and below it what the player can buy.

#include "ui/core/UIObject.h"

namespace FourKings {

class FourKingActivity;

class ActivityFourKingCampView : public UIItem {
public:
    ActivityFourKingCampView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<FourKingActivity> mActivity;
    Ref<Node> mCamps, mBuffs;
};

}  // namespace FourKings
