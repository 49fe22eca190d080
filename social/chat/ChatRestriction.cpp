/*
 * Decides whether a text may be sent to a kind of channel, and shows a toast when it may not.
 * OnLoaded builds a list of rules for several channel types; CanSend runs such a list in order and
 * stops at the first rule that returns a text key. Rules about pauses and repeats keep their state
 * in their own closures, so it lasts as long as the restriction in the map.
 */
#include "social/chat/ChatRestriction.h"

#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/text/Utf.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"

namespace Chat {
namespace {

using Rule = IMessageSendRestriction::Rule;

// Keeps only the pointer to the refusal, so pass a string literal or something else that outlives
// the rule.
Rule OnlyIf(bool (*isAllowed)(), const char* refusal) {
    return [=](const std::string&) { return isAllowed() ? nullptr : refusal; };
}

const char* AtMost500Letters(const std::string& message) {
    constexpr size_t CHAT_MESSAGE_MAX_SIZE = 500;
    // Exactly 500 still pass. The unit is the 16-bit one, so a sign beyond 16 bits counts as two.
    return Utf16Length(message) > CHAT_MESSAGE_MAX_SIZE ? "107536" : nullptr;  // "That text is too long."
}

// Counts from the last text that it allowed, even if that wasn't sent in the end.
Rule PauseOfSeconds(int32_t (*seconds)()) {
    return [=, lastTime = int64_t{0}](const std::string&) mutable -> const char* {
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        // The pause is asked for at each check, so a changed setting counts at once. With 2
        // seconds, a text allowed at 100 blocks one at 101 and lets one at 102 through.
        if (now < lastTime + seconds()) return "105307";  // "You are writing too fast. Wait a moment."
        lastTime = now;
        return nullptr;
    };
}

Rule NotTheSameForAMinute() {
    return [lastText = std::string(), freeAt = int64_t{0}](const std::string& message) mutable -> const char* {
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        // Both must hold: another text in between replaces lastText, and then the first may be
        // repeated within the minute. A refused repeat doesn't prolong the wait.
        if (message == lastText && now < freeAt) return "107535";  // "You have just written that."
        lastText = message;
        freeAt = now + TimeHelper::ONE_MINUTE;
        return nullptr;
    };
}

const ChatCrossModel& CrossChat() { return Tuning().ChatCrossModel; }

bool MayAddressTheAlliance() {
    return Systems().Alliance()->Authority.HaveAuthority(EnumAllianceAuthority::SendImportantMsg);
}

}  // namespace

bool IMessageSendRestriction::CanSend(const std::string& message) const {
    // By reference, because rules change their own state when called: a copy would take that state
    // with it.
    for (const Rule& rule : mRules) {
        const char* refusal = rule(message);
        if (!refusal) continue;
        ToastOf(refusal);
        return false;
    }
    return true;
}

void RestrictionFactory::OnLoaded() {
    using enum EnumChannelType;
    const auto restrict = [this](EnumChannelType type, std::vector<Rule> rules) {
        rules.push_back(&AtMost500Letters);
        mRestrictions[type] = Make<IMessageSendRestriction>(std::move(rules));
    };
    restrict(Country, {PauseOfSeconds([] { return 2; })});
    restrict(Alliance, {PauseOfSeconds([] { return 2; })});
    // "You don't have the right to write notices."
    restrict(AllianceNotify,
             {OnlyIf(&MayAddressTheAlliance, "164404"), PauseOfSeconds([] { return 180; }), NotTheSameForAMinute()});
    // "Writing comments needs a Command Centre above level 5."
    restrict(AllianceComments, {OnlyIf([] { return BaseLevel() > 5; }, "E100082"), NotTheSameForAMinute()});
    restrict(Cross_Servers,
             {PauseOfSeconds([] { return CrossChat().CrossServersChatCdTime; }), NotTheSameForAMinute()});
    restrict(Cross_Language,
             {PauseOfSeconds([] { return CrossChat().CrossLanguageChatCdTime; }), NotTheSameForAMinute()});
    mDefaultRestriction = Make<IMessageSendRestriction>(std::vector<Rule>{&AtMost500Letters});
}

Ref<IMessageSendRestriction> RestrictionFactory::EnsureGetRestrictionByChannelType(EnumChannelType channelType) const {
    const auto found = mRestrictions.find(channelType);
    // Types without an entry share the default, which checks the length but knows no pause.
    return found == mRestrictions.end() ? mDefaultRestriction : found->second;
}

bool RestrictionFactory::CheckRadio() {
    if (Me().Exp.Value() > 0) return true;
    ToastOf(105339);  // "Win a little experience before you make..."
    return false;
}

}  // namespace Chat
