#pragma once
// A message in a page's list: its sender and his bubble, or a line about a room.

#include "social/chat/messages/IMMsgItem.h"
#include "ui/core/UIObject.h"

namespace Chat {

class ChatPageController;

class ChatMsgCell : public UIItem {
public:
    void SetChatPageController(const Ref<ChatPageController>& controller) { mChatController = controller; }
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
    void ShowPackage(const char* picture, const char* text, const std::string& received);

    Ref<IMMsgItem> mMsgData;
    Ref<ChatPageController> mChatController;

    Ref<Node> mDateTipNode, mMainNode, mUserNode, mBodyLayout, mSendStateNode, mReSendBtn, mLoadingSprAni;
    Ref<Node> mMsgTouchNode;
    Ref<Node> mPackage;  // a red packet or a shared yearly report, instead of the text
    Ref<StyledText> mDateOrEvent, mServerLbl, mAllianceLbl, mPlayerNameLbl, mOfficerNameLbl, mPlayerTitleLbl;
    Ref<StyledText> mMsgLabel;  // the time under the text
    Ref<StyledText> mLblRedPackage1, mLblRedPackage2;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mHeadBorderId, mHeadPrivilegeIcon, mRankIcon, mChatBgStyle, mMsgIcon, mMsgIcon2;
    Ref<UIHotImage> mSprRedPackage;
    Ref<UIRichText> mMsgText;
};

}  // namespace Chat
