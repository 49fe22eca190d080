#pragma once
// What a text must meet before a channel takes it. A refusal tells the player why.

#include <functional>
#include <map>

#include "app/KelBaseSystem.h"
#include "social/chat/ChatTypes.h"

class ChatSystem;

namespace Chat {

class IMessageSendRestriction : public Counted {
public:
    // Answers the key of the refusal, or nothing. Those about time remember what they let through, whatever the next says.
    using Rule = std::function<const char*(const std::string& message)>;

    explicit IMessageSendRestriction(std::vector<Rule> rules) : mRules(std::move(rules)) {}
    bool CanSend(const std::string& message) const;

private:
    std::vector<Rule> mRules;
};

// All channels of a type share one restriction, and its times.
class RestrictionFactory : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;
    Ref<IMessageSendRestriction> EnsureGetRestrictionByChannelType(EnumChannelType channelType) const;
    static bool CanSendRadio();  // only who has played a little

private:
    void OnLoaded() override;
    std::map<EnumChannelType, Ref<IMessageSendRestriction>> mRestrictions;
    Ref<IMessageSendRestriction> mDefaultRestriction;
};

}  // namespace Chat
