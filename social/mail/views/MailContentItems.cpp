/*
 * Fills and runs the parts that make up a mail on screen: headings, menu entries, the action
 * button and two alliance notices. OnBind ties the widgets to named nodes, and it has to come
 * before the setters, which write straight into those widgets. Menu entries, action buttons and
 * the invitation notice also keep the mail they were given, and a later click reads it to choose
 * between a command through Controller(), another view and a toast.
 */
#include "social/mail/views/MailContentItems.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/kingdom/vote/ActivityVote.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "alliance/war/AllianceWorldMapCtrl.h"
#include "app/platform/DeviceExtension.h"
#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/LanguageTables.h"
#include "engine/device/Device.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/ReportViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

void ShowFlag(const Ref<AdvancedImage>& image, const std::string& icon) {
    image->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::GetAllianceIcon(icon)));
}

// A mail can outlast the event it points to, so the check is made at the click and not when the
// button is shown.
void OpenEvent(EnumActivityEventType type) {
    if (IsActivityOpen(type))
        Systems().Activity()->ShowActivityView(type);
    else
        ToastOf("blog_activity_not_open");
}

// Votes open through their activity object instead of OpenEvent, and that object is fetched only
// once the event is known to be open.
void OpenVotes() {
    if (IsActivityOpen(EnumActivityEventType::kEventTypeVote))
        GetActivity<Votes::ActivityVote>()->ShowView();
    else
        ToastOf("bbs6");  // "No vote is running."
}

// Only letters to the alliance come from a player; all others are answered by the game's support.
void ReplyTo(const MailInfoModel& mail) {
    // A letter to the alliance without a sender's id goes to support too, as there is nobody to
    // open a chat with.
    if (mail.Type == EnumMailType::MAIL_Alliance_ALL && !mail.FromUid.empty())
        Systems().Chat()->ShowPrivateChatRoom(mail.FromUid);
    else
        GameHelpSpec::ShowConversationWithTag("");
}

}  // namespace

// ---- headings ----

void MailContentTitleItem::OnBind(Binder& node) {
    node("mLblTitle", mTitle)("mLblTitle1", mMiddleTitle)("mLblTitle2", mRightTitle);
}

// All three texts are written each time, so a heading that is used again with only a title loses
// its old middle and right texts.
void MailContentTitleItem::SetTitle(const std::string& title, const std::string& title1, const std::string& title2) {
    mTitle->SetText(title);
    mMiddleTitle->SetText(title1);
    mRightTitle->SetText(title2);
}

// ---- the menu ----

void MailMenuItem::OnBind(Binder& node) {
    node("", &MailMenuItem::OnClick);
    node("mSprMenuIcon", mIcon)("mLblMenuText", mCaption);
}

// OnClick acts on the type and mail stored here, so an entry can be given a new role or another
// mail by calling this again.
void MailMenuItem::RefreshItem(EnumMailMenuItemType type, const Ref<MailInfoModel>& mail) {
    mMailMenuItemType = type;
    mMail = mail;
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(MailMenuItemTypeDefine::GetMenuItemIconByType(type)));
    mCaption->SetText(MailMenuItemTypeDefine::GetMenuItemTitleByType(type));
}

// Needs an earlier RefreshItem, because it reads the stored mail. It offers the opposite of the
// present state: a Save of 1 gives UnSave, 0 gives Save. Call it after Save changes, since the
// entry doesn't follow by itself.
void MailMenuItem::RefreshSaveState() {
    RefreshItem(mMail->Save != 0 ? EnumMailMenuItemType::UnSave : EnumMailMenuItemType::Save, mMail);
}

void MailMenuItem::OnClick() {
    // The local reference keeps the mail alive during the call, even if the entry is given another
    // one meanwhile. An entry without a mail ignores the click.
    const Ref<MailInfoModel> mail = mMail;
    if (!mail) return;
    switch (mMailMenuItemType) {
        case EnumMailMenuItemType::Save: return Controller().SendMailSaveCommand(mail);
        case EnumMailMenuItemType::UnSave: return Controller().SendMailCancelSaveCommand(mail);
        case EnumMailMenuItemType::Delete: return AskToDelete();
        case EnumMailMenuItemType::Translate: return Controller().SendMailTranslateCommand(mail);
        case EnumMailMenuItemType::Share: Systems().Chat()->ShowShareBattleReportView(mail); return;
        // "The text is copied. You can paste it anywhere."
        case EnumMailMenuItemType::Copy: ToastOf("recall_invite_03"); return Device::SetClipboard(mail->Contents);
        case EnumMailMenuItemType::Detail:
            // Only battle reports have this view. For other mails the cast gives null and the
            // click does nothing.
            if (const auto report = Cast<MailBattleReportInfoModel>(mail)) MailBattleReportDetailView::Open(report);
            return;
        case EnumMailMenuItemType::None: return;
    }
}

void MailMenuItem::AskToDelete() {
    const Ref<MailInfoModel> mail = mMail;
    // A refused mail stops here, before the question appears.
    if (IsRefusedToDelete(*mail)) return;
    // A mail that collects reports is deleted with all of them, also those that aren't loaded.
    const bool isCollecting = MailDataProvider::IsSpecMailChannel(mail->ChannelId);
    // The number only words the question. A collecting channel with 12 reports asks about 12, a
    // plain mail about 1, and a total of 0 is still worded as 1.
    const int32_t count = isCollecting ? Mails().DataProvider.MailCount.GetTotalCount(mail->ChannelId) : 1;
    // Runs when the player confirms, which can be after this function has returned. It therefore
    // holds its own copies and not the entry, which may be gone or show another mail by then.
    const auto remove = [mail, isCollecting] {
        if (isCollecting)
            Controller().SendMailDialogDeleteCommand(mail);
        else
            Controller().SendMailDeleteCommand(mail->Uid);
    };
    // "Delete {0:N0} {0:mail|mails}? {0:It|They} can't be brought back."
    UIManager::CreateConfirmAlert(Lang::GetString(105570, std::max(count, 1)), remove);
}

// ---- what the mail asks its reader to do ----

void MailContentBtn::OnBind(Binder& node) { node("mBtnOperate", mButton, &MailContentBtn::OnClick); }

void MailContentBtn::Binding(const Ref<MailInfoModel>& mail, EnumMailContentBtnType type) {
    mType = type;
    mMail = mail;
    // Only a reward button can be used up. It stays visible but reads as claimed and can't be
    // pressed. The state is taken now, so Binding has to run again once the reward has been
    // collected.
    const bool isCollected = type == EnumMailContentBtnType::Reward && !mail->HasReward();
    mButton->SetStyle(type == EnumMailContentBtnType::UpdateGame ? ButtonStyleEnum::LargeButtonNormalGreen
                                                                 : ButtonStyleEnum::LargeButtonNormalBlue);
    mButton->SetButtonText(isCollected ? Lang::GetString(163190)  // "Claimed"
                                       : MailContentBtnTypeDefine::GetMailContentBtnTitle(type));
    // Set in both cases, so that a button used again for another mail becomes pressable again.
    mButton->SetInteractable(!isCollected);
}

void MailContentBtn::OnClick() {
    switch (mType) {
        case EnumMailContentBtnType::Reward: return Controller().SendMailRewardCommand(mMail);
        case EnumMailContentBtnType::Reply: return ReplyTo(*mMail);
        case EnumMailContentBtnType::RestartGame:
            return LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "mail");
        case EnumMailContentBtnType::WeekCard: return OpenEvent(EnumActivityEventType::kEventTypeWeekCard);
        // The three month cards differ in type but lead to the same event.
        case EnumMailContentBtnType::MonthCard1:
        case EnumMailContentBtnType::MonthCard2:
        case EnumMailContentBtnType::MonthCard3: return OpenEvent(EnumActivityEventType::kEventTypeMonthCard);
        case EnumMailContentBtnType::ActivityView:
            return Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Activity);
        case EnumMailContentBtnType::UpdateGame:
            return PlatformHelper::OpenAppInMarket(Systems().Session()->LoginSessioner().DownloadUrl);
        case EnumMailContentBtnType::GoVote: return OpenVotes();
        default: return;  // Donate and ValentineBtn, for which only live servers ask, are shown without an action
    }
}

// ---- invitations ----

void MailAllianceInviteOrKickItem::OnBind(Binder& node) {
    node("mNodeInvite/mSprAllianceIcon", mFlag);
    node("mNodeInvite/Node/mLblAllianceName", mAllianceName);
    node("mNodeInvite/Node/mLblAllianceLeader", mLeader);
    node("mNodeInvite/Node/mLblAllianceMemberNum", mMembers);
    node("mNodeInvite/Node/mLblAlliancePower", mPower);
    node("mNodeInvite/Node/mNodeLang", mLanguagePart);
    node("mNodeInvite/Node/mNodeLang/mLblLangTitle", mLanguageTitle);
    node("mNodeInvite/Node/mNodeLang/mSprLang", mLanguageIcon);
    node("mNodeInvite/Node/mNodeLang/mLblLangText", mLanguage);
    node("mLblAllianceDesc", mDescription);
    // Both buttons can share a handler because at most one of them is shown, and the handler goes
    // by the notice's type.
    node("Buttons/mBtnJoin", mJoinButton, &MailAllianceInviteOrKickItem::OnClickJoin);
    node("Buttons/mBtnJoinCorps", mRejoinButton, &MailAllianceInviteOrKickItem::OnClickJoin);
}

void MailAllianceInviteOrKickItem::SetData(const Ref<MailAllianceReportInfoModel>& notice) {
    // Stored first, because the two Show methods called at the end read the notice from here.
    mNotice = notice;
    ShowFlag(mFlag, notice->IconAlliance);
    mAllianceName->SetText(AsTyped(notice->AllianceName));
    // If the notice names no leader, the inviter's name is shown in that place.
    mLeader->SetText(Lang::GetString(Lang::LeaderBefore) +
                     AsTyped(notice->LearderName.empty() ? notice->InviterName : notice->LearderName));
    mMembers->SetText(
        Format("{0} {1}/{2}", Lang::GetString("alliance_member_txt"), notice->CurMember, notice->MaxMember));
    // A power of 0 hides the label, so its text doesn't matter then.
    mPower->SetActive(notice->FightPower > 0);
    mPower->SetText(Lang::GetString(Lang::PowerBefore) + NumberText(notice->FightPower, "N0"));
    ShowAllianceLanguage();
    ShowContentAndBtn();
}

void MailAllianceInviteOrKickItem::ShowAllianceLanguage() {
    const std::string& code = mNotice->AllianceLang;
    const auto row = Language_InfoConfig::GetLanguageByCode(code);
    mLanguageTitle->SetText(Lang::Labelled(Lang::GetString(Lang::Language)));
    // There are three cases. An empty code means all languages and shows the text without an icon.
    // A code with a row shows that row's icon, and the code itself is the key of the text. A code
    // without a row hides the whole part.
    mLanguagePart->SetActive(code.empty() || row);
    mLanguageIcon->SetActive(!code.empty());
    mLanguage->SetText(Lang::GetString(code.empty() ? "115600" : code));  // "All languages"
    if (row) mLanguageIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(row->Icon)));
}

void MailAllianceInviteOrKickItem::ShowContentAndBtn() {
    // A notice is open while Deal is 0. An open invitation shows the join button and an open kick
    // the rejoin button; with a Deal of 1 neither is shown.
    const bool isOpen = mNotice->Deal == 0, isKick = mNotice->Type == EnumMailType::MAIL_ALLIANCE_KICKOUT;
    const bool isRefusal = mNotice->Type == EnumMailType::MAIL_ALLIANCE_REFUSE_APPLY;
    // "{0} has removed you from the alliance. Another...", "The alliance {0} would like to fight at your..."
    const std::string text = isKick ? Lang::GetString(103785, AsTyped(mNotice->LearderName))
                                    : Lang::GetString(114017, AsTyped(mNotice->AllianceName));
    // For a refusal the text chosen above is the invitation's, so it is replaced by an empty one.
    mDescription->SetText(isRefusal ? "" : text);
    mJoinButton->SetActive(isOpen && !isKick);
    mRejoinButton->SetActive(isOpen && isKick);
    // A refusal isn't a kick and so uses the join button. It gets another caption because its
    // click opens the alliance search and accepts nothing.
    if (isRefusal) mJoinButton->SetButtonText(Lang::GetString(115211));  // "Find an alliance"
}

void MailAllianceInviteOrKickItem::OnClickJoin() {
    // Only an invitation can be accepted directly. Kicks and refusals lead to the search, where a
    // player who has an alliance by now gets the view of other alliances instead of the one for
    // joining.
    if (mNotice->Type != EnumMailType::MAIL_ALLIANCE_INVITE)
        return Systems().Alliance()->ShowAllianceSearchView(Me().IsInAlliance() ? EnumAllianceSearchType::enViewOther
                                                                                : EnumAllianceSearchType::enSearchJoin);
    // Checked at the click, since the player may have joined an alliance after the mail came.
    if (Me().IsInAlliance()) return ToastOf("E100081");  // "You are in an alliance already."
    Controller().AcceptInvitation(mNotice);
}

void MailAllianceInviteTeleportItem::OnBind(Binder& node) {
    node("Top/mSprAllianceIcon", mFlag);
    node("Top/mLblAllianceName", mAllianceName);
    node("mLblMailContent", mText);
    // The action needs nothing from the notice, so it captures nothing. Membership is checked at
    // the click because the player may have left the alliance since.
    node("mNodeBtn/mBtnAccept", [] {
        if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAlliance);
        Systems().Alliance()->World.SendAlliancePointFindCommand(0);  // 0: near any member, not only the leader
    });
}

// The notice isn't kept: its flag, names and text are written once, and the button works without
// it.
void MailAllianceInviteTeleportItem::SetData(const Ref<MailAllianceReportInfoModel>& notice) {
    ShowFlag(mFlag, notice->IconAlliance);
    mAllianceName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(notice->Abbr, notice->AllianceName)));
    // "{0} invites you to move your city beside the alliance's. Together..."
    mText->SetText(Lang::GetString(115296, AsTyped(notice->InviterName)));
}

}  // namespace Mail
