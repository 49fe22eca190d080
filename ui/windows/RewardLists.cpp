/*
 * Fills the windows and rows that show rewards: cards for what was just received, the gold
 * animation, a tip about one item, and lists of a pack's content. Each class first binds its
 * nodes, some then add a card to a bound place, and only after that may data be set, since the
 * setters use those nodes and cards unchecked. A tap on a row of the pack list leads to its
 * listener, which by default opens the tip. The alert for received items keeps its list, because
 * its button later looks the same items up in the bag.
 */
#include "ui/windows/RewardLists.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/time/Timer.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/core/UIManager.h"
#include "ui/items/ItemCards.h"
#include "ui/lists/Rows.h"
#include "ui/style/StyledText.h"

// ---- what was received ----

void UIGetRewardsAlert::OnBind(Binder& node) {
    node("", &UIGetRewardsAlert::CloseContainer);  // wherever he taps
    // One node supplies two parts: the scroll area, and the layout element that sets its height.
    node("mItemList", mScroll);
    node("mItemList", mListSize);
    node("mItemList/Viewport/Content", mContent);
    node("Btn", mUsePart);
    node("Btn/UseBtn", &UIGetRewardsAlert::OnUse);
    node("txtTapContinueTip", mTapTip, &UIGetRewardsAlert::CloseContainer);
}

void UIGetRewardsAlert::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mTapTip, {Idientify_Index_Enum::Uigetrewardsalert_7050});
}

void UIGetRewardsAlert::SetRewardList(const ItemPresenterInfoList& list) {
    constexpr int32_t cardColumns = 4, mostCardLines = 3;
    constexpr float cardLineHeight = 182;
    // An empty list changes nothing: earlier cards, height and button stay as they are.
    if (list.empty()) return;
    const int32_t count = static_cast<int32_t>(list.size());
    // Rounds up to whole lines and stops at three. 5 cards give (5 + 3) / 4 = 2 lines, a height of
    // 364; 13 cards would need 4 lines and get 3, a height of 546.
    const int32_t lines = std::min((count + cardColumns - 1) / cardColumns, mostCardLines);
    mListSize->SetPreferredSize(1, cardLineHeight * lines);
    // Scrolling is on only from the 13th card, when the cards no longer fit into three lines.
    mScroll->SetEnabled(count > cardColumns * mostCardLines);
    // Removes the cards of an earlier call, so the list can be set again.
    RemoveSubitemsFromNode(mContent);
    for (const Ref<ItemPresenterInfo>& info : list)
        AddSubitemToNode<ItemCardWithNameAndNumber>(mContent)->SetContext(info,
                                                                          EnumPresenterStyle::BorderIconOnlyStyle);
    mRewards = list;
    // The button appears if at least one reward is an item that can be used in succession; rewards
    // of other kinds don't count.
    mUsePart->SetActive(std::ranges::any_of(list, [](const Ref<ItemPresenterInfo>& info) {
        Ptr<ItemInfo> item = Cast<ItemInfo>(info);
        return item && item->CanContinuousUsing();
    }));
}

// What came out of a box may be a box again.
void UIGetRewardsAlert::OnUse() {
    // Copied before closing, because the window and its mRewards may go away with the container.
    // From there on only local variables are used.
    const ItemPresenterInfoList received = mRewards;
    CloseContainer();
    Ptr<ItemSystem> items = Systems().Item();
    if (!items) return;
    for (const Ref<ItemPresenterInfo>& info : received) {
        Ptr<ItemInfo> got = Cast<ItemInfo>(info);
        // A reward only describes what was received. What gets used is the bag's own item with the
        // same id, so a reward that isn't an item, or isn't found in the bag, is passed over.
        Ptr<ItemInfo> item = got ? items->BagItemManager().EnsureGetItemById(got->Config->Id) : nullptr;
        if (item && item->CanUsing() && item->CanContinuousUsing())
            items->GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag");
    }
}

void UIGetRewardsAlert::OnDestroy() {
    UIItem::OnDestroy();
    OnDestroyListen();
}

// ---- gold ----

void UIGetGoldenAlert::OnBind(Binder& node) {
    node("BG", mBackground);
    node("BG/mBtnConfirm", &UIGetGoldenAlert::CloseContainer);
    node("E_UI_GetGolden/E_UI_GetGolden_Anm", mAnimation);
}

void UIGetGoldenAlert::OnInitializeComponent() {
    constexpr double shineDuration = 2.2;  // seconds
    mBackground->SetActive(false);
    // The timer is tied to the view's disposables, so it ends with the view and doesn't call into
    // one that is gone.
    Timer::After(shineDuration, {this, &UIGetGoldenAlert::ShowPanel}).AddTo(Disposables());
}

void UIGetGoldenAlert::ShowPanel() { mBackground->SetActive(true); }

// Skips the wait. The timer keeps running, and when it fires it merely activates a panel that is
// already shown.
void UIGetGoldenAlert::ShowNoAnimation() {
    mAnimation->SetActive(false);
    ShowPanel();
}

// ---- one thing ----

void QiandaoTips::OnBind(Binder& node) {
    node("m_mainNode/mNodeContent/m_picNode", mPicturePlace);
    node("m_mainNode/mNodeContent/CCStackPanel/m_nameLabel", mName);
    node("m_mainNode/mNodeContent/CCStackPanel/m_descNode/m_desLabel", mDescription);
}

void QiandaoTips::OnInitializeComponent() {
    mCard = AddSubitemToNode<ItemPresenter>(mPicturePlace);
    mCard->SetClickListener([] {});  // without one, a tap would open another tip
}

void QiandaoTips::Open(const Ref<ItemPresenterInfo>& itemInfo) { OpenAlert<QiandaoTips>()->SetData(itemInfo); }

void QiandaoTips::SetData(const Ref<ItemPresenterInfo>& itemInfo) {
    mCard->SetContext(itemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
    mName->SetText(itemInfo->Name());
    mDescription->SetText(itemInfo->Desc());
}

// ---- a row ----

void RewardListCommonCell::OnBind(Binder& node) {
    node("CCLayer/m_nodeChest", mCardPlace);
    node("CCLayer/m_labDes", mItemName);
    node("CCLayer/m_labCount", mCount);
}

void RewardListCommonCell::OnInitializeComponent() {
    mCard = AddSubitemToNode<ItemPresenter>(mCardPlace);
    // The card takes on the size of its place, so that has to be bound already.
    mCard->SetSize(mCardPlace->Size());
}

void RewardListCommonCell::Binding(const Ref<ItemPresenterInfo>& data, int) {
    mCard->SetContext(data, EnumPresenterStyle::BorderIconOnlyStyle);
    // The lambda holds its own reference to the data and reads OnRewardClicked only at the tap, so
    // a listener set after binding still takes effect.
    mCard->SetClickListener({this, [this, data] { OnRewardClicked(data); }});
    mItemName->SetText(data->Name());
    mCount->SetText(std::to_string(data->Count.Value()));
}

// ---- what is in a pack ----

void RewardListCommon::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/Title/mLblTitle", mTitle);
    node("AlertViewContentTemplate1/Content", mListSize);
    node("AlertViewContentTemplate1/Content/mNodeList", mRewardRows);
}

Ref<RewardListCommon> RewardListCommon::Open(const std::string& title, const ItemPresenterInfoList& rewardList) {
    constexpr int32_t listHeight = 322;
    // The window is opened first, since SetData needs its bound nodes.
    Ref<RewardListCommon> body = OpenAlert<RewardListCommon>();
    body->SetData(title, listHeight, rewardList);
    return body;
}

void RewardListCommon::SetData(const std::string& textString, int32_t contentHeight,
                               const ItemPresenterInfoList& rewardList) {
    mTitle->SetText(textString);
    mListSize->SetMinSize(1, static_cast<float>(contentHeight));
    ShowRows<RewardListCommonCell>(mRewardRows, rewardList);
}

// ---- over a button ----

void RewardMoreItemListView::OnBind(Binder& node) {
    node("NodeTrans/TableView", mItems);
    node("NodeTrans/NodeBottom/ConfirmBtn", mConfirmButton, &RewardMoreItemListView::OnConfirm);
}

void RewardMoreItemListView::SetData(const ItemPresenterInfoList& list, Callback<> callBack) {
    // Must come before the move below, after which callBack no longer tells whether there was one.
    mConfirmButton->SetActive(static_cast<bool>(callBack));
    mOnConfirmed = std::move(callBack);
    ShowRows<GoldExchangeItemInfoCell>(mItems, list);
}
