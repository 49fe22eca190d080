#pragma once
// Windows that show what was won, and what is in a pack.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenter.h"

class ClipPlayer;
class LayoutElement;
class ScrollArea;

// What the player has just received, as cards. A tap anywhere else closes it.
class UIGetRewardsAlert : public UIItem {
public:
    void SetRewardList(const ItemPresenterInfoList& list);
    Callback<> OnDestroyListen;

protected:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnDestroy() override;

private:
    void OnUse();

    ItemPresenterInfoList mRewards;
    Ref<ScrollArea> mScroll;
    Ref<LayoutElement> mListSize;
    Ref<Node> mContent, mUsePart, mTapTip;
};

// Gold has arrived: it shines for a while, then the button comes.
class UIGetGoldenAlert : public UIItem {
public:
    void ShowNoAnimation();

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowPanel();

    Ref<Node> mBackground;
    Ref<ClipPlayer> mAnimation;
};

// A tip about one thing: its card, name and text.
class QiandaoTips : public UIItem {
public:
    static void Open(const Ref<ItemPresenterInfo>& itemInfo);
    void SetData(const Ref<ItemPresenterInfo>& itemInfo);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<Node> mPicturePlace;
    Ref<StyledText> mName, mDescription;
    Ref<ItemPresenter> mCard;
};

class RewardListCommonCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& data, int index);
    Callback<Ref<ItemPresenterInfo>> OnRewardClicked = &QiandaoTips::Open;

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<Node> mCardPlace;
    Ref<StyledText> mItemName, mCount;
    Ref<ItemPresenter> mCard;
};

// The window that lists rewards, one in each row.
class RewardListCommon : public UIAlertBody {
public:
    static Ref<RewardListCommon> Open(const std::string& title, const ItemPresenterInfoList& rewardList);
    void SetData(const std::string& textString, int32_t contentHeight, const ItemPresenterInfoList& rewardList);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mTitle;
    Ref<LayoutElement> mListSize;
    Ref<TableView> mRewardRows;
};

// The same list, with an optional button that doesn't close it. Nobody opens it yet.
class RewardMoreItemListView : public UIItem {
public:
    void SetData(const ItemPresenterInfoList& list, Callback<> callBack = nullptr);  // none: no button

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm() { mOnConfirmed(); }

    Ref<TableView> mItems;
    Ref<Node> mConfirmButton;
    Callback<> mOnConfirmed;
};

// Follows the cards of a row that has no room for all of them, and opens the whole list. Nobody uses it yet: see
// MoreItemCell.
class MoreItemCommonCell : public UIItem {
public:
    bool IsGold = false;  // the list is that of a pack for sale
    void SetItemList(const ItemPresenterInfoList& list) { mAllItems = list; }

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick();

    ItemPresenterInfoList mAllItems;
};

// The same, as large as the cards.
class MoreItemCell : public UIItem {
public:
    // How many of the cards are shown where there is room for `places`: if that isn't all, the last place is this
    // cell's. 0: room for any number.
    static size_t CardsBefore(size_t cards, size_t places);

    Callback<> OnOpen;  // in place of its plain list
    void SetItemList(const ItemPresenterInfoList& list) { mAllItems = list; }
    void SetSize(Vector2 size) override;

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick();

    Ref<Node> mScaledPart;
    ItemPresenterInfoList mAllItems;
};
