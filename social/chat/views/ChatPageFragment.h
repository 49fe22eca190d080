#pragma once
// A channel: its messages, and a field to write more. Pulling the list loads older ones.

#include "config/types/ItemIds.h"
#include "engine/anim/Tween.h"
#include "social/chat/ChatContext.h"
#include "ui/bars/UIActionBarBaseView.h"

class Toggle;
class UIInputField;
class VirtualScrollRect;

namespace Chat {

class ChatMenu;
class ChatPageFragmentAdapter;

class ChatPageFragment : public UIItem {
public:
    static constexpr int32_t sSendRadioNeedItem = ItemIds::Horn, sMaxInputContentLength = 500;
    struct LocateMsg {};  // publish it to scroll every open page to its last message

    // hasHorn: he can announce messages. canPull: pulling the list loads older messages.
    void InitChatPage(const Ref<ChatContext>& context, bool hasHorn, bool canPull);
    void ScrollToLastCell();
    void TakeDefaultText();  // shows what he has typed and not sent yet, on any page
    Ref<ChatContext> Context() const { return mChatContext; }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;

    // ---- its list ----
    void OnMessageDataUpdate();
    void ShowMessages();
    void PullOlder();

    // ---- writing ----
    void OnTextChanged(const std::string& text);
    void OnClickSend();
    enum class Payment { None, Item, Gold };  // only announcements cost anything
    void SendText(Payment payment);
    void AskToAnnounce();
    void OnHornToggled(bool isOn);
    void MoveAboveKeyboard(float height);

    Ref<ChatContext> mChatContext;
    Disposable mListening;
    Ref<ChatPageFragmentAdapter> mAdapter;
    Ref<IMMsgItem> mOldest;                       // of the list as it was last shown
    bool mIsSending = false, mIsPulling = false;  // the next update of the list may be the result
    bool mCanPull = false;
    SerialDisposable mWaiting, mScrolling;
    Ref<Tween> mMoving;

    Ref<VirtualScrollRect> mMessages;
    Ref<Node> mEmptyHint, mHornPart, mInputHighlight, mWaitingMark;
    Ref<Toggle> mHornToggle;
    Ref<UIInputField> mInputField;
    Ref<IconNumberButton> mSendButton;
    Ref<ChatMenu> mChatMenu;
};

// A single channel that was opened from elsewhere: a room, a private chat, an alliance's board.
class ChatPageView : public UIActionBarBaseView {
public:
    static void Open(const Ref<ChatContext>& context);

private:
    void OnBind(Binder& node) override;
    void OnShow() override;
    void OnCLickedSettingItem() override;
    void SetContext(const Ref<ChatContext>& context);
    void OnContextRemove(const std::string& channelId, const Ref<ChatContext>& context);

    Ref<ChatContext> mChatContext;
    Ref<ChatPageFragment> mPage;
};

}  // namespace Chat
