#pragma once
// A message in a page's list: its sender and the bubble, or a line about a room.

#include "social/chat/messages/IMMsgItem.h"
#include "ui/core/UIObject.h"

namespace Chat {

class ChatPageController;

class ChatMsgCell : public UIItem {
public:
    void SetChatPageController(const Ref<ChatPageController>& controller) { mController = controller; }
    void Binding(const Ref<IMMsgItem>& message);
    void ShowCreateDate(bool isShow);  // over the first message of a day

private:
    void OnBind(Binder& node) override;

    void SetLayout(bool isOwner);
    void ShowHead();
    void ShowTopBar();
    void ShowSendState();
    void ShowBubble();
    void ShowAttachment();
    void ShowSharedYear();
    void ShowRedPackage();
    // The state is empty until he has opened it.
    void ShowPackage(const char* picture, const char* textKey, const std::string& state);

    Ref<IMMsgItem> mMessage;
    Ref<ChatPageController> mController;

    Ref<Node> mNotice, mSaidPart, mSender, mBody, mSendState, mResendButton, mSendingMark;
    Ref<Node> mTapArea;
    Ref<Node> mPackage;  // a red packet or a shared yearly report, instead of the text
    Ref<StyledText> mDateOrEvent, mServer, mAlliance, mName, mOffice, mPlayerTitle;
    Ref<StyledText> mTime;  // the time under the text
    Ref<StyledText> mPackageText, mPackageState;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mHeadBorder, mModeratorIcon, mTitleIcon, mBubble, mBubbleIcon, mOrnament;
    Ref<UIHotImage> mPackagePicture;
    Ref<UIRichText> mText;
};

}  // namespace Chat
