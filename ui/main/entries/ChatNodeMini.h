#pragma once
// The chat on the main screen: its last two lines, and buttons for groups and friends with their red dots.

#include "ui/main/IMainUIProperty.h"

class Image;
namespace Chat {
class ChatContext;
struct IMMsgItem;
enum class EnumChatTab;
}  // namespace Chat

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
