#include "ui/loading/StopServingView.h"

#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/richtext/UIRichText.h"

namespace {

constexpr int64_t shortestWait = 10;  // also when the end is past already: the server is down, and isn't asked in a row

// Before there is a session the device knows best.
int64_t Now() {
    int64_t world = TimeHelper::GetWorldTimestampInSec();
    return world ? world : TimeHelper::GetLocalTimestampInSec();
}

// The text up to a marker, which is taken off with it; false when there is no such marker.
bool TakeUntil(std::string_view& rest, std::string_view marker, std::string_view& taken) {
    size_t end = rest.find(marker);
    if (end == rest.npos) return false;
    taken = rest.substr(0, end);
    rest.remove_prefix(end + marker.size());
    return true;
}

// HTML links become links of the game's markup.
std::string LinksToMarkup(std::string_view rest, std::vector<std::string>& addresses) {
    std::string markup;
    for (std::string_view after = rest, before, address, words;
         TakeUntil(after, "<a href=\"", before) && TakeUntil(after, "\">", address) && TakeUntil(after, "</a>", words);
         rest = after) {
        addresses.emplace_back(address);
        markup += before;
        markup += Format("[u][color=ff73FFF3][link bg=ff73FFF3 bg_click=00000000]{0}[/link][/color][/u]", words);
    }
    return "[color=ff7e9e7e]" + markup + std::string(rest) + "[/color]\n";
}

}  // namespace

StopServingView::StopServingView() { SetAsset("stopserving"); }

void StopServingView::OnBind(Binder& node) {
    node("Title/btn_Close", &StopServingView::Quit);
    node("Content/Text", mLabelContent);
    node("Bottom/RefreshBtn", &StopServingView::Refresh);
    node("Bottom/RefreshBtn/Widget/Time", mTime);
    node("Bottom/Feedback", &StopServingView::Feedback);
}

void StopServingView::SetView(const std::string& msg, int64_t endTime) {
    mListLinks.clear();
    mLabelContent->SetText(LinksToMarkup(msg, mListLinks));
    mLabelContent->OnLinkClick = {this, &StopServingView::OnLinkCLicked};
    const int64_t now = Now();
    const int64_t wait = std::clamp<int64_t>(endTime, now + shortestWait, now + INT32_MAX) - now;
    mTime->For(static_cast<double>(wait), {this, &StopServingView::Refresh});
}

void StopServingView::Refresh() {
    mTime->Stop();
    OnRelogin();
}

void StopServingView::OnLinkCLicked(const std::string& link) {
    size_t index = ParseNumber<size_t>(link).value_or(mListLinks.size());
    if (index < mListLinks.size()) Device::OpenUrl(mListLinks[index]);
}

void StopServingView::Feedback() { GameHelpSpec::ShowConversationWithLogin("Login"); }
void StopServingView::Quit() { PlatformHelper::Quit(); }
