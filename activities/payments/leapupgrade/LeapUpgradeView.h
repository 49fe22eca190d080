#pragma once
// The page that sells levels, an entry at a time.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ItemPriceButton;
class PackButton;
class UICenterTableViewCtrl;
struct PackOffer;

namespace LeapUpgrades {

class LeapUpgrade;
struct LeapUpgradeModel;

class LeapUpgradeView : public UIItem {
public:
    LeapUpgradeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    int32_t FirstShown() const;
    void ShowButtonsOf(int32_t idx);
    void ShowPriceInItems(const LeapUpgradeModel& entry);
    void OnClickBuyForMoney(const PackOffer& offer);
    void OnClickBuyForItems();

    const Ref<LeapUpgrade> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UICenterTableViewCtrl> mPages;
    Ref<Node> mLeftButton, mRightButton, mEmptyHint;
    Ref<ItemPriceButton> mBuyForItemsButton;
    Ref<PackButton> mBuyForMoneyButton;
    RefList<LeapUpgradeModel> mEntries;
    int32_t mShownEntry = 0;
    std::string mLastBoughtId;  // bought on this page; stays in the middle
};

}  // namespace LeapUpgrades
