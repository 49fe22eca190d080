/*
 * Fills one row of a mail list from its mail and passes on what the player does with it. Binding
 * has to come first, as the edit mode reads the type of the bound mail and the delete button needs
 * its uid. A press marks the mail as read, opens it and then tells the list, while the tick box
 * merely calls back, since the list holds the selection.
 */
#include "social/mail/views/MailListCell.h"

#include "app/localization/TimeTexts.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemHelper.h"
#include "social/mail/MailKinds.h"
#include "social/mail/views/MailLinks.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/ReportModels.h"
#include "ui/ViewParts.h"
#include "ui/behaviours/SlidingRow.h"
#include "ui/controls/TickBox.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumMailType;

constexpr int32_t twoDays = 2 * TimeHelper::ONE_DAY;  // younger mails show their age, older ones their date
constexpr int32_t maxSummaryLength = 40;
constexpr float iconSize = 70;

// A super weapon report takes its own icon if it has one. Otherwise each result but WIN counts as
// a failure, and IsAtk picks the attacker's or the defender's picture.
const char* BattleIcon(const MailBattleReportInfoModel& report) {
    if (const SuperWeaponNews* news = SuperWeaponNewsOf(report.TitleId); news && news->Icon) return news->Icon;
    if (report.ReportState == EnumMailBattleResult::WIN)
        return report.IsAtk ? "mail_list_icon_battle_city_victory" : "mail_list_icon_battle_city_defent_victory";
    return report.IsAtk ? "mail_list_icon_battle_city_failure" : "mail_list_icon_battle_city_defent_failure";
}

}  // namespace

void MailListCell::OnBind(Binder& node) {
    node("mNodeMove", mRow);
    node("mNodeMove/Row/Texts/Top/mLblMailName", mTitle);
    node("mNodeMove/Row/Texts/mLblMailDesc", mSummary);
    node("mNodeMove/Row/Texts/Top/mLblTime", mTime);
    node("mNodeMove/mSprUnread", mUnreadMark);
    node("mNodeMove/Row/Texts/Top/mSprSaved", mSavedMark);
    node("mNodeMove/Row/mNodeSelect", mCheckBox, [this] { OnBtnSelectClicked(); });
    node("mNodeMove/Row/mNodeSelect/mSprSelect", mTick);
    node("mNodeMove/Row/Icon/mSprMailIcon", mIcon);
    node("mNodeMove/eventCatcher", &MailListCell::OnClickMail);
    node("mNodeMove/mNodeDelete", &MailListCell::OnClickDelete);
}

void MailListCell::Binding(const Ref<MailInfoModel>& mail) {
    mMail = mail;
    mRow->Reset();
    const std::string sender = WorldMapSpec::GetFormattedPlayerNameFlat(mail->Abbr, mail->FromName);
    mTitle->SetText(AsTyped(mail->CellTitle.empty() ? sender : mail->CellTitle));
    // The text is cut before AsWritten treats it, so the limit of 40 applies to the mail's own
    // text.
    mSummary->SetText(AsWritten(*mail, WorldMapSpec::FormattedStringByLength(mail->ListText(), maxSummaryLength)));
    mTime->SetText(GetTimeString(mail->CreateTime));
    mUnreadMark->SetActive(mail->IsUnread());
    mSavedMark->SetActive(mail->Save == 1);
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(IconOf(*mail)));
    ItemHelper::AutoScaleBySize(mIcon, iconSize);
}

// The comparison is strict, so a mail exactly two days old already shows its date. A creation time
// ahead of the clock gives a negative age, which is described as an age, too.
std::string MailListCell::GetTimeString(int64_t createTime) {
    const int64_t age = TimeHelper::GetWorldTimestampInSec() - createTime;
    if (age < twoDays) return TimeHelper::GetTimePassDescriptionBySeconds(static_cast<int32_t>(age));
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(createTime);
    return TimeHelper::GetGameDayTimeString(static_cast<double>(local), "MM-dd HH:mm");
}

// A reward comes before all else, then the result of a battle, then the kind of mail. A kind
// without an icon falls back to the mail's own Pic: if that is "0", the row shows
// mail_list_icon_system_other.
std::string MailListCell::IconOf(const MailInfoModel& mail) {
    if (mail.HasReward()) return "mail_list_icon_reward_not_get";
    const auto report =
        mail.Type == MAIL_BATTLE_REPORT ? dynamic_cast<const MailBattleReportInfoModel*>(&mail) : nullptr;
    const char* icon = report ? BattleIcon(*report) : KindOf(mail.Type).Icon;
    const std::string name = icon ? icon : mail.Pic;
    return name.empty() || name == "0" ? "mail_list_icon_system_other" : name;
}

void MailListCell::SetEditMode(bool isOn) {
    mCheckBox->SetActive(isOn);
    // Rows of arena mails stay fixed even outside the edit mode, so their delete button can't be
    // slid into view.
    mRow->CanSlide = !isOn && !IsOfArena(mMail->Type);
}

void MailListCell::SetSelected(bool isSelected) { ShowTick(mTick, isSelected); }

// ---- what is pressed ----

void MailListCell::OnClickMail() {
    if (mRow->IsDragging()) return;
    // Held here because OnListCellClicked makes the list show its rows anew, which may bind this
    // cell to another mail before the type is read below.
    const Ref<MailInfoModel> mail = mMail;
    Mails().DataController.MarkAsRead(mail);
    mUnreadMark->SetActive(false);
    Mails().ShowMailReadView(mail);
    OnListCellClicked();
    if (mail->Type == MAIL_BATTLE_REPORT) OfferToRate(EnumScoreType::PLAYER_MAIL);
}

void MailListCell::OnClickDelete() {
    if (!mMail || IsRefusedToDelete(*mMail)) return;
    // The row isn't removed here. The list refreshes itself when it is told of the deletion.
    Mails().DataController.SendMailDeleteCommand(mMail->Uid);
}

}  // namespace Mail
