#pragma once
// The tab of the rewards that he can exchange materials for.

#include "ui/core/UIObject.h"

namespace GhostRichman {

class ActivityGhostRichman;

class ActivityGhostRichmanRewardView : public UIItem {
public:
    ActivityGhostRichmanRewardView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();

    const Ref<ActivityGhostRichman> mActivity;
    Ref<TableView> mOffers;
};

}  // namespace GhostRichman
