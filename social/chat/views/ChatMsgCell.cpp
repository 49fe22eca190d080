/*
 * Fills one row of a chat list from a message. Binding is the entry: it stores the message, then
 * either writes an event line into the notice or shows the said part and runs through its steps,
 * which read the stored message. The list binds a row again for another message, so a step has to
 * set the hidden state as well as the shown one. The attachment step runs last and decides whether
 * the text or a package picture is seen. Clicks go to the controller, which has to be set before
 * one arrives.
 */
#include "social/chat/views/ChatMsgCell.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/anniversaryreport/AnniversaryReport.h"
#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/layout/Layout.h"
#include "social/chat/ChatSpec.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "social/chat/views/ChatPageController.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace Chat {
namespace {

// An empty name stands for "no picture": the image is hidden and keeps its old sprite, so callers
// can pass "" without a branch of their own.
void ShowSprite(const Ref<AdvancedImage>& image, const std::string& name) {
    image->SetActive(!name.empty());
    if (!name.empty()) image->SetSprite(SpriteCollectionManager::GetSprite(name));
}

void ShowText(const Ref<StyledText>& label, const std::string& text) {
    label->SetActive(!text.empty());
    label->SetText(AsTyped(text));
}

}  // namespace

void ChatMsgCell::OnBind(Binder& node) {
    node("mDateTipNode", mNotice)("mDateTipNode/mTimeTipsLbl", mDateOrEvent)("mMainNode", mSaidPart);
    node("mMainNode/mUserNode", mSender)("mMainNode/mUserNode/mPlayerHead", mPlayerHead);
    node("mMainNode/mUserNode/mHeadBorderId", mHeadBorder);
    node("mMainNode/mUserNode/mHeadArea", [this] {
        // Handlers read mMessage when the click comes, so a row bound anew acts on the message it
        // shows now. The null check covers a click before the first Binding.
        if (mMessage && mMessage->Post != POST_TYPE_NPC_COMING) ChatPageController::ShowPlayerInfo(mMessage->Uid);
    });

    const std::string body = "mMainNode/mBodyLayout", bubble = body + "/mMsgLayout/mMessage";
    node(body, mBody);
    node(body + "/mMsgTopBar/mHeadPrivilegeIcon", mModeratorIcon)(body + "/mMsgTopBar/mRankIcon", mTitleIcon);
    node(body + "/mMsgTopBar/mServerLbl", mServer)(body + "/mMsgTopBar/mAllianceLbl", mAlliance);
    node(body + "/mMsgTopBar/mPlayerNameLbl", mName)(body + "/mMsgTopBar/mOfficerNameLbl", mOffice);
    node(body + "/mPlayerTitleLbl", mPlayerTitle);
    node(body + "/mMsgLayout/mSendStateNode", mSendState);
    node(body + "/mMsgLayout/mSendStateNode/mReSendBtn", mResendButton, [this] { mController->Resend(mMessage); });
    node(body + "/mMsgLayout/mSendStateNode/mLoadingSprAni", mSendingMark);

    node(bubble + "/mChatBgStyle", mBubble)(bubble + "/mMsgText", mText);
    node(bubble + "/mMsgIcon", mBubbleIcon)(bubble + "/mMsgIcon2", mOrnament)(bubble + "/mMsgLabel", mTime);
    node(bubble + "/mRedPackage", mPackage)(bubble + "/mRedPackage/mSprRedPackage", mPackagePicture);
    node(bubble + "/mRedPackage/Texts/mLblRedPackage1", mPackageText);
    node(bubble + "/mRedPackage/Texts/mLblRedPackage2", mPackageState);
    // This node lies over the text, whose links would take the click otherwise.
    node(bubble + "/mMsgTouchNode", mTapArea, [this] { mController->ClickMessageHandler(mTapArea, mMessage); });
}

void ChatMsgCell::Binding(const Ref<IMMsgItem>& message) {
    mMessage = message;
    const bool isSaid = message->IsUserSendMessage();
    mSaidPart->SetActive(isSaid);
    mNotice->SetActive(!isSaid);
    // Returning here leaves the former message's head, texts and bubble in their nodes. They lie
    // under mSaidPart, which has just been hidden.
    if (!isSaid) return mDateOrEvent->SetText(AsTyped(message->Msg));  // this label knows no links
    SetLayout(message->IsSelfMsg);
    ShowHead();
    ShowTopBar();
    ShowSendState();
    ShowBubble();
    ShowAttachment();
}

// Has to follow Binding, which sets mMessage and hides the notice of a said message. For an event
// line it returns at once, since the same label holds the event's text and a date would overwrite
// it.
void ChatMsgCell::ShowCreateDate(bool isShow) {
    if (!mMessage->IsUserSendMessage()) return;
    mNotice->SetActive(isShow);
    if (isShow) mDateOrEvent->SetText(ChatMsgHelper::CreateTime_YMD(*mMessage));
}

// The player's own messages stand at the right.
void ChatMsgCell::SetLayout(bool isOwner) {
    const Ptr<VerticalLayout> body = mBody->Get<VerticalLayout>();
    body->ChildAnchor = isOwner ? TextAnchor::UpperRight : TextAnchor::UpperLeft;
    body->SetDirty();
    // Sibling order sets the sides: an own message has its sender after the body and the send
    // state before the bubble, others the reverse. Both branches set both nodes, because a reused
    // row still has the order of its last message.
    if (isOwner) {
        mSender->SetAsLastSibling();
        mSendState->SetSiblingIndex(0);
    } else {
        mSender->SetSiblingIndex(0);
        mSendState->SetAsLastSibling();
    }
}

void ChatMsgCell::ShowHead() {
    const Ref<IMUserInfo> user = mMessage->UserInfo();
    mPlayerHead->SetPlayerInfo(user->Uid, user->HeadPicVer);
    ShowSprite(mHeadBorder, ChatMsgHelper::HeadBorder(*mMessage));
    ShowSprite(mModeratorIcon, mMessage->IsPrivateChatMessage() ? user->MakeGmodStr() : "");
}

void ChatMsgCell::ShowTopBar() {
    const IMMsgItem& message = *mMessage;
    // Inside the alliance channel an alliance post goes without the alliance's name. Both
    // conditions must hold: the same post type in another channel still shows it.
    const bool isAlliancePost = message.ChannelType == EnumChannelType::Alliance && message.Post == POST_TYPE_ALLIANCE;
    ShowText(mServer, message.ServerId < 1 ? "" : ChatSpec::GetChatServer(message));
    ShowText(mAlliance, message.Asn.empty() || isAlliancePost ? "" : ChatSpec::GetChatAlliance(message));
    ShowText(mName, message.Name);
    // The separator is joined to the office here, so that no lone dot remains after the name when
    // there is no office.
    ShowText(mOffice, message.OfficerName.empty() ? "" : " · " + message.OfficerName);
    ShowText(mPlayerTitle, ChatMsgHelper::PlayerTitle(message));
    ShowSprite(mTitleIcon, ChatMsgHelper::PlayerTitlePic(message));
}

void ChatMsgCell::ShowSendState() {
    // Sending shows the mark, a failure shows the resend button, and any other state hides the
    // whole node. The button can therefore be clicked only on a failed message.
    const IMMsgSendState state = mMessage->SendState;
    mSendState->SetActive(state == IM_SENDING || state == IM_SEND_FAILED);
    mResendButton->SetActive(state == IM_SEND_FAILED);
    mSendingMark->SetActive(state == IM_SENDING);
}

void ChatMsgCell::ShowBubble() {
    mText->SetColor(ChatMsgHelper::GetMessageTextColor(*mMessage));
    mText->SetText(ChatMsgHelper::MakeShowMsg(*mMessage));
    mTime->SetColor(ChatMsgHelper::GetMessageTimeColor(*mMessage));
    mTime->SetText(ChatMsgHelper::MakeEndMsg(*mMessage));
    ShowSprite(mBubble, ChatMsgHelper::BubblePicture(*mMessage));
    ShowSprite(mBubbleIcon, ChatMsgHelper::BubbleIcon(*mMessage));
    ShowSprite(mOrnament, ChatMsgHelper::BubbleOrnament(*mMessage));
    // Pivot and anchor share the same corner, so the offset is how far the ornament sticks out.
    // For an own message outer is 0, the left edge, and x is -18: it reaches 18 units beyond the
    // left side. For others outer is 1 and x is 18, beyond the right side.
    const float outer = mMessage->IsSelfMsg ? 0 : 1;  // the side away from the head
    const Ptr<Node> ornament = mOrnament->GetNode();
    ornament->SetPivot({outer, 1});
    ornament->SetAnchors({outer, 1}, {outer, 1});
    ornament->SetAnchoredPosition({outer == 0 ? -18.0f : 18.0f, 6});
}

// ---- messages that can be opened show a picture instead of text ----

void ChatMsgCell::ShowAttachment() {
    // With both flags false the package is hidden and text and time come back, which a row needs
    // after it has shown a package.
    const bool isReport = mMessage->IsShareAnniversaryReport(), isRedPackage = mMessage->IsRedPackageMessage();
    const bool isPackage = isReport || isRedPackage;
    mPackage->SetActive(isPackage);
    mText->SetActive(!isPackage);
    mTime->SetActive(!isPackage);
    if (isReport) ShowSharedYear();
    if (isRedPackage) ShowRedPackage();
}

void ChatMsgCell::ShowSharedYear() {
    const Ptr<AnniversaryReports::AnniversaryReport> reports = GetActivity<AnniversaryReports::AnniversaryReport>();
    // Without the activity the report counts as read. The key must be the one OpenSharedYear
    // stores; as the state is looked up only here, during Binding, the controller notifies the
    // context after opening a report.
    const bool isRead = !reports || reports->ReadedSharedReport(ChatPageController::KeyOf(*mMessage));
    // "Look at my year in the game!"
    ShowPackage(isRead ? "AnniversaryReportPic_Small_2" : "AnniversaryReportPic_Small_1", "anniversary_report_20",
                isRead ? Lang::GetString("anniversary_report_24") : "");  // "Read"
}

void ChatMsgCell::ShowRedPackage() {
    const auto event = GetActivity<UniversalCelebration::ActivityUniversalCelebration>();
    // Without the event the packet looks claimed, and the null check also guards the access to
    // Packages.
    const bool isReceived = !event || event->Packages->IsRedPackageReceived(mMessage->AttachmentId);
    // "I sent a red packet. Be quick!"
    ShowPackage(isReceived ? "ChatRedPackage2" : "ChatRedPackage1", "welfare_event_17",
                isReceived ? Lang::GetString("L00005") : "");  // "Claimed"
}

// The picture is a hot image id, not a sprite name as in ShowSprite. textKey is looked up here,
// while state is text already translated by the caller.
void ChatMsgCell::ShowPackage(const char* picture, const char* textKey, const std::string& state) {
    mPackagePicture->SetHotImageId(picture);
    mPackageText->SetText(Lang::GetString(textKey));
    mPackageState->SetActive(!state.empty());
    mPackageState->SetText(state);
}

}  // namespace Chat
