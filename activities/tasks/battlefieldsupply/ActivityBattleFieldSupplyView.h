#pragma once
// The page of the supply crates.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace BattleFieldSupply {

class BattleFieldSupplyActivity;

class ActivityBattleFieldSupplyView : public UIItem {
public:
    ActivityBattleFieldSupplyView();

    void ShowGuideHand();  // points at a crate that he can claim

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowCrates();

    const Ref<BattleFieldSupplyActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mDaysSoFar;
    Ref<ActivityTaskList> mCrates;
    Ref<TableView> mTable;  // the table of m_infoList
};

void ShowGuideHand();  // does nothing unless its page is open

}  // namespace BattleFieldSupply
