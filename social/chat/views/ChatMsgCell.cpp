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
    node("mDateTipNode", mDateTipNode)("mDateTipNode/mTimeTipsLbl", mDateOrEvent)("mMainNode", mMainNode);
    node("mMainNode/mUserNode", mUserNode)("mMainNode/mUserNode/mPlayerHead", mPlayerHead);
    node("mMainNode/mUserNode/mHeadBorderId", mHeadBorderId);
    node("mMainNode/mUserNode/mHeadArea", [this] {
        if (mMsgData && mMsgData->Post != POST_TYPE_NPC_COMING) ChatPageController::ShowPlayerInfo(mMsgData->Uid);
    });

    const std::string body = "mMainNode/mBodyLayout", bubble = body + "/mMsgLayout/mMessage";
    node(body, mBodyLayout);
    node(body + "/mMsgTopBar/mHeadPrivilegeIcon", mHeadPrivilegeIcon)(body + "/mMsgTopBar/mRankIcon", mRankIcon);
    node(body + "/mMsgTopBar/mServerLbl", mServerLbl)(body + "/mMsgTopBar/mAllianceLbl", mAllianceLbl);
    node(body + "/mMsgTopBar/mPlayerNameLbl", mPlayerNameLbl)(body + "/mMsgTopBar/mOfficerNameLbl", mOfficerNameLbl);
    node(body + "/mPlayerTitleLbl", mPlayerTitleLbl);
    node(body + "/mMsgLayout/mSendStateNode", mSendStateNode);
    node(body + "/mMsgLayout/mSendStateNode/mReSendBtn", mReSendBtn, [this] { mChatController->Resend(mMsgData); });
    node(body + "/mMsgLayout/mSendStateNode/mLoadingSprAni", mLoadingSprAni);

    node(bubble + "/mChatBgStyle", mChatBgStyle)(bubble + "/mMsgText", mMsgText);
    node(bubble + "/mMsgIcon", mMsgIcon)(bubble + "/mMsgIcon2", mMsgIcon2)(bubble + "/mMsgLabel", mMsgLabel);
    node(bubble + "/mRedPackage", mPackage)(bubble + "/mRedPackage/mSprRedPackage", mSprRedPackage);
    node(bubble + "/mRedPackage/Texts/mLblRedPackage1", mLblRedPackage1);
    node(bubble + "/mRedPackage/Texts/mLblRedPackage2", mLblRedPackage2);
    // This node lies over the text, whose links would take the click otherwise.
    node(bubble + "/mMsgTouchNode", mMsgTouchNode,
         [this] { mChatController->ClickMessageHandler(mMsgTouchNode, mMsgData); });
}

void ChatMsgCell::Binding(const Ref<IMMsgItem>& message) {
    mMsgData = message;
    const bool isSaid = message->IsUserSendMessage();
    mMainNode->SetActive(isSaid);
    mDateTipNode->SetActive(!isSaid);
    if (!isSaid) return mDateOrEvent->SetText(AsTyped(message->Msg));  // this label knows no links
    SetLayout(message->IsSelfMsg);
    ShowHead();
    ShowTopBar();
    ShowSendState();
    ShowBubble();
    ShowAttachment();
}

void ChatMsgCell::ShowCreateDate(bool isShow) {
    if (!mMsgData->IsUserSendMessage()) return;
    mDateTipNode->SetActive(isShow);
    if (isShow) mDateOrEvent->SetText(ChatMsgHelper::CreateTime_YMD(*mMsgData));
}

// The player's own messages stand at the right.
void ChatMsgCell::SetLayout(bool isOwner) {
    const Ptr<VerticalLayout> body = mBodyLayout->Get<VerticalLayout>();
    body->ChildAnchor = isOwner ? TextAnchor::UpperRight : TextAnchor::UpperLeft;
    body->SetDirty();
    isOwner ? mUserNode->SetAsLastSibling() : mUserNode->SetSiblingIndex(0);
    isOwner ? mSendStateNode->SetSiblingIndex(0) : mSendStateNode->SetAsLastSibling();
}

void ChatMsgCell::ShowHead() {
    const Ref<IMUserInfo> user = mMsgData->UserInfo();
    mPlayerHead->SetPlayerInfo(user->Uid, user->HeadPicVer);
    ShowSprite(mHeadBorderId, ChatMsgHelper::HeadBorder(*mMsgData));
    ShowSprite(mHeadPrivilegeIcon, mMsgData->IsPrivateChatMessage() ? user->MakeGmodStr() : "");
}

void ChatMsgCell::ShowTopBar() {
    const IMMsgItem& message = *mMsgData;
    const bool isAlliancePost = message.ChannelType == EnumChannelType::Alliance && message.Post == POST_TYPE_ALLIANCE;
    ShowText(mServerLbl, message.ServerId < 1 ? "" : ChatSpec::GetChatServer(message));
    ShowText(mAllianceLbl, message.Asn.empty() || isAlliancePost ? "" : ChatSpec::GetChatAlliance(message));
    ShowText(mPlayerNameLbl, message.Name);
    ShowText(mOfficerNameLbl, message.OfficerName.empty() ? "" : "· " + message.OfficerName);
    ShowText(mPlayerTitleLbl, ChatMsgHelper::PlayerTitle(message));
    ShowSprite(mRankIcon, ChatMsgHelper::PlayerTitlePic(message));
}

void ChatMsgCell::ShowSendState() {
    const IMMsgSendState state = mMsgData->SendState;
    mSendStateNode->SetActive(state == IM_SENDING || state == IM_SEND_FAILED);
    mReSendBtn->SetActive(state == IM_SEND_FAILED);
    mLoadingSprAni->SetActive(state == IM_SENDING);
}

void ChatMsgCell::ShowBubble() {
    mMsgText->SetColor(ChatMsgHelper::GetMessageTextColor(*mMsgData));
    mMsgText->SetText(ChatMsgHelper::MakeShowMsg(*mMsgData));
    mMsgLabel->SetColor(ChatMsgHelper::GetMessageTimeColor(*mMsgData));
    mMsgLabel->SetText(ChatMsgHelper::MakeEndMsg(*mMsgData));
    ShowSprite(mChatBgStyle, ChatMsgHelper::BubblePicture(*mMsgData));
    ShowSprite(mMsgIcon, ChatMsgHelper::BubbleIcon(*mMsgData));
    ShowSprite(mMsgIcon2, ChatMsgHelper::BubbleOrnament(*mMsgData));
    const float outer = mMsgData->IsSelfMsg ? 0 : 1;  // the side away from the head
    const Ptr<Node> ornament = mMsgIcon2->GetNode();
    ornament->SetPivot({outer, 1});
    ornament->SetAnchors({outer, 1}, {outer, 1});
    ornament->SetAnchoredPosition({outer == 0 ? -18.0f : 18.0f, 6});
}

// ---- messages that can be opened show a picture instead of text ----

void ChatMsgCell::ShowAttachment() {
    const bool isReport = mMsgData->IsShareAnniversaryReport(), isPackage = mMsgData->IsRedPackageMessage() || isReport;
    mPackage->SetActive(isPackage);
    mMsgText->SetActive(!isPackage);
    mMsgLabel->SetActive(!isPackage);
    if (isReport) {
        const Ptr<AnniversaryReports::AnniversaryReport> reports = GetActivity<AnniversaryReports::AnniversaryReport>();
        const bool isRead = !reports || reports->ReadedSharedReport(ChatPageController::KeyOf(*mMsgData));
        // "Look at my year in the game!"
        ShowPackage(isRead ? "AnniversaryReportPic_Small_2" : "AnniversaryReportPic_Small_1", "anniversary_report_20",
                    isRead ? Lang::GetString("anniversary_report_24") : "");  // "Read"
    } else if (isPackage) {
        const auto event = GetActivity<UniversalCelebration::ActivityUniversalCelebration>();
        const bool isReceived = !event || event->IsRedPackageReceived(mMsgData->AttachmentId);
        // "I sent a red packet. Be quick!"
        ShowPackage(isReceived ? "ChatRedPackage2" : "ChatRedPackage1", "welfare_event_17",
                    isReceived ? Lang::GetString("L00005") : "");  // "Claimed"
    }
}

void ChatMsgCell::ShowPackage(const char* picture, const char* text, const std::string& received) {
    mSprRedPackage->SetHotImageId(picture);
    mLblRedPackage1->SetText(Lang::GetString(text));
    mLblRedPackage2->SetActive(!received.empty());
    mLblRedPackage2->SetText(received);
}

}  // namespace Chat
