#pragma once
// The event's page: the troops of the alliance, and the ranking.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;

namespace BigSmash {

class BigSmashActivity;

class BigSmashMainView : public UIItem {
public:
    BigSmashMainView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabBtn(int32_t index);
    void ShowTroops();
    void ScrollToInviter();
    void BtnBottomClick();
    void JoinTroop(const std::string& troopId);

    const Ref<BigSmashActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTabBtn;
    Ref<Node> mContent1, mContent2, mTextContent;
    Ref<StyledText> mText1;
    Ref<TableView> mTableView;
    Ref<StyledButton> mBtnBottom;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace BigSmash
