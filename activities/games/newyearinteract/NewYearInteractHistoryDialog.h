/*
 * A dialog with one tab for received gifts and one for sent ones, which shows what the activity's
 * model holds when a tab is opened.
 */
#pragma once
// Who sent what to whom.

#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "ui/alerts/UIAlertBody.h"

namespace NewYearInteract {

class NewYearInteractHistoryDialog : public UIAlertBody {
public:
    NewYearInteractHistoryDialog();
    static void Open();

private:
    // In the order of the labels given to InitTabs.
    enum Tab { ReceivedTab, SentTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);

    const Ref<NewYearInteractActivity> mActivity;
    Ref<StyledTabView> mTabs;
    Ref<TableView> mRows;
    Ref<Node> mEmptyHint;
};

}  // namespace NewYearInteract
