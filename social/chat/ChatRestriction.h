#pragma once
// The conditions for a text in a channel. A refusal tells the player why.

#include <functional>
#include <map>

#include "app/KelBaseSystem.h"
#include "social/chat/ChatTypes.h"

class ChatSystem;

namespace Chat {

class IMessageSendRestriction : public Counted {
public:
    // Returns the key of the refusal, or null. Rules about time remember each text that they allow, even if a later
    // rule refuses it.
    using Rule = std::function<const char*(const std::string& message)>;

    explicit IMessageSendRestriction(std::vector<Rule> rules) : mRules(std::move(rules)) {}
    bool CanSend(const std::string& message) const;  // tells him why not

private:
    std::vector<Rule> mRules;
};

// All channels of a type share one restriction, and its times.
class RestrictionFactory : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;
    Ref<IMessageSendRestriction> EnsureGetRestrictionByChannelType(EnumChannelType channelType) const;
    // False: the player has no experience yet, and can't announce anything. He is told so.
    static bool CheckRadio();

private:
    void OnLoaded() override;
    std::map<EnumChannelType, Ref<IMessageSendRestriction>> mRestrictions;
    Ref<IMessageSendRestriction> mDefaultRestriction;
};

}  // namespace Chat
