/*
 * Holds a reactive list of messages that features add and remove themselves. Each message brings
 * its own sender, text, time and reaction to a click, and GetLatestMessage picks the one to show
 * by that time.
 */
#pragma once
// What features pin over the alliance's chat; the latest one shows.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"

class ChatSystem;

namespace Chat {

class IStickyMessage : public virtual Counted {
public:
    virtual std::string Uid() const = 0;  // whose head it shows
    virtual std::string Name() const = 0;
    virtual std::string Message() const = 0;
    virtual int64_t RequestTimestamp() const = 0;
    virtual std::string Pic() const = 0;
    virtual int32_t PicVer() const = 0;
    virtual void OnClick() = 0;
};

class ChatStickyController : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveCollection<Ref<IStickyMessage>> AllianceSticky;
    void PostAllianceStickyMessage(const Ref<IStickyMessage>& message) { AllianceSticky.Add(message); }
    void DismissAllianceStickyMessage(const Ref<IStickyMessage>& message) { AllianceSticky.Remove(message); }
    Ref<IStickyMessage> GetLatestMessage() const {
        Ref<IStickyMessage> latest;
        // Compares times rather than trusting the order of the list. The comparison is strict, so
        // with times 10, 30 and 30 the first 30 wins. An empty list gives null.
        for (const Ref<IStickyMessage>& message : AllianceSticky.Items())
            if (!latest || message->RequestTimestamp() > latest->RequestTimestamp()) latest = message;
        return latest;
    }
};

}  // namespace Chat
