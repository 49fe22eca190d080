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
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumMailType;

constexpr int32_t twoDays = 2 * TimeHelper::ONE_DAY;
constexpr int32_t longestText = 40;
constexpr float iconSize = 70;

const char* BattleIcon(const MailBattleReportInfoModel& report) {
    if (const SuperWeaponNews* news = SuperWeaponNewsOf(report.TitleId); news && news->Icon) return news->Icon;
    if (report.ReportState == EnumMailBattleResult::WIN)
        return report.IsAtk ? "mail_list_icon_battle_city_victory" : "mail_list_icon_battle_city_defent_victory";
    return report.IsAtk ? "mail_list_icon_battle_city_failure" : "mail_list_icon_battle_city_defent_failure";
}

}  // namespace

void MailListCell::OnBind(Binder& node) {
    node("mNodeMove", mNodeMove);
    node("mNodeMove/Row/Texts/Top/mLblMailName", mLblMailName);
    node("mNodeMove/Row/Texts/mLblMailDesc", mLblMailDesc);
    node("mNodeMove/Row/Texts/Top/mLblTime", mLblTime);
    node("mNodeMove/mSprUnread", mSprUnread);
    node("mNodeMove/Row/Texts/Top/mSprSaved", mSprSaved);
    node("mNodeMove/Row/mNodeSelect", mNodeSelect, [this] { OnBtnSelectClicked(); });
    node("mNodeMove/Row/mNodeSelect/mSprSelect", mSprSelect);
    node("mNodeMove/Row/Icon/mSprMailIcon", mSprMailIcon);
    node("mNodeMove/eventCatcher", &MailListCell::OnClickMail);
    node("mNodeMove/mNodeDelete", &MailListCell::OnClickDelete);
}

void MailListCell::Binding(const Ref<MailInfoModel>& mail) {
    mMailInfoModel = mail;
    mNodeMove->Reset();
    const std::string sender = WorldMapSpec::GetFormattedPlayerNameFlat(mail->Abbr, mail->FromName);
    mLblMailName->SetText(AsTyped(mail->CellTitle.empty() ? sender : mail->CellTitle));
    mLblMailDesc->SetText(AsWritten(*mail, WorldMapSpec::FormattedStringByLength(mail->ListText(), longestText)));
    mLblTime->SetText(GetTimeString(mail->CreateTime));
    mSprUnread->SetActive(mail->IsUnread());
    mSprSaved->SetActive(mail->Save == 1);
    mSprMailIcon->SetSprite(SpriteCollectionManager::GetSprite(IconOf(*mail)));
    ItemHelper::AutoScaleBySize(mSprMailIcon, iconSize);
}

std::string MailListCell::GetTimeString(int64_t createTime) {
    const int64_t age = TimeHelper::GetWorldTimestampInSec() - createTime;
    if (age < twoDays) return TimeHelper::GetTimePassDescriptionBySeconds(static_cast<int32_t>(age));
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(createTime);
    return TimeHelper::GetGameDayTimeString(static_cast<double>(local), "MM-dd HH:mm");
}

std::string MailListCell::IconOf(const MailInfoModel& mail) {
    if (mail.HasReward()) return "mail_list_icon_reward_not_get";
    const auto report =
        mail.Type == MAIL_BATTLE_REPORT ? dynamic_cast<const MailBattleReportInfoModel*>(&mail) : nullptr;
    const char* icon = report ? BattleIcon(*report) : KindOf(mail.Type).Icon;
    const std::string name = icon ? icon : mail.Pic;
    return name.empty() || name == "0" ? "mail_list_icon_system_other" : name;
}

void MailListCell::SetEditMode(bool isOn) {
    mNodeSelect->SetActive(isOn);
    mNodeMove->CanSlide = !isOn && !IsOfArena(mMailInfoModel->Type);
}

void MailListCell::SetSelected(bool isSelected) { ShowTick(mSprSelect, isSelected); }

// ---- what is pressed ----

void MailListCell::OnClickMail() {
    if (mNodeMove->IsDragging()) return;
    const Ref<MailInfoModel> mail = mMailInfoModel;
    if (mail->IsUnread()) {
        if (!IsOfArena(mail->Type)) Mails().DataController.SendMailReadStatusCommand(mail);
        Mails().DataProvider.MailCount.ChangeUnReadCount(mail->ChannelId, -1);
    }
    mail->SetMaildRead();
    mSprUnread->SetActive(false);
    Mails().ShowMailReadView(mail);
    OnListCellClicked();
    if (mail->Type == MAIL_BATTLE_REPORT) OfferToRate(EnumScoreType::PLAYER_MAIL);
}

void MailListCell::OnClickDelete() {
    if (!mMailInfoModel || IsRefusedToDelete(*mMailInfoModel)) return;
    Mails().DataController.SendMailDeleteCommand(mMailInfoModel->Uid);
}

}  // namespace Mail
