#pragma once
// The board's page, and the window around it that its building opens.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class Image;
class ScrollArea;

namespace LinkCollection {

class ActivityLinkCollection;
struct ActivityLinkCollectionItem;

class ActivityLinkCollectionView : public UIItem {
public:
    ActivityLinkCollectionView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ReloadView();
    void ShowSlot(size_t index, const ActivityLinkCollectionItem& item);
    void OnClickItem(int itemIdx);
    void OnClickReward();

    const Ref<ActivityLinkCollection> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<ScrollArea> mScrollView;
    std::vector<Ref<Image>> mBtnImages, mEffects;
    std::vector<Ref<Node>> mBtns, mStars;
    RefList<StyledText> mNames;
    Ref<Image> mBtnRwd;
};

class LinkCollectionView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
};

}  // namespace LinkCollection
