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

void OpenEvent(EnumActivityEventType type) {
    if (IsActivityOpen(type))
        Systems().Activity()->ShowActivityView(type);
    else
        ToastOf("blog_activity_not_open");
}

}  // namespace

// ---- headings ----

void MailContentTitleItem::OnBind(Binder& node) {
    node("mLblTitle", mLblTitle)("mLblTitle1", mLblTitle1)("mLblTitle2", mLblTitle2);
}

void MailContentTitleItem::SetTitle(const std::string& title, const std::string& title1, const std::string& title2) {
    mLblTitle->SetText(title);
    mLblTitle1->SetText(title1);
    mLblTitle2->SetText(title2);
}

// ---- the menu ----

void MailMenuItem::OnBind(Binder& node) {
    node("", &MailMenuItem::OnClick);
    node("mSprMenuIcon", mSprMenuIcon)("mLblMenuText", mLblMenuText);
}

void MailMenuItem::RefreshItem(EnumMailMenuItemType type, const Ref<MailInfoModel>& mail) {
    mMailMenuItemType = type;
    mMailInfoModel = mail;
    mSprMenuIcon->SetSprite(SpriteCollectionManager::GetSprite(MailMenuItemTypeDefine::GetMenuItemIconByType(type)));
    mLblMenuText->SetText(MailMenuItemTypeDefine::GetMenuItemTitleByType(type));
}

void MailMenuItem::RefreshSaveState() {
    RefreshItem(mMailInfoModel->Save != 0 ? EnumMailMenuItemType::UnSave : EnumMailMenuItemType::Save, mMailInfoModel);
}

void MailMenuItem::OnClick() {
    const Ref<MailInfoModel> mail = mMailInfoModel;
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
            if (const auto report = Cast<MailBattleReportInfoModel>(mail)) MailBattleReportDetailView::Open(report);
            return;
        case EnumMailMenuItemType::None: return;
    }
}

void MailMenuItem::AskToDelete() {
    const Ref<MailInfoModel> mail = mMailInfoModel;
    if (IsRefusedToDelete(*mail)) return;
    // A mail that collects reports is deleted with all of them, also those that aren't loaded.
    const bool isCollecting = MailDataProvider::IsSpecMailChannel(mail->ChannelId);
    const int32_t count = isCollecting ? Mails().DataProvider.MailCount.GetTotalCount(mail->ChannelId) : 1;
    const auto remove = [mail, isCollecting] {
        isCollecting ? Controller().SendMailDialogDeleteCommand(mail) : Controller().SendMailDeleteCommand(mail->Uid);
    };
    // "Delete {0:N0} {0:mail|mails}? {0:It|They} can't be brought back."
    UIManager::CreateConfirmAlert(Lang::GetString(105570, std::max(count, 1)), remove);
}

// ---- what the mail asks its reader to do ----

void MailContentBtn::OnBind(Binder& node) { node("mBtnOperate", mBtnOperate, &MailContentBtn::OnClick); }

void MailContentBtn::Binding(const Ref<MailInfoModel>& mail, EnumMailContentBtnType type) {
    mType = type;
    mMailInfoModel = mail;
    const bool isCollected = type == EnumMailContentBtnType::Reward && !mail->HasReward();
    mBtnOperate->SetStyle(type == EnumMailContentBtnType::UpdateGame ? ButtonStyleEnum::LargeButtonNormalGreen
                                                                     : ButtonStyleEnum::LargeButtonNormalBlue);
    mBtnOperate->SetButtonText(isCollected ? Lang::GetString(163190)  // "Collected"
                                           : MailContentBtnTypeDefine::GetMailContentBtnTitle(type));
    mBtnOperate->SetInteractable(!isCollected);
}

void MailContentBtn::OnClick() {
    switch (mType) {
        case EnumMailContentBtnType::Reward: return Controller().SendMailRewardCommand(mMailInfoModel);
        case EnumMailContentBtnType::Reply:
            return mMailInfoModel->Type == EnumMailType::MAIL_Alliance_ALL && !mMailInfoModel->FromUid.empty()
                       ? Systems().Chat()->ShowPrivateChatRoom(mMailInfoModel->FromUid)
                       : GameHelpSpec::ShowConversationWithTag("");
        case EnumMailContentBtnType::RestartGame:
            return LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "mail");
        case EnumMailContentBtnType::WeekCard: return OpenEvent(EnumActivityEventType::kEventTypeWeekCard);
        case EnumMailContentBtnType::MonthCard1:
        case EnumMailContentBtnType::MonthCard2:
        case EnumMailContentBtnType::MonthCard3: return OpenEvent(EnumActivityEventType::kEventTypeMonthCard);
        case EnumMailContentBtnType::ActivityView:
            return Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Activity);
        case EnumMailContentBtnType::UpdateGame:
            return PlatformHelper::OpenAppInMarket(Systems().Session()->LoginSessioner().DownloadUrl);
        case EnumMailContentBtnType::GoVote:
            return IsActivityOpen(EnumActivityEventType::kEventTypeVote)
                       ? GetActivity<Votes::ActivityVote>()->ShowView()
                       : ToastOf("bbs6");  // "No vote is running."
        default: return;  // Donate and ValentineBtn, for which only live servers ask, are shown without an action
    }
}

// ---- invitations ----

void MailAllianceInviteOrKickItem::OnBind(Binder& node) {
    node("mNodeInvite/mSprAllianceIcon", mSprAllianceIcon);
    node("mNodeInvite/Node/mLblAllianceName", mLblAllianceName);
    node("mNodeInvite/Node/mLblAllianceLeader", mLblAllianceLeader);
    node("mNodeInvite/Node/mLblAllianceMemberNum", mLblAllianceMemberNum);
    node("mNodeInvite/Node/mLblAlliancePower", mLblAlliancePower);
    node("mNodeInvite/Node/mNodeLang", mNodeLang);
    node("mNodeInvite/Node/mNodeLang/mLblLangTitle", mLblLangTitle);
    node("mNodeInvite/Node/mNodeLang/mSprLang", mSprLang);
    node("mNodeInvite/Node/mNodeLang/mLblLangText", mLblLangText);
    node("mLblAllianceDesc", mLblAllianceDesc);
    node("Buttons/mBtnJoin", mBtnJoin, &MailAllianceInviteOrKickItem::OnClickJoin);
    node("Buttons/mBtnJoinCorps", mBtnJoinCorps, &MailAllianceInviteOrKickItem::OnClickJoin);
}

void MailAllianceInviteOrKickItem::SetData(const Ref<MailAllianceReportInfoModel>& notice) {
    mNotice = notice;
    ShowFlag(mSprAllianceIcon, notice->IconAlliance);
    mLblAllianceName->SetText(AsTyped(notice->AllianceName));
    mLblAllianceLeader->SetText(Lang::GetString(Lang::LeaderBefore) +
                                AsTyped(notice->LearderName.empty() ? notice->InviterName : notice->LearderName));
    mLblAllianceMemberNum->SetText(
        Format("{0} {1}/{2}", Lang::GetString("alliance_member_txt"), notice->CurMember, notice->MaxMember));
    mLblAlliancePower->SetActive(notice->FightPower > 0);
    mLblAlliancePower->SetText(Lang::GetString(Lang::PowerBefore) + NumberText(notice->FightPower, "N0"));
    ShowAllianceLanguage();
    ShowContentAndBtn();
}

void MailAllianceInviteOrKickItem::ShowAllianceLanguage() {
    const std::string& code = mNotice->AllianceLang;
    const auto row = Language_InfoConfig::GetLanguageByCode(code);
    mLblLangTitle->SetText(Lang::GetString(Lang::Language) + Lang::GetString("single_colon"));
    mNodeLang->SetActive(code.empty() || row);
    mSprLang->SetActive(!code.empty());
    mLblLangText->SetText(Lang::GetString(code.empty() ? "115600" : code));  // "All languages"
    if (row) mSprLang->SetSprite(SpriteCollectionManager::GetSprite(std::string(row->Icon)));
}

void MailAllianceInviteOrKickItem::ShowContentAndBtn() {
    const bool isOpen = mNotice->Deal == 0, isKick = mNotice->Type == EnumMailType::MAIL_ALLIANCE_KICKOUT;
    const bool isRefusal = mNotice->Type == EnumMailType::MAIL_ALLIANCE_REFUSE_APPLY;
    // "{0} has removed you from the alliance. Another...", "The alliance {0} would like to fight at your..."
    const std::string text = isKick ? Lang::GetString(103785, AsTyped(mNotice->LearderName))
                                    : Lang::GetString(114017, AsTyped(mNotice->AllianceName));
    mLblAllianceDesc->SetText(isRefusal ? "" : text);
    mBtnJoin->SetActive(isOpen && !isKick);
    mBtnJoinCorps->SetActive(isOpen && isKick);
    if (isRefusal) mBtnJoin->SetButtonText(Lang::GetString(115211));  // "Find an alliance"
}

void MailAllianceInviteOrKickItem::OnClickJoin() {
    if (mNotice->Type != EnumMailType::MAIL_ALLIANCE_INVITE)
        return Systems().Alliance()->ShowAllianceSearchView(Me().IsInAlliance() ? EnumAllianceSearchType::enViewOther
                                                                                : EnumAllianceSearchType::enSearchJoin);
    if (Me().IsInAlliance()) return ToastOf("E100081");  // "You are in an alliance already."
    Controller().AcceptInvitation(mNotice);
}

void MailAllianceInviteTeleportItem::OnBind(Binder& node) {
    node("Top/mSprAllianceIcon", mSprAllianceIcon);
    node("Top/mLblAllianceName", mLblAllianceName);
    node("mLblMailContent", mLblMailContent);
    node("mNodeBtn/mBtnAccept", [] {
        if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAlliance);
        Systems().Alliance()->World.SendAlliancePointFindCommand(0);  // 0: near any member, not only the leader
    });
}

void MailAllianceInviteTeleportItem::SetData(const Ref<MailAllianceReportInfoModel>& notice) {
    ShowFlag(mSprAllianceIcon, notice->IconAlliance);
    mLblAllianceName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(notice->Abbr, notice->AllianceName)));
    // "{0} invites you to move your city beside the alliance's. Together..."
    mLblMailContent->SetText(Lang::GetString(115296, AsTyped(notice->InviterName)));
}

}  // namespace Mail
