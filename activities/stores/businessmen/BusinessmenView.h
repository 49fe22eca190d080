#pragma once
// The merchant's goods: a window of its own, and a tab of the stores.

#include "ui/bars/UIActionBarBaseView.h"

namespace Businessmen {

class BusinessmenActivity;

class BusinessmenSubView : public UIItem {
public:
    BusinessmenSubView();
    void SetResVisble(bool visible) { mResNode->SetActive(visible); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowGoods();
    void OnClickRefresh();

    const Ref<BusinessmenActivity> mActivity;
    Ref<Node> mReadyNode, mWaitNode, mScrollNode, mResNode;
    Ref<CountdownLabel> mLabelTime;
    Ref<StyledText> mLabelNum;
    Ref<IconNumberButton> mBtnRefresh;
    Ref<StyledButton> mBtnFreeRefresh;
};

class BusinessmenView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override { node("mContent", mContent); }
    void OnInitializeComponent() override;

    Ref<Node> mContent;
};

}  // namespace Businessmen
