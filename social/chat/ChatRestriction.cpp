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

Rule OnlyIf(bool (*isSo)(), const char* refusal) {
    return [=](const std::string&) { return isSo() ? nullptr : refusal; };
}

const char* AtMost500Letters(const std::string& message) {
    constexpr size_t CHAT_MESSAGE_MAX_SIZE = 500;
    return Utf16Length(message) > CHAT_MESSAGE_MAX_SIZE ? "107536" : nullptr;  // "That text is too long."
}

// Counts from the last text that it allowed, even if that wasn't sent in the end.
Rule Pause(int32_t (*seconds)()) {
    return [=, last = int64_t{0}](const std::string&) mutable -> const char* {
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        if (now < last + seconds()) return "105307";  // "You are writing too fast. Wait a moment."
        last = now;
        return nullptr;
    };
}

Rule NotTheSameForAMinute() {
    return [last = std::string(), next = int64_t{0}](const std::string& message) mutable -> const char* {
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        if (message == last && now < next) return "107535";  // "You have just written that."
        last = message;
        next = now + TimeHelper::ONE_MINUTE;
        return nullptr;
    };
}

const ChatCrossModel& CrossChat() { return Tuning().ChatCrossModel; }

bool MayAddressTheAlliance() {
    return Systems().Alliance()->Authority.HaveAuthority(EnumAllianceAuthority::SendImportantMsg);
}

}  // namespace

bool IMessageSendRestriction::CanSend(const std::string& message) const {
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
    const auto set = [this](EnumChannelType type, std::vector<Rule> rules) {
        rules.push_back(&AtMost500Letters);
        mRestrictions[type] = Make<IMessageSendRestriction>(std::move(rules));
    };
    for (EnumChannelType spoken : {Country, Alliance}) set(spoken, {Pause([] { return 2; })});
    // "You don't have the right to write notices."
    set(AllianceNotify, {OnlyIf(&MayAddressTheAlliance, "164404"), Pause([] { return 180; }), NotTheSameForAMinute()});
    // "Writing comments needs a Command Center above level 5."
    set(AllianceComments, {OnlyIf([] { return BaseLevel() > 5; }, "E100082"), NotTheSameForAMinute()});
    set(Cross_Servers, {Pause([] { return CrossChat().CrossServersChatCdTime; }), NotTheSameForAMinute()});
    set(Cross_Language, {Pause([] { return CrossChat().CrossLanguageChatCdTime; }), NotTheSameForAMinute()});
    mDefaultRestriction = Make<IMessageSendRestriction>(std::vector<Rule>{&AtMost500Letters});
}

Ref<IMessageSendRestriction> RestrictionFactory::EnsureGetRestrictionByChannelType(EnumChannelType channelType) const {
    const auto found = mRestrictions.find(channelType);
    return found == mRestrictions.end() ? mDefaultRestriction : found->second;
}

bool RestrictionFactory::CheckRadio() {
    if (Me().Exp.Value() > 0) return true;
    ToastOf(105339);  // "Win a little experience before you make..."
    return false;
}

}  // namespace Chat
