#pragma once
// The book's page: its entries, and the track of rewards for their number.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardBar;
class ScrollArea;
class UIHotImage;

namespace ToyHandBook {

class ToyHandBook;
struct ToyHandBookRwdModel;

class ToyHandBookView : public UIItem {
public:
    ToyHandBookView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshCollections();
    void ShowRewards();
    void OnClickCollection(int index);
    void OnClickReward(const ToyHandBookRwdModel& stage);

    const Ref<ToyHandBook> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    std::vector<Ref<UIHotImage>> mNormalCollections;
    std::vector<Ref<Node>> mSlots, mLightCollections, mItemButtons;
    RefList<StyledText> mNames;
    Ref<StyledText> mHandBookCount;
    Ref<RewardBar> mRewardBar;
    Ref<ScrollArea> mBook;
    bool mWasAtFoot = false;  // the book has been scrolled to its foot, where it begins
};

}  // namespace ToyHandBook
