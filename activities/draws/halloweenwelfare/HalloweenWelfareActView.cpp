/*
 * Shows the board of chests with the number left and the time to the next board, and a window with
 * the chests that were taken. The page asks for the board when it opens and redraws whenever the
 * activity's BoardChanged fires. A tap on a closed chest goes from its cell to the activity, and
 * the result comes back as a new board, so no cell changes its own state. The history window is
 * filled once, when it opens.
 */
#include "activities/draws/halloweenwelfare/HalloweenWelfareActView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/draws/halloweenwelfare/HalloweenWelfareActivity.h"
#include "activities/framework/ActivitySkins.h"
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
        mChest = chest;
        // Both parts are set each time, because a cell that is bound anew may have shown a chest
        // in the other state.
        mRewards->SetActive(!chest->IsClosed());
        mChestButton->SetActive(chest->IsClosed());
        constexpr int32_t pictures = 3;
        if (!chest->IsClosed()) return mRewards->SetRewards(ContentOf(*chest), /*side=*/110);
        if (chest->Group < 0 || chest->Group >= pictures) return;  // the cell keeps its last picture
        // Groups count from 0 and pictures from 1, so group 2 takes halloween_chest3, followed by
        // the festival's text.
        const std::string sprite = Format("halloween_chest{0}{1}.png", chest->Group + 1, mActivity->Info.Festival);
        mChestButton->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeReward", mRewards)("mRewardBtn", mChestButton, &HalloweenWelfareActCell::OnClickReward);
    }

    void OnClickReward() {
        // IsGetReward came with the last board, so a second try on the same board is turned down
        // here without a request.
        if (mActivity->IsGetReward) return ToastOf(101278);  // "You have claimed this already. Come back..."
        mActivity->SendGetRewardCmd(mChest->RewardIndex);
    }

    const Ref<HalloweenWelfareActivity> mActivity;
    Ref<HalloweenWelfareActModel> mChest;
    Ref<RewardCardRow> mRewards;
    Ref<AdvancedImage> mChestButton;
};

// ---- who has taken what ----

class HalloweenWelfareRecordCell : public UIItem {
public:
    void Binding(const Ref<HalloweenWelfareActModel>& chest) {
        // The taker's id decides whether there is a head to show. Without one the row has the text
        // for a free chest in place of a name.
        const bool isTaken = !chest->Uid.empty();
        mRewards->SetRewards(ContentOf(*chest), /*side=*/80);
        mHead->SetActive(isTaken);
        if (!isTaken) return mTakerName->SetText(Lang::GetString("halloween_chest_free"));
        mHead->SetPlayerInfo(chest->Uid, chest->PicVer);
        // With the abbreviation "ABC" and the name "Ann" the row reads "(ABC)Ann"; without an
        // abbreviation, just the name.
        mTakerName->SetText(AsTyped(chest->Abbr.empty() ? chest->Name : Format("({0}){1}", chest->Abbr, chest->Name)));
    }

private:
    void OnBind(Binder& node) override { node("Head", mHead)("m_infoTTF", mTakerName)("mNodeReward", mRewards); }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mTakerName;
    Ref<RewardCardRow> mRewards;
};

class HalloweenWelfareRecordView : public UIAlertBody {
    void OnBind(Binder& node) override { node("m_listContainer", mTakenChests)("m_listContainer/Empty", mEmpty); }
    void OnInitializeComponent() override {
        // Read once: a board that arrives while the window is open appears in it only after it is
        // opened again.
        const RefList<HalloweenWelfareActModel>& taken = GetActivity<HalloweenWelfareActivity>()->TakenChests;
        ShowRows<HalloweenWelfareRecordCell>(mTakenChests, taken);
        mEmpty->SetActive(taken.empty());
    }

    Ref<TableView> mTakenChests;
    Ref<Node> mEmpty;
};

}  // namespace

// ---- the page ----

HalloweenWelfareActView::HalloweenWelfareActView() : mActivity(GetActivity<HalloweenWelfareActivity>()) {}

void HalloweenWelfareActView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/HotImage", mPoster)("Top/Counts/m_canGetCountLb", mCountLeft);
    node("Top/Counts/m_timeLb", mTimeLeft)("mScrollView", mChests)("mScrollView/BusyIndicator", mBusyIndicator);
    node("Bottom/mRewardHistoryBtn", [] { OpenAlert<HalloweenWelfareRecordView>(); });
}

void HalloweenWelfareActView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mTimeLeft->Pattern = Lang::GetString(101310) + "{0}";  // "New chests in "
    // Counts all of the activity's requests, so the sign also shows while a chest is being opened.
    const auto showBusy = [this](int32_t underWay) { mBusyIndicator->SetActive(underWay > 0); };
    mActivity->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    // Subscribed before the request below, so that its reply finds the page listening.
    mActivity->BoardChanged.Subscribe({this, &HalloweenWelfareActView::RefreshView}).AddTo(Disposables());
    mActivity->SendHalloweenWelfareInfoCmd();
}

void HalloweenWelfareActView::RefreshView() {
    const HalloweenWelfareActivity& event = *mActivity;
    // "Left: "
    mCountLeft->SetText(
        Format("{0}{1}/{2}", Lang::GetString(161393), event.TotalCount - event.AlreadyCount, event.TotalCount));
    // When the time has run out, the activity asks for the next board, and the reply comes back
    // here through BoardChanged. The callback is bound to the activity and not to this page.
    AskForNext(*mTimeLeft, event.RefreshTimestamp, event,
               {mActivity, &HalloweenWelfareActivity::SendHalloweenWelfareInfoCmd});
    // Open and closed chests are in one list; each cell decides by IsClosed() which of its two
    // parts it shows.
    ShowRows<HalloweenWelfareActCell>(mChests, event.Chests);
}

}  // namespace HalloweenWelfare
