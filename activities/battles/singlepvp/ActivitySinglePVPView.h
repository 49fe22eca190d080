#pragma once
// The page of the war of single players: its hours, his team, the way into a match, the ranks' rewards, the shop.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class SFSObject;

namespace SinglePvp {

class ActivitySinglePVP;

class ActivitySinglePVPView : public UIItem {
public:
    ActivitySinglePVPView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab();
    void ShowClock();
    void RefreshView();
    void RefreshShop();
    void OnBtnGo();
    void OnQueued(const SFSObject& reply);

    const Ref<ActivitySinglePVP> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mNodeTabBtn;
    std::vector<Ref<Node>> mContents;
    Ref<StyledText> mLblClock, mLblStages, mLblRank, mLblPointNum;
    SerialDisposable mPoints;
    Ref<StyledButton> mBtnGo;
    Ref<TableView> mRankRwdTableView, mNodeExchangeList;
};

}  // namespace SinglePvp
