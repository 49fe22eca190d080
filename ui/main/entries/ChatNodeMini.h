#pragma once
// The chat on the main screen: its last two lines, buttons for groups and friends with their red dots, and a bubble for
// a new report.

#include "ui/main/IMainUIProperty.h"

class Image;
class TweenSequence;
namespace Chat {
class ChatContext;
struct IMMsgItem;
enum class EnumChatTab;
}  // namespace Chat
namespace Mail {
enum class EnumMailChannelID;
}

class ChatNodeMini : public IMainUIProperty {
public:
    ChatNodeMini();

    bool VisibleCondition() const override;
    void UpdateChatContext();  // the alliance's channel if he has one and used that last, else the world's
    void ShowMessageForMiniNode(const RefList<Chat::IMMsgItem>& msgList);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateFriendCount();

    Ref<Node> mCountryIcon, mAllianceIcon, mFriendsButton, mLines;
    Ref<UIRedPointDigital> mFriendCount, mUnreadCount;
    RefList<StyledText> mVipLabels;
    RefList<UIRichText> mMessages;
    Chat::EnumChatTab mChannelTab{};
    Ref<Chat::ChatContext> mChatContext;
    SerialDisposable mMessageSubscription;    // to the channel
    SerialDisposable mUnreadSubscription;     // to the number of all channels
    SerialDisposable mNextUpdate, mNextShow;  // of the channel; of the lines
};

class BattleReportBubbleNode : public UIItem {
public:
    void ShowBubbleContent(const std::string& title, const std::string& desc, bool win);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBattleReport(const std::string& mailUid);
    void ShowHuntReport(Mail::EnumMailChannelID channelId);
    void OnClick();

    Ref<Node> mBattleBubbleCup;
    Ref<StyledText> mBattleBubbleTitle, mBattleBubbleTip;
    Ref<TweenSequence> mPopping;
    Mail::EnumMailChannelID mReportChannel{};
};
