#include "activities/draws/halloweenwelfare/HalloweenWelfareActView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/draws/halloweenwelfare/HalloweenWelfareActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace HalloweenWelfare {

namespace {

// Empty for an item that this client doesn't know.
ItemPresenterInfoList ContentOf(const HalloweenWelfareActModel& chest) {
    const Ref<ItemPresenterInfo> item = RewardItemFactory::CreateRewardItem(chest.ItemId, chest.Num);
    return item ? ItemPresenterInfoList{item} : ItemPresenterInfoList();
}

class HalloweenWelfareActCell : public UIItem {
public:
    HalloweenWelfareActCell() : mActivity(GetActivity<HalloweenWelfareActivity>()) {}

    void Binding(const Ref<HalloweenWelfareActModel>& chest) {
        mData = chest;
        mNodeReward->SetActive(!chest->IsClosed());
        mRewardBtn->SetActive(chest->IsClosed());
        if (!chest->IsClosed()) return mNodeReward->SetRewards(ContentOf(*chest), 110);
        if (chest->Group < 0 || chest->Group > 2) return;  // no picture for it: the cell keeps the one that it has
        const std::string sprite = Format("halloween_chest{0}{1}.png", chest->Group + 1, mActivity->Info.Festival);
        mRewardBtn->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeReward", mNodeReward)("mRewardBtn", mRewardBtn, &HalloweenWelfareActCell::OnClickReward);
    }

    void OnClickReward() {
        if (mActivity->IsGetReward) return ToastOf(101278);  // "You have claimed this already. Come back..."
        mActivity->SendGetRewardCmd(mData->RewardIndex);
    }

    const Ref<HalloweenWelfareActivity> mActivity;
    Ref<HalloweenWelfareActModel> mData;
    Ref<RewardCardRow> mNodeReward;
    Ref<AdvancedImage> mRewardBtn;
};

// ---- who has taken what ----

class HalloweenWelfareRecordCell : public UIItem {
public:
    void Binding(const Ref<HalloweenWelfareActModel>& chest) {
        const bool isTaken = !chest->Uid.empty();
        mNodeReward->SetRewards(ContentOf(*chest), 80);
        mHead->SetActive(isTaken);
        if (!isTaken) return mInfoTTF->SetText(Lang::GetString("halloween_chest_free"));
        mHead->SetPlayerInfo(chest->Uid, chest->PicVer);
        mInfoTTF->SetText(AsTyped(chest->Abbr.empty() ? chest->Name : Format("({0}){1}", chest->Abbr, chest->Name)));
    }

private:
    void OnBind(Binder& node) override { node("Head", mHead)("m_infoTTF", mInfoTTF)("mNodeReward", mNodeReward); }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mInfoTTF;
    Ref<RewardCardRow> mNodeReward;
};

class HalloweenWelfareRecordView : public UIAlertBody {
    void OnBind(Binder& node) override { node("m_listContainer", mListContainer)("m_listContainer/Empty", mEmpty); }
    void OnInitializeComponent() override {
        const RefList<HalloweenWelfareActModel>& taken = GetActivity<HalloweenWelfareActivity>()->TakenChests;
        ShowRows<HalloweenWelfareRecordCell>(mListContainer, taken);
        mEmpty->SetActive(taken.empty());
    }

    Ref<TableView> mListContainer;
    Ref<Node> mEmpty;
};

}  // namespace

// ---- the page ----

HalloweenWelfareActView::HalloweenWelfareActView() : mActivity(GetActivity<HalloweenWelfareActivity>()) {}

void HalloweenWelfareActView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("Top/HotImage", mHotImage)("Top/Counts/m_canGetCountLb", mCanGetCountLb);
    node("Top/Counts/m_timeLb", mTimeLb)("mScrollView", mScrollView)("mScrollView/BusyIndicator", mBusyIndicator);
    node("Bottom/mRewardHistoryBtn", [] { OpenAlert<HalloweenWelfareRecordView>(); });
}

void HalloweenWelfareActView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    const std::string& poster = mActivity->Info.DisplayPoster;
    mHotImage->SetActive(!poster.empty());
    if (!poster.empty()) mHotImage->SetHotImageId(poster);
    mTimeLb->Pattern = Lang::GetString(101310) + "{0}";  // "New chests in "
    const auto showBusy = [this](int32_t underWay) { mBusyIndicator->SetActive(underWay > 0); };
    mActivity->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    mActivity->BoardChanged.Subscribe({this, &HalloweenWelfareActView::RefreshView}).AddTo(Disposables());
    mActivity->SendHalloweenWelfareInfoCmd();
}

void HalloweenWelfareActView::RefreshView() {
    const HalloweenWelfareActivity& event = *mActivity;
    // "Left: "
    mCanGetCountLb->SetText(
        Format("{0}{1}/{2}", Lang::GetString(161393), event.TotalCount - event.AlreadyCount, event.TotalCount));
    AskForNext(*mTimeLb, event.RefreshTimestamp, event,
               {mActivity, &HalloweenWelfareActivity::SendHalloweenWelfareInfoCmd});
    ShowRows<HalloweenWelfareActCell>(mScrollView, event.Chests);
}

}  // namespace HalloweenWelfare
