/*
 * Declares a page item that is tied to one activity for its whole life and keeps references to a
 * time display, a table and an empty hint.
 */
#pragma once
// The page of the mystery store.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace MysteryStore {

class ActivityMysteryStore;

class MysteryStoreView : public UIItem {
public:
    MysteryStoreView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityMysteryStore> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mPacks;
    Ref<Node> mEmptyHint;
};

}  // namespace MysteryStore
