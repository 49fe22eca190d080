#pragma once
// The page of the snowballs and cards, the card itself, and who sent what to whom.

#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
struct RTSActivityBossRankData;

namespace NewYearInteract {

class NewYearInteractMainView : public UIItem {
public:
    NewYearInteractMainView();
    ~NewYearInteractMainView() override;

private:
    enum Tab { TasksTab, RankingTab };
    enum Ranking { Snowballs, Cards, RankingCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnTabChanged(int32_t index);
    void AskRanks();
    void ShowRanks(int32_t index);

    const Ref<NewYearInteractActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs, mRankTabs;
    Ref<Node> mTaskPage, mRankPage, mRankParent;
    Ref<CountdownLabel> mTimeToReset;
    Ref<ActivityTaskList> mRows;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    std::vector<RTSActivityBossRankData> mRanks;  // by Ranking; none until the server has sent them
};

// A card to be written, or one that was sent.
class NewYearInteractCardDialog : public UIAlertBody {
public:
    NewYearInteractCardDialog();
    static void Open(const SendNewYearInteractGiftParams& gift);
    static void OpenToRead(const std::string& title, const std::string& content);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetParam(const SendNewYearInteractGiftParams& gift);
    void ShowCardDetailOnly();
    void OnClickSend();

    const Ref<NewYearInteractActivity> mActivity;
    SendNewYearInteractGiftParams mGift;
    Ref<InputField> mTitle, mContent;
    Ref<Node> mSendPart;  // all below the card: hidden from one who reads it
    Ref<Node> mSendButton, mEditHint, mEffect, mLight;
    Ref<IconNumberButton> mBuyButton;
    Ref<StyledText> mFreeGiftsLeft;
};

class NewYearInteractHistoryDialog : public UIAlertBody {
public:
    NewYearInteractHistoryDialog();
    static void Open();

private:
    enum Tab { ReceivedTab, SentTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);

    const Ref<NewYearInteractActivity> mActivity;
    Ref<StyledTabView> mTabs;
    Ref<TableView> mRows;
    Ref<Node> mEmptyHint;
};

}  // namespace NewYearInteract
