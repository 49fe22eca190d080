/*
 * Shows a short bubble when the report of a battle or a hunt comes in. Two mail properties, a uid
 * and a channel, lead to ShowBattleReport and ShowHuntReport. Both look up the mail, remember its
 * channel and hand title, text and outcome to ShowBubbleContent, which fills the bubble and marks
 * it as news. PopOnceSeen, tried at once and then on each frame, plays it when the screen is free.
 * The remembered channel decides later what a tap opens.
 */
#include "ui/main/entries/BattleReportBubbleNode.h"

#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"

namespace {

constexpr size_t reportDisplayLength = 22;  // UTF-16 units

int32_t TextOfResult(Mail::EnumMailMonsterResult result) {
    using enum Mail::EnumMailMonsterResult;
    // Victory and any value without a case reach the return at the end.
    switch (result) {
        case None:
        case Invalid: return 103786;   // "Target lost"
        case FirstKil: return 103758;  // "First victory"
        case Failed:
        case End: return 140095;  // "Battle over"
        case Victory: break;
    }
    return 105117;  // "Victory"
}

std::string DescribeHunt(const Mail::MailMonsterReportInfoModel& report) {
    using enum Mail::EnumMailMonsterResult;
    // The list must not be empty; ShowHuntReport checks that before it calls this or HasWonHunt.
    const Mail::MailMonsterReportModel& fight = *report.MonsterReports.front();
    const bool wasGone = fight.MonsterResult == None || fight.MonsterResult == Invalid;
    if (report.Type == Mail::EnumMailType::MAIL_ATTACK_MONSTER && !wasGone)
        return Lang::GetString(164778, fight.GetMonsterName());  // "vs {0}"
    // The alliance fights its boss together, so no single march wins.
    const bool isShared = !wasGone && report.Type == Mail::EnumMailType::MAIL_ALLIANCE_BOSS_ATTACK;
    // A shared boss is described by End whatever its result, so even a Victory reads as the name,
    // two spaces and "Battle over".
    return fight.GetMonsterName() + "  " + Lang::GetString(TextOfResult(isShared ? End : fight.MonsterResult));
}

// A monster that still stands, or was gone, is no victory. Those whom many fight together are won by none alone.
bool HasWonHunt(const Mail::MailMonsterReportInfoModel& report) {
    using enum Mail::EnumMailMonsterResult;
    const Mail::EnumMailMonsterResult result = report.MonsterReports.front()->MonsterResult;
    if (result == None || result == Invalid) return false;
    // Failed counts as a loss only for an ordinary monster. With MAIL_ALLIANCE_BOSS_ATTACK the
    // same result gives true, and the bubble gets the green title and the coloured cup.
    return result != Failed || report.Type != Mail::EnumMailType::MAIL_ATTACK_MONSTER;
}

Ref<Mail::MailMonsterReportInfoModel> MonsterReportOf(Mail::EnumMailChannelID channel) {
    return Cast<Mail::MailMonsterReportInfoModel>(Systems().Mail()->DataProvider.GetSpecMailByChannelID(channel));
}

}  // namespace

void BattleReportBubbleNode::OnBind(Binder& node) {
    node("Body", &BattleReportBubbleNode::OnClick);
    node("Body/m_battleBubbleCup", mBattleBubbleCup);
    node("Body/m_battleBubbleTitle", mBattleBubbleTitle);
    node("Body/m_battleBubbleTip", mBattleBubbleTip);
}

void BattleReportBubbleNode::OnInitializeComponent() {
    // Hidden by its scale and not by deactivating it, as PopOnceSeen animates this same scale up
    // from zero.
    Root()->Find("Body")->SetLocalScale({0, 0, 1});
    Ptr<MailSystem> mail = Systems().Mail();
    if (!mail) return;
    mail->DataProvider.ReceiveMailUid.Subscribe({this, &BattleReportBubbleNode::ShowBattleReport}).AddTo(Disposables());
    mail->DataProvider.ReceiveMailChannelID.Subscribe({this, &BattleReportBubbleNode::ShowHuntReport})
        .AddTo(Disposables());
    // Polled, because news may have to wait until a page closes or the host is shown.
    Timer::EveryFrame({this, &BattleReportBubbleNode::PopOnceSeen}).AddTo(Disposables());
}

void BattleReportBubbleNode::ShowBattleReport(const std::string& mailUid) {
    // ShowBubbleContent sets the uid back to empty, which may call this handler again; that call
    // ends here.
    if (mailUid.empty()) return;
    const Ref<Mail::MailBattleReportInfoModel> report =
        Cast<Mail::MailBattleReportInfoModel>(Systems().Mail()->DataProvider.GetMailByUid(mailUid));
    if (!report) return;
    // Kept for OnClick, which may come long after the property was reset.
    mReportChannel = report->ChannelId;
    ShowBubbleContent(report->CellTitle, report->CellDesc, report->ReportState == Mail::EnumMailBattleResult::WIN);
}

void BattleReportBubbleNode::ShowHuntReport(Mail::EnumMailChannelID channelId) {
    // The value that ShowBubbleContent resets to, as with the empty uid above.
    if (channelId == Mail::EnumMailChannelID::CHANNELID_NONE) return;
    const Ref<Mail::MailMonsterReportInfoModel> report = MonsterReportOf(channelId);
    if (!report || report->MonsterReports.empty()) return;
    mReportChannel = report->ChannelId;
    // "Battle Reports"
    ShowBubbleContent(Lang::GetString(105519), DescribeHunt(*report), HasWonHunt(*report));
}

void BattleReportBubbleNode::ShowBubbleContent(const std::string& title, const std::string& desc, bool win) {
    if (Ptr<MailSystem> mail = Systems().Mail()) {  // a report shows once
        // Clearing both also makes the next report a change of value, even if it comes through the
        // same channel as this one.
        mail->DataProvider.ReceiveMailUid.SetValue("");
        mail->DataProvider.ReceiveMailChannelID.SetValue(Mail::EnumMailChannelID::CHANNELID_NONE);
    }
    mBattleBubbleTitle->SetStyle(win ? TextStyleEnum::KEL_Green_W4_Normal_ : TextStyleEnum::KEL_Red_Normal_);
    mBattleBubbleTitle->SetText(title);
    mBattleBubbleTip->SetText(AsTyped(CutAfter(desc, reportDisplayLength)));
    ImageExtension::SetGrayForUI(mBattleBubbleCup, !win);
    // There is one flag and one set of labels, so a report that comes while another waits replaces
    // it, and only the latest is shown.
    mHasNews = true;
    PopOnceSeen();
}

// Below a page it would be over before the player comes back.
void BattleReportBubbleNode::PopOnceSeen() {
    if (!mHasNews || !Root()->IsActiveInTree() || UIManager::IsShowingPopupView()) return;
    // Cleared before the animation starts, or the next frame would start it anew.
    mHasNews = false;
    const Ptr<Node> body = Root()->Find("Body");
    const auto scaleTo = [&](float scale, double seconds) { return Tween::Scale(body, {scale, scale, 1}, seconds); };
    // Two sequences would pull at the same scale. A killed one may stop halfway, so the scale is
    // set back to zero afterwards.
    if (mPopping) mPopping->Kill();
    body->SetLocalScale({0, 0, 1});
    // Grows a little too far, settles, stays and shrinks: 0.2 + 0.1 + 1.5 + 0.2 = 2 seconds in
    // all.
    mPopping = Tween::Sequence();
    mPopping->Append(scaleTo(1.15f, 0.2))
        ->Append(scaleTo(1, 0.1))
        ->AppendInterval(1.5)
        ->Append(scaleTo(0, 0.2))
        ->EndWith(this);
}

void BattleReportBubbleNode::OnClick() {
    Ptr<MailSystem> mail = Systems().Mail();
    if (!mail) return;
    // Opened first, whatever the report was. If no hunt report is found for the channel below, the
    // player is left on this view.
    mail->ShowMailView();
    // Fights have a mail each; all hunts of a kind share one.
    if (mReportChannel == Mail::EnumMailChannelID::CHANNELID_FIGHT)
        mail->ShowMailListView(mReportChannel);
    else if (const Ref<Mail::MailMonsterReportInfoModel> report = MonsterReportOf(mReportChannel))
        mail->ShowMailMonsterReportView(report);
}
