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
    void OnTableViewIdxChange(int32_t idx);
    void BuyIapByMoney(const PackOffer& offer);
    void BuyIapByItem();

    const Ref<LeapUpgrade> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UICenterTableViewCtrl> mTableView;
    Ref<Node> mBtnLeft, mBtnRight, mEmpty;
    Ref<ItemPriceButton> mBtnItem;
    Ref<PackButton> mBtnMoney;
    RefList<LeapUpgradeModel> mDatas;
    int32_t mCurIdx = 0;
    std::string mLastBoughtId;  // bought on this page; stays in the middle
};

}  // namespace LeapUpgrades
