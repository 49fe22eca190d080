#pragma once
// Small components that templates carry.

#include "engine/anim/AnimationClip.h"
#include "engine/assets/Template.h"
#include "engine/time/Clock.h"

namespace TD {

class TemplatePool : public Component {
public:
    RefList<Template> m_TemplateList;

    // A new object, under the pool's own; none without a template of that name.
    Ref<Node> GetTemplate(const std::string& name) const {
        for (const Ref<Template>& each : m_TemplateList)
            if (each && each->Name() == name) return each->Clone(GetNode());
        return nullptr;
    }
    void ListFields(Fields& f) override { f("templates", m_TemplateList); }
};

// Forwards the events of the clips on its node.
class AnimaitonEvt : public Component, public ClipListener {
public:
    Callback<std::string> m_Evt;

    void OnClipText(const std::string& keyName) override { m_Evt(keyName); }
};

// An effect that destroys itself.
class ShortLived : public Component {
public:
    float SecondsLeft = 1;

    void OnUpdate() override {
        SecondsLeft -= static_cast<float>(Clock::FrameTime());
        if (SecondsLeft <= 0) Destroy(GetNode());
    }
    void ListFields(Fields& f) override { f("seconds", SecondsLeft); }
};

}  // namespace TD
