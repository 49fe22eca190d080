/*
 * The sub-view draws the goods and follows the activity's changes, while the window only hosts it
 * under an action bar of its own.
 */
#pragma once
// The trader's goods: a window of its own, and a tab of the stores.

#include "ui/bars/UIActionBarBaseView.h"

namespace Businessmen {

class BusinessmenActivity;

class BusinessmenSubView : public UIItem {
public:
    BusinessmenSubView();
    // Call it only after the part has been added to its parent, as mResourceBar is set in OnBind.
    void SetResourcesVisible(bool visible) { mResourceBar->SetActive(visible); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowGoods();
    void OnClickRefresh();

    const Ref<BusinessmenActivity> mActivity;
    // RefreshView keeps just one of mHerePart and mAwayPart active.
    Ref<Node> mHerePart, mAwayPart, mGroups, mResourceBar;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mRefreshesLeft;
    Ref<IconNumberButton> mRefreshButton;
    Ref<StyledButton> mFreeRefreshButton;
};

class BusinessmenView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override { node("mContent", mContent); }
    void OnInitializeComponent() override;

    Ref<Node> mContent;
};

}  // namespace Businessmen
