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
    ~ActivityBattleFieldSupplyView() override;

    void ShowGuideHand();  // at what he can claim

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetView();

    const Ref<BattleFieldSupplyActivity> Activity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> m_titleLabel;
    Ref<ActivityTaskList> m_infoList;
    Ref<TableView> mTable;  // of the same
};

void ShowGuideHand();  // when its page is the open one

}  // namespace BattleFieldSupply
