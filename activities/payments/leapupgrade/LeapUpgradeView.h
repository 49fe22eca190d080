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
    void OnEntryChanged(int32_t idx);
    void OnClickBuyForMoney(const PackOffer& offer);
    void OnClickBuyForItems();

    const Ref<LeapUpgrade> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UICenterTableViewCtrl> mTableView;
    Ref<Node> mBtnLeft, mBtnRight, mEmpty;
    Ref<ItemPriceButton> mBtnItem;
    Ref<PackButton> mBtnMoney;
    RefList<LeapUpgradeModel> mEntries;
    int32_t mCurIdx = 0;
    std::string mLastBoughtId;  // bought on this page; stays in the middle
};

}  // namespace LeapUpgrades
