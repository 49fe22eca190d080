#pragma once
// The window to choose what he gives to make a pack cheaper: resources with sliders, and items from the bag.

#include "ui/bars/UIActionBarBaseView.h"

class CommonProgressBar;
class ItemInfo;

namespace Substitute {

class ActivitySubstituteActivity;
class DonationChoice;
struct ActivitySubstituteActivityGiftModel;

class ActivitySubstituteActivityChooseView : public UIActionBarBaseView {
public:
    ActivitySubstituteActivityChooseView();
    static void Open(const Ref<ActivitySubstituteActivityGiftModel>& gift);

private:
    enum TopTab { ResourcesTab, ItemsTab };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowGift(const Ref<ActivitySubstituteActivityGiftModel>& gift);
    void ShowContents();  // of the pack
    void RefreshProgress();
    void ShowTab(int32_t index);
    void ShowItemsOfType(int32_t index);
    void OnClickItem(const Ref<ItemInfo>& item);
    void OnClickBuy();
    void OnClickDonate();
    std::string QuestionBeforeDonating(int32_t points) const;  // empty: he needn't give anything
    std::string ChosenResources() const;                       // "Oil*500, Steel*20"

    const Ref<ActivitySubstituteActivity> mActivity;
    const Ref<DonationChoice> mChoice;
    Ref<ActivitySubstituteActivityGiftModel> mGift;
    Ref<UIHotImage> mGiftIcon;
    Ref<Slider> mProgress;
    Ref<StyledText> mPoints, mPrice;
    Ref<StyledButton> mBuyButton;
    Ref<StyledTabView> mTopTab, mTypeTab;
    Ref<Node> mItemPage, mEmptyHint;
    Ref<TableView> mResources, mItems;
    SerialDisposable mItemCount;  // the list follows the bag
};

}  // namespace Substitute
