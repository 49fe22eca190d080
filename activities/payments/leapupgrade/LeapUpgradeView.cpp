#include "activities/payments/leapupgrade/LeapUpgradeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/leapupgrade/LeapUpgrade.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/views/ItemPriceButton.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/lists/UICenterTableViewCtrl.h"

namespace LeapUpgrades {

namespace {

class LeapUpgradeCell : public UIItem {
public:
    void Binding(const Ref<LeapUpgradeModel>& data) {
        constexpr float cardSide = 80;
        constexpr size_t mostCards = 6;  // the last one opens the full list
        const bool isHQ = data->UpgradeType == EnumLeapUpgradeType::HQ;
        mBg->SetHotImageId(isHQ ? "LeapUpgradeBG_1" : "LeapUpgradeBG_2");
        mLayer3D->SetActive(isHQ);
        if (isHQ) mLayer3D->ShowSkin(PersonalDecoProvider::DEFAULT_HQ_Skin_ID, data->TargetLv);
        mLblTip->SetText(data->GetTipStr());
        mRewardList->SetActive(data->NeedShowRwd());
        mRewardList->SetRewards(data->Rwd, cardSide, mostCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Stage/mBg", mBg)("Stage/m_layer3D", mLayer3D)("mLblTip", mLblTip)("reward_list", mRewardList);
    }

    Ref<UIHotImage> mBg;
    Ref<HQSkin3DView> mLayer3D;
    Ref<StyledText> mLblTip;
    Ref<RewardCardRow> mRewardList;
};

}  // namespace

LeapUpgradeView::LeapUpgradeView() : mActivity(GetActivity<LeapUpgrade>()) {}

void LeapUpgradeView::OnBind(Binder& node) {
    const auto turn = [this](int32_t pages) { mTableView->CenterTableView()->SetCurIndex(mCurIdx + pages); };
    node("mNodeTime", mNodeTime)("mContent/mTableView", mTableView)("mContent/mEmpty", mEmpty);
    node("mContent/mBtnLeft", mBtnLeft, [turn] { turn(-1); })("mContent/mBtnRight", mBtnRight, [turn] { turn(1); });
    node("Bottom/mBtnItem", mBtnItem, &LeapUpgradeView::OnClickBuyForItems)("Bottom/mBtnMoney", mBtnMoney);
}

void LeapUpgradeView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mBtnMoney->SetUp(*mActivity, {this, &LeapUpgradeView::OnClickBuyForMoney});
    mTableView->BindingComponents();
    mTableView->CenterTableView()->AddCurIndexChangeActionOut({this, &LeapUpgradeView::OnEntryChanged});
    mActivity->ModelsChanged.Subscribe({this, &LeapUpgradeView::RefreshView}).AddTo(Disposables());
    OnEntryChanged(0);
    mActivity->GetViewData();
}

void LeapUpgradeView::RefreshView() {
    mEntries = mActivity->GetShowList();
    mEmpty->SetActive(mEntries.empty());
    ShowRows<LeapUpgradeCell>(mTableView->CenterTableView(), mEntries);
    mTableView->CenterTableView()->SetInitIndex(FirstShown());
    OnEntryChanged(FirstShown());
}

// The entry that he has just bought, else the next one that he hasn't reached.
int32_t LeapUpgradeView::FirstShown() const {
    auto found = std::ranges::find(mEntries, mLastBoughtId, &LeapUpgradeModel::Id);
    if (found == mEntries.end()) found = std::ranges::find(mEntries, false, &LeapUpgradeModel::IsReached);
    return static_cast<int32_t>(std::min(found - mEntries.begin(), std::max<ptrdiff_t>(std::ssize(mEntries) - 1, 0)));
}

void LeapUpgradeView::OnEntryChanged(int32_t idx) {
    mCurIdx = idx;
    mBtnLeft->SetActive(idx > 0);
    mBtnRight->SetActive(idx + 1 < std::ssize(mEntries));
    const Ptr<LeapUpgradeModel> entry = idx < std::ssize(mEntries) ? mEntries[idx].Raw() : nullptr;
    const bool isForItems = entry && entry->PayType == EnumLeapUpgradePayType::Item;
    mBtnItem->SetActive(isForItems);
    mBtnMoney->SetActive(entry && !isForItems);
    if (isForItems) {
        mBtnItem->SetPrice({.ItemId = entry->ItemId, .Count = entry->ItemNum, .IsNeverWithheld = true});
        mBtnItem->Button()->SetInteractable(!entry->IsBought);
        // "Sold out"
        mBtnItem->Button()->SetButtonLabelString(Lang::GetString(entry->IsBought ? "161001" : "TradingLine_Buy"));
    } else if (entry) {
        mBtnMoney->Show({.PackId = entry->IapId, .Left = entry->IsBought ? 0 : 1});
    }
}

void LeapUpgradeView::OnClickBuyForItems() {
    if (!mBtnItem->CheckPrice()) return;
    mLastBoughtId = mEntries[mCurIdx]->Id;
    mActivity->BuyIapByItem(mLastBoughtId);
}

// He pays for the entry that he pressed, even if the list has moved by then.
void LeapUpgradeView::OnClickBuyForMoney(const PackOffer& offer) {
    const Ref<LeapUpgradeModel> entry = mEntries[mCurIdx];
    const auto buy = [this, offer, entry] {
        mLastBoughtId = entry->Id;
        mActivity->BuyIapByMoney(entry->Id, [offer] { offer.Buy(); });
    };
    const Ptr<BuildingModel> mainBuilding = City().getMaxLvBuildByType(EnumBuildingType::MAIN);
    if (entry->UpgradeType == EnumLeapUpgradeType::VIP || !mainBuilding ||
        mainBuilding->OperationType == EnumServerOpType::NORMAL)
        return buy();
    // "A job is under way on your Command Center. It ends when the..."
    UIManager::CreateConfirmAlert(Lang::GetString(165931, entry->TargetLv), {this, buy});
}

}  // namespace LeapUpgrades
