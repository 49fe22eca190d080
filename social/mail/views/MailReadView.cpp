/*
 * Shows one opened mail with its sender, text, report, rewards and actions, and lets its type
 * decide which of these appear. ShowView sets mMail, on which all the refresh methods work. It
 * draws the whole mail if the content has been read before; otherwise it draws the heading,
 * requests the content and draws the rest when that has come. Later news of the mails renew only
 * the text, the buttons and the save state, and a deletion closes the view.
 */
#include "social/mail/views/MailReadView.h"

#include <algorithm>

#include "app/platform/DeviceExtension.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/ReportViews.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoCell.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumMailType;

constexpr float headSize = 76;

template <size_t N>
bool IsOneOf(EnumMailType type, const EnumMailType (&types)[N]) {
    return std::ranges::find(types, type) != std::end(types);
}

// These mails put their list text in the title, and show the head of their sender in place of the
// guide's.
constexpr EnumMailType allianceNotices[] = {MAIL_ALLIANCE_INVITE, MAIL_ALLIANCE_APPLY, MAIL_ALLIANCE_INVITE_TELEPORT,
                                            MAIL_ALLIANCE_KICKOUT, MAIL_ALLIANCE_REFUSE_APPLY};
// These show a report or a card in place of the text.
constexpr EnumMailType withoutText[] = {MAIL_ALLIANCE_INVITE,  MAIL_ALLIANCE_INVITE_TELEPORT,
                                        MAIL_ALLIANCE_KICKOUT, MAIL_ALLIANCE_REFUSE_APPLY,
                                        MAIL_RESOURCE_HELP,    MAIL_OCCUPY_REPORT};

// A scouting mail has its text only if ItemIdFlag is 1. For MAIL_DETECTED, RefreshReport tests the
// opposite, so text and report exclude each other; for MAIL_DETECT_REPORT it goes by the type of
// the place instead.
bool ShowsText(const MailInfoModel& mail) {
    const bool isScouting = mail.Type == MAIL_DETECT_REPORT || mail.Type == MAIL_DETECTED;
    return !IsOneOf(mail.Type, withoutText) && (!isScouting || mail.ItemIdFlag == 1) && !mail.Contents.empty();
}

// It announces a new version of the game.
bool IsUpdate(const MailInfoModel& mail) { return mail.Type == MAIL_SYSUPDATE && !mail.Version.empty(); }

// The mail's own Share mark is enough for any type. Without it only a scouting report qualifies,
// provided it has the player's data and isn't about a big smash building.
bool CanShare(const MailInfoModel& mail) {
    const auto place = static_cast<EnumTileType>(mail.PointType);
    const bool isSmash = place == EnumTileType::BIG_SMASH_CENTER || place == EnumTileType::BIG_SMASH_BUNKER;
    return mail.Share == 1 || (mail.Type == MAIL_DETECT_REPORT && mail.MailUserInfo && !isSmash);
}

// The order of the calls is the order of the buttons, and several may apply at once: an
// ALL_SERVICE mail that asks for a reply and lists rewards gets Reply, then Reward.
std::vector<EnumMailContentBtnType> ButtonsOf(const MailInfoModel& mail) {
    using enum EnumMailContentBtnType;
    std::vector<EnumMailContentBtnType> buttons;
    const auto add = [&](bool isAsked, EnumMailContentBtnType button) {
        if (isAsked) buttons.push_back(button);
    };
    add(mail.Type == MAIL_Alliance_ALL || (mail.Type == ALL_SERVICE && mail.Reply == EnumReplyType::Reply), Reply);
    // The heading of an update depends on the mail alone, but this button also on the version of
    // the app, so an old announcement can still be read without offering the update.
    add(mail.Type == MAIL_SYSUPDATE && DeviceExtension::IsGreaterthanAppVersion(mail.Version), UpdateGame);

    // Live servers may send these two.
    const bool isHidden = !mail.HasReward() && (mail.TitleId == "164126" || mail.TitleId == "throneopt_9");
    // Purchases list what was bought, so there is nothing to collect. The two titles above lose
    // the button once HasReward is false, while other mails keep it as long as rewards are listed.
    add(mail.Type != MAIL_PAY_HISTORY && !mail.ListReward.empty() && !isHidden, Reward);

    add(mail.Reply == EnumReplyType::RestartGame, RestartGame);
    add(mail.Reply == EnumReplyType::GoVote, GoVote);
    add(mail.Reply == EnumReplyType::Donate, Donate);
    add(mail.Reply == EnumReplyType::JumpActivityView, ActivityView);

    // Offers are recognized by their titles and texts. Only live servers may send them, too.
    const bool isMonthCard = mail.TitleId == "162898";
    add(mail.TitleId == "162900", WeekCard);
    // A month card takes both ids: title 162898 with text 162904 gives MonthCard2, and with an
    // unknown text there is no button.
    add(isMonthCard && mail.ContentsId == "162899", MonthCard1);
    add(isMonthCard && mail.ContentsId == "162904", MonthCard2);
    add(isMonthCard && mail.ContentsId == "162905", MonthCard3);
    add(mail.TitleId == "valentine_flower_mail1" || mail.TitleId == "valentine_flower41", ValentineBtn);
    return buttons;
}

}  // namespace

void MailReadView::Open(const Ref<MailInfoModel>& mail) {
    UIManager::CreateActionBarView<MailReadView>()->ShowView(mail);
}

void MailReadView::OnCreateProvider() { SetActionBar(EProviderType::NORMAL_BACK); }

void MailReadView::OnBind(Binder& node) {
    node("NodeTitle/mLblMailTitle", mTitle)("NodeTitle/mLblMailTime", mTime);
    node("mSprPoster", mPoster)("mNodeTopHead", mSenderPart);
    node("mNodeTopHead/Head/mSprDefaultHead", mDefaultHead)("mNodeTopHead/Head/PlayerHead", mPlayerHead);
    node("mNodeTopHead/Texts/mLblMailName", mSender)("mNodeTopHead/Texts/mLblMailDesc", mSubject);
    node("mScrollView/Viewport/Content/Letter/mLblMailContent", mText);
    node("mScrollView/Viewport/Content/mMailHotImage", mPicture);
    node("mScrollView/Viewport/Content/mNodeReport", mReport);
    node("mScrollView/Viewport/Content/mNodeReward", mRewards);
    node("mNodeBtns", mButtons);
    node("mBottomMenu", mBottomMenu);
}

void MailReadView::OnInitializeComponent() {
    Controller().MailRefreshObserver.Subscribe({this, &MailReadView::OnMailRefresh}).AddTo(Disposables());
    // The handler doesn't ask which mail was deleted, so any deletion closes the view.
    Controller().MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    mText->OnLinkClick = {this, &MailReadView::OnLinkClicked};
}

void MailReadView::ShowView(const Ref<MailInfoModel>& mail) {
    mMail = mail;
    if (mail->IsReadContent) return RefreshView();
    // RefreshView draws the heading a second time when the content is there. What belongs to the
    // heading must therefore replace its earlier items and not add to them.
    RefreshHeading();
    Controller().SendMailReadCommand(mail->Uid, mail->Type, {this, &MailReadView::RefreshView});
}

void MailReadView::RefreshView() {
    RefreshHeading();
    RefreshReport();
    OnMailRefresh();
}

void MailReadView::RefreshHeading() {
    RefreshTitle();
    RefreshSender();
    RefreshPicture();
    RefreshMenu();
    RefreshRewards();
}

// Leaves out the heading and the report, whose items would otherwise be removed and built again
// each time mails come in.
void MailReadView::OnMailRefresh() {
    RefreshContent();
    RefreshButtons();
    RefreshSaveButton();
}

// ---- sender ----

void MailReadView::RefreshTitle() {
    const MailInfoModel& mail = *mMail;
    // Later lines overrule earlier ones: first the sender's name, then the list text of an
    // alliance notice, then the fixed title of an update.
    std::string title = AsTyped(mail.FromName);
    if (IsOneOf(mail.Type, allianceNotices)) title = AsWritten(mail, mail.ListText());
    if (IsUpdate(mail)) title = Lang::GetString(102996);  // "A new version is here"
    mTitle->SetText(title);
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(mail.CreateTime);
    mTime->SetText(TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(local)));
}

void MailReadView::RefreshSender() {
    const MailInfoModel& mail = *mMail;
    // The poster takes the place of the whole sender part, so head, name and subject needn't be
    // filled.
    if (!mail.CkfContents.empty()) return ShowPoster("mail_poster");
    RefreshHead();
    std::string name = WorldMapSpec::GetFormattedPlayerNameFlat(mail.Alliance, mail.FromName);
    if (mail.Type == MAIL_Alliance_ALL) name += Lang::GetString(105589);                  // " to all members"
    mSender->SetText(IsUpdate(mail) ? Lang::GetString("HeroName_2088") : AsTyped(name));  // "Nora Swift"
    // "Version {0}"
    mSubject->SetText(IsUpdate(mail) ? Lang::GetString(114107, mail.Version) : AsWritten(mail, mail.Title));
}

// Two images share one place, and the version decides between them. An alliance notice with PicVer
// 3 shows the player's own head, found by uid and version. With PicVer 0 and a Pic of "0" it shows
// CommonHead. Other mails keep version 0, and thus the guide's head.
void MailReadView::RefreshHead() {
    const MailInfoModel& mail = *mMail;
    const bool hasPic = !mail.Pic.empty() && mail.Pic != "0";
    std::string picture = "guidePlayerIcon", uid;  // the game's own mails have its guide's head
    int32_t version = 0;
    if (IsOneOf(mail.Type, allianceNotices)) {
        picture = hasPic ? mail.Pic : PlayerHeadSpec::CommonHead;
        uid = mail.FromUid;
        version = mail.PicVer;
    }
    mDefaultHead->SetSprite(HeadNamed(picture));
    ItemHelper::AutoScaleBySize(mDefaultHead, headSize);
    mDefaultHead->SetActive(version <= 0);
    mPlayerHead->SetActive(version > 0);
    if (version > 0) mPlayerHead->SetPlayerInfo(uid, version);
}

void MailReadView::ShowPoster(const std::string& name) {
    mSenderPart->SetActive(false);
    mPoster->SetActive(true);
    mPoster->SetHotImageId(name);
}

// ---- text ----

void MailReadView::RefreshPicture() {
    const MailInfoModel& mail = *mMail;
    // The name alone isn't enough: without mailPicMd5 the picture stays hidden.
    const bool hasPicture = (mail.Type == ALL_SERVICE || mail.Type == MAIL_SYSUPDATE) && !mail.mailPicName.empty() &&
                            !mail.mailPicMd5.empty();
    mPicture->SetActive(hasPicture);
    if (hasPicture) mPicture->SetHotImageId(mail.mailPicName);
}

void MailReadView::RefreshContent() {
    const bool showsText = ShowsText(*mMail);
    // Switches the label's parent, so that the whole letter goes and leaves no gap in the scrolled
    // content.
    mText->GetNode()->Parent()->SetActive(showsText);
    if (!showsText) return;
    // Kept beyond this call, because a later click is resolved with it. The links and the markup
    // on the screen must always come from the same call.
    mLinks = LinkContents(*mMail);
    mText->SetText(mLinks.Markup);
}

void MailReadView::OnLinkClicked(const std::string& name) {
    // LinkContents looks for a place only if it has found no pages, so a mail never has both. With
    // a place set, the name of the link doesn't matter.
    if (mLinks.Place) {
        // The place is in the kingdom from which the mail comes, not in the one where he is now.
        const int64_t point = WorldMapSpec::LogicPositionToLocationId(*mLinks.Place);
        return GoToPlace(static_cast<int32_t>(point), mMail->ServerId, /*opensTile=*/false);
    }
    mLinks.OpenPage(name);
}

// Shows a report in place of the sender. If the mail isn't of the class MAIL, nothing is added and
// the sender stays visible.
template <class ITEM, class MAIL>
void MailReadView::AddReport() {
    const auto report = Cast<MAIL>(mMail);
    if (!report) return;
    mSenderPart->SetActive(false);
    AddSubitemToNode<ITEM>(mReport)->SetData(report);
}

void MailReadView::RefreshReport() {
    const MailInfoModel& mail = *mMail;
    const auto notice = Cast<MailAllianceReportInfoModel>(mMail);
    // Starting from an empty node, a repeated call replaces the report and doesn't add a second
    // one.
    RemoveSubitemsFromNode(mReport);
    switch (mail.Type) {
        case MAIL_ALLIANCE_INVITE:
        case MAIL_ALLIANCE_KICKOUT:
        case MAIL_ALLIANCE_REFUSE_APPLY:
            // Added directly and not through AddReport, because these notices keep their sender
            // part.
            if (notice) AddSubitemToNode<MailAllianceInviteOrKickItem>(mReport)->SetData(notice);
            return;
        case MAIL_ALLIANCE_INVITE_TELEPORT:
            if (notice) AddSubitemToNode<MailAllianceInviteTeleportItem>(mReport)->SetData(notice);
            return;
        // The only report with a poster above it. Its item works on the plain MailInfoModel, so it
        // needs no class of its own.
        case MAIL_RESOURCE_HELP: ShowPoster("Mail_caiji"); return AddReport<MailResourceHelpItem, MailInfoModel>();
        case MAIL_OCCUPY_REPORT: return AddReport<MailOccupationReportItem, MailOccupyReportInfoModel>();
        case MAIL_DETECT_REPORT:
            // For this type of place no report is added, and the sender part remains.
            if (mail.PointType != static_cast<int32_t>(EnumTileType::MailDetectReportProtect))
                AddReport<MailDetectPlayerItem, MailDetectReportInfoModel>();
            return;
        case MAIL_DETECTED:
            if (mail.ItemIdFlag != 1) AddReport<MailDetectedByPlayerItem, MailDetectedReportInfoModel>();
            return;
        default: return;
    }
}

// ---- rewards and actions ----

void MailReadView::RefreshRewards() {
    const MailInfoModel& mail = *mMail;
    // The rewards belong to the heading, which may be drawn before and after the content is
    // loaded; without this they would be listed twice.
    RemoveSubitemsFromNode(mRewards);
    mRewards->SetActive(!mail.ListReward.empty());
    if (mail.ListReward.empty()) return;
    AddSubitemToNode<MailContentTitleItem>(mRewards)->SetTitle(
        Lang::GetString(mail.Type == MAIL_PAY_HISTORY ? 111526 : Lang::Rewards));  // "Purchased"
    for (const Ref<ItemPresenterInfo>& reward : mail.ListReward) {
        const auto row = AddSubitemToNode<AllianceTaskBoxInfoCell>(mRewards);
        row->Binding(reward);
        row->SetItemCardClickActive(true);
    }
}

void MailReadView::RefreshButtons() {
    // Worked out anew each time, as a refresh can change what the mail offers. The Reward button
    // of "throneopt_9", for one, goes when HasReward turns false.
    const std::vector<EnumMailContentBtnType> buttons = ButtonsOf(*mMail);
    mButtons->SetActive(!buttons.empty());
    ShowItems<MailContentBtn>(mButtons, buttons, [this](MailContentBtn& button, EnumMailContentBtnType type) {
        button.Binding(mMail, type);
    });
}

void MailReadView::RefreshMenu() {
    using enum EnumMailMenuItemType;
    std::vector<EnumMailMenuItemType> entries;
    // Another player's report can neither be kept nor deleted.
    const bool isHeld = bool(Mails().DataProvider.GetMailByUid(mMail->Uid));
    if (isHeld) entries.push_back(Save);
    // A held mail of this type has Save, Translate, Copy and Delete, in this order, and Share at
    // the end if it can be shared.
    if (mMail->Type == ALL_SERVICE) entries.insert(entries.end(), {Translate, Copy});
    if (isHeld) entries.push_back(Delete);
    if (CanShare(*mMail)) entries.push_back(Share);
    const RefList<MailMenuItem> items = ShowItems<MailMenuItem>(
        mBottomMenu, entries, [this](MailMenuItem& item, EnumMailMenuItemType type) { item.RefreshItem(type, mMail); });
    // Counts on Save being the first entry of a held mail; with another one before it, the save
    // state would be refreshed on the wrong item. If the mail isn't held, the menu may even be
    // empty and have no front.
    mSaveItem = isHeld ? items.front() : nullptr;
    RefreshSaveButton();
}

void MailReadView::RefreshSaveButton() {
    // Null for a mail that isn't held, whose menu has no Save.
    if (mSaveItem) mSaveItem->RefreshSaveState();
}

}  // namespace Mail
