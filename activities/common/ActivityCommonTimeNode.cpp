/*
 * Writes either a fixed text or a running countdown into the line at the head of an event's page.
 * SetGameActivity chooses between them and subscribes to the event's seconds left. Each tick then
 * asks the event for its state, which decides the wording, so the line moves from pending to open
 * to ended by itself. The button beside it shows the event's rules unless the page has put in an
 * action of its own.
 */
#include "activities/common/ActivityCommonTimeNode.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/RatioDataProvider.h"
#include "ui/ViewParts.h"

namespace {

// The result needs a {0} for the time. The alliance battle's text is used as a mere heading, so
// the place is appended to it.
std::string OpenFormat(EnumActivityEventType type) {
    switch (type) {
        // "The season ends in {0}"
        case EnumActivityEventType::kEventTypeTenLevel: return Lang::GetString("ladder_time2");
        // "The battle ends in"
        case EnumActivityEventType::kEventTypeAllianceBattle: return Lang::GetString("guildbattle_3") + " {0}";
        case EnumActivityEventType::kEventTypeMonthSignIn: return Lang::GetString(102200);  // "Resets in {0}"
        case EnumActivityEventType::kEventTypeMilitaryRank: return Lang::GetString("ranktest_time");
        default: return Lang::GetString("challenge_attack_time");
    }
}

std::string PendingFormat(EnumActivityEventType type) {
    switch (type) {
        case EnumActivityEventType::kEventTypeTenLevel: return Lang::GetString(Lang::StartsSoon) + " {0}";
        // "The battle starts in"
        case EnumActivityEventType::kEventTypeAllianceBattle: return Lang::GetString("guildbattle_2") + " {0}";
        default: return Lang::GetString("challenge_ready_time");
    }
}

}  // namespace

void ActivityCommonTimeNode::OnBind(Binder& node) {
    node("mLblTime", mTimeLeft);
    node("mBtnTip", mTipButton, &ActivityCommonTimeNode::OnClickTip);
}

void ActivityCommonTimeNode::SetGameActivity(Ptr<IGameActivity> gameActivity, const std::string& specialText) {
    if (!gameActivity) return;
    mGameActivity = gameActivity;
    // Decides the button's visibility anew. For an event without rules, BtnTipOverride must
    // therefore come after this call, or its button is hidden again.
    mTipButton->SetActive(!gameActivity->GetTipStr().empty());
    // Ends the former countdown before a fixed text is written, or its next tick would overwrite
    // that text.
    mCountdown.Dispose();
    Root()->Find("Clock")->SetActive(specialText.empty());
    if (!specialText.empty()) return SetSpecialText(specialText);
    mCountdown = gameActivity->LeftSecondsTillNextState.Subscribe({this, &ActivityCommonTimeNode::OnTimer});
}

// Leaves a running countdown alone, whose next tick replaces this text. A text that should stay
// goes through SetGameActivity.
void ActivityCommonTimeNode::SetSpecialText(const std::string& specialText) { mTimeLeft->SetText(specialText); }

void ActivityCommonTimeNode::BtnTipOverride(Callback<> onClick) {
    mOnTip = std::move(onClick);
    mTipButton->SetActive(true);
}

void ActivityCommonTimeNode::OnTimer(int64_t leftSeconds) {
    const EnumActivityState state = mGameActivity->State();
    Root()->Find("Clock")->SetActive(state != EnumActivityState::None);
    switch (state) {
        // Only the clock is hidden; the label keeps its last text.
        case EnumActivityState::None: return;
        case EnumActivityState::PendingStart:
            return ShowTimeLeft(PendingFormat(mGameActivity->ActivityType()), leftSeconds);
        case EnumActivityState::Open: return ShowTimeToEnd(leftSeconds);
        case EnumActivityState::End: return ShowEnded();
    }
}

void ActivityCommonTimeNode::ShowTimeToEnd(int64_t leftSeconds) {
    std::string format = OpenFormat(mGameActivity->ActivityType());
    // The event may change both the wording and the seconds, so the test for zero has to follow
    // this call.
    mGameActivity->AdjustOpenCountdown(format, leftSeconds);
    if (leftSeconds <= 0) return ShowEnded();
    ShowTimeLeft(format, leftSeconds);
}

void ActivityCommonTimeNode::ShowTimeLeft(const std::string& format, int64_t leftSeconds) {
    mTimeLeft->SetText(Format(format, TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(leftSeconds))));
}

void ActivityCommonTimeNode::ShowEnded() { mTimeLeft->SetText(Lang::GetString("blog_event_end_text")); }

void ActivityCommonTimeNode::OnClickTip() {
    if (!mGameActivity) return;
    // The page's own action goes before the rules, but it too needs an event to have been set.
    if (mOnTip) return mOnTip();
    const ActivityInfo& info = mGameActivity->GetInfo();
    const std::string faq =
        info.FaQ_Id.empty() ? Systems().Item()->GetRatioDataProvider().GetFaqId(info.ActivityId) : info.FaQ_Id;
    GameHelpSpec::ShowHelpTips(mGameActivity->GetTipStr(), Lang::GetString(Lang::DropRates), faq);
}
