#pragma once
// The board's page, and the window around it that its building opens.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class Image;
class ScrollArea;
class UIHotImage;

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
    Ref<ActivityCommonTimeNode> mTime;
    Ref<ScrollArea> mScrollView;
    // By place on the board: its picture, the glow if he can activate it, and the button until he has.
    std::vector<Ref<UIHotImage>> mPictures;
    std::vector<Ref<Image>> mGlows;
    std::vector<Ref<Node>> mSlots, mButtons;
    std::vector<Ref<Node>> mStarPlaces;  // as many as there are things to collect
    std::vector<Ref<Node>> mStars;       // one for each activated place
    RefList<StyledText> mNames;
    Ref<Image> mBox;
};

class LinkCollectionView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
};

}  // namespace LinkCollection
