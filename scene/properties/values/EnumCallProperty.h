#pragma once
// Lets other code act on running objects: calls under the values of an enumeration, and events that are passed on.

#include "engine/core/SafeAction.h"
#include "scene/properties/collections/KeyValueProperty.h"
#include "scene/properties/values/EnumValue.h"

class IEnumCallInterface {
public:
    virtual ~IEnumCallInterface() = default;
    virtual void Call() = 0;
    virtual void Clear() = 0;
};

class EnumCallProperty {
public:
    void RegisterCall(EnumValue name, Ref<IEnumCallInterface> call) { calls.Set(name.number, std::move(call)); }
    void UnRegisterCall(EnumValue name) { calls.Remove(name.number); }
    void Call(EnumValue name) const {
        if (Ref<IEnumCallInterface> call = calls.TryGetValue(name.number)) call->Call();
    }
    template <class T>
    Ptr<T> GetCall(EnumValue name) const {
        return Cast<T>(calls.TryGetValue(name.number));
    }
    void Clear() {  // also clears each call
        for (const auto& [name, call] : std::exchange(calls, {}))
            if (call) call->Clear();
    }

private:
    KeyValueProperty<int32_t, Ref<IEnumCallInterface>> calls;
};

// What an event comes from.
class IEventTriggerInterface {
public:
    virtual ~IEventTriggerInterface() = default;
};

class EventRelativeProperty : public Counted {
public:
    SafeAction<Ptr<IEventTriggerInterface>> OnEvent;
    void Invoke(Ptr<IEventTriggerInterface> trigger) const { OnEvent.Invoke(trigger); }
    void Clear() { OnEvent.Clear(); }
};
