/*
 * Shows the message and a countdown to the given end; when that runs out, or the player presses
 * the button, Refresh asks for a new login through OnRelogin.
 */
#include "ui/loading/StopServingView.h"

#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"

namespace {

constexpr int64_t shortestWait = 10;  // seconds; even after the end the server mustn't be asked without pause

// Before there is a session, the device's clock is used.
int64_t Now() {
    int64_t world = TimeHelper::GetWorldTimestampInSec();
    return world ? world : TimeHelper::GetLocalTimestampInSec();
}

}  // namespace

void StopServingView::OnBind(Binder& node) {
    node("Title/btn_Close", &StopServingView::Quit);
    node("Content/Text", mText);
    node("Bottom/RefreshBtn", &StopServingView::Refresh);
    node("Bottom/RefreshBtn/Widget/Time", mTime);
    node("Bottom/Feedback", &StopServingView::Feedback);
}

void StopServingView::SetView(const std::string& msg, int64_t endTime) {
    LinkedText text;
    if (!text.LinkPages(msg)) text.Markup = msg;
    mText->SetText("[color=ff7e9e7e]" + text.Markup + "[/color]\n");
    // The lambda keeps its own copy of text, because a link may be pressed long after this local
    // is gone.
    mText->OnLinkClick = [text](const std::string& link) { text.OpenPage(link); };
    const int64_t now = Now();
    // With now = 1000, an end of 1600 gives 600 seconds, while one of 900 is raised to 1010 and
    // gives 10.
    const int64_t wait = std::clamp<int64_t>(endTime, now + shortestWait, now + INT32_MAX) - now;
    mTime->For(static_cast<double>(wait), {this, &StopServingView::Refresh});
}

void StopServingView::Refresh() {
    // After a press the countdown would still be running; stopped here, it can't ask for a second
    // login.
    mTime->Stop();
    OnRelogin();
}

void StopServingView::Feedback() { GameHelpSpec::ShowConversationWithLogin("Login"); }
void StopServingView::Quit() { PlatformHelper::Quit(); }
