#pragma once
// Plays a sound when its UI element is touched.

#include "engine/ui/controls/Selectable.h"

class UIPlayAudio : public Component, public TakesPress, public TakesClick {
public:
    enum class Trigger { NONE = 0, PointerDown = 1, PointerUp = 2, PointerClick = 3 };
    friend ENUM_NAMES(Trigger, NONE, PointerDown, PointerUp, PointerClick);

    std::string audioName = "click_button";
    Trigger trigger = Trigger::PointerClick;
    bool isContainButton = true;  // a button that can't be pressed is silent

    // How UI sounds are played; the audio system sets it.
    static Function<int32_t, std::string>& sDoPlayAudio();

    void PlaySound(Trigger pTrigger);
    void DoPlayAudio();

    void OnPointerDown(PointerEvent*) override { PlaySound(Trigger::PointerDown); }
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent*) override;
    void ListFields(Fields& f) override {
        f("audioName", audioName)("trigger", trigger)("isContainButton", isContainButton);
    }

private:
    bool mIsClickHeard = false;  // already, with the release before it
};
