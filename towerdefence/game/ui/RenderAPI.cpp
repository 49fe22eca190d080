/*
 * Connects the controls of windows to actions, looks up texts and shortens numbers. The two slots
 * at the top hold what is shared: the hub of events, which tips go through, and the setup with the
 * usual sounds. A listener reads that setup when its control fires, not when it is added, so a
 * sound changed later is heard at once. The button, toggle and dropdown listeners play their sound
 * before they run the action.
 */
#include "towerdefence/game/ui/RenderAPI.h"

#include "app/localization/Lang.h"
#include "engine/time/Clock.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/text/InputField.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/ui/LoomUI.h"
#include "ui/controls/input/Dropdown.h"

namespace TD::RenderAPI {
namespace {
Slot<RenderEvent> renderEvent;
Slot<Setup> setup;

// Zero is passed on as an id like any other; just NoId falls back to the usual sound.
void PlayControlSound(int32_t soundId, int32_t usualId) {
    AudioManager::GetInstance().Play2D(soundId == NoId ? usualId : soundId);
}

}  // namespace

RenderEvent& GRenderEvent() { return *renderEvent; }
Setup& GetSetup() { return *setup; }

std::string GetTextByLanId(int32_t id) { return Lang::GetString("td_" + std::to_string(id)); }
void ShowTip(int32_t lanId) { GRenderEvent().OnShowTip.Invoke(GetTextByLanId(lanId), TipType::Normal); }
void ShowTip(int32_t lanId, int32_t number) {
    GRenderEvent().OnShowTip.Invoke(GetTextByLanId(lanId, number), TipType::Normal);
}
void SetTextLan(Ptr<Text> text, int32_t lanId) { text->SetText(GetTextByLanId(lanId)); }

void AddButtonClick(Ptr<Button> button, Callback<> action, int32_t soundId) {
    constexpr double cooldown = 0.1;
    if (!button) return;
    // The time sits behind a shared pointer, so the listener can change it although its captures
    // are const, and copies of the listener share one cooldown.
    button->Clicked.SetListener([action, soundId, readyAt = std::make_shared<double>(0)] {
        // After a tap at 5.00 s, one at 5.05 s is dropped without a sound and doesn't lengthen the
        // wait; one at 5.20 s goes through.
        if (Clock::RealTime() < *readyAt) return;
        *readyAt = Clock::RealTime() + cooldown;
        PlayControlSound(soundId, setup->ButtonClickSound);
        action();
    });
}

// The index is handed back to the action, so one action can serve a whole row of toggles.
void AddToggleChanged(Ptr<Toggle> toggle, Callback<int32_t, bool> action, int32_t index, int32_t soundId) {
    if (!toggle) return;
    toggle->Changed.SetListener([=](bool isOn) {
        PlayControlSound(soundId, setup->ToggleChangedSound);
        action(index, isOn);
    });
}

void AddDrapDownChanged(Ptr<Dropdown> dropdown, Callback<int32_t> action, int32_t soundId) {
    if (!dropdown) return;
    dropdown->Changed.SetListener([=](int32_t index) {
        PlayControlSound(soundId, setup->DropdownChangedSound);
        action(index);
    });
}

// Sliders, scrollbars and input fields play no sound here: the action itself is the listener.
void AddSliderChanged(Ptr<Slider> slider, Callback<double> action) {
    if (slider) slider->Changed.SetListener(action);
}

void AddScrollbarChanged(Ptr<ScrollArea> scroll, Callback<Vector2> action) {
    if (scroll) scroll->Changed.SetListener(action);
}

void AddInputFieldChanged(Ptr<InputField> field, Callback<std::string> action) {
    if (field) field->onValueChanged.SetListener(action);
}

void AddDragEvent(Ptr<UIDraggable> draggable, Callback<Vector2> begin, Callback<Vector2> dragging,
                  Callback<Vector2> end) {
    if (!draggable) return;
    draggable->OnBeginDragCall = std::move(begin);
    draggable->OnDraggingCall = std::move(dragging);
    draggable->OnEndDragCall = std::move(end);
}

// What gets copied is the first child of the template's parent, so the template has to stand first
// there.
void UIArrayCopy(Ptr<UIArray> array, size_t count) { array->m_Items = UIArrayCopy(array->m_Template->Parent(), count); }

// Children are reused and not destroyed: with three of them, a count of 5 adds two copies, and a
// count of 2 hides the third and leaves it out of the result. A count above 0 needs at least one
// child to copy from.
RefList<Node> UIArrayCopy(Ptr<Node> list, size_t count) {
    while (list->ChildCount() < count) list->Child(0)->Clone(list, &list->Child(0)->Name());
    RefList<Node> items = list->Children();
    for (size_t i = 0; i < items.size(); ++i) items[i]->SetActive(i < count);
    items.resize(count);
    return items;
}

std::string ConvertYI(int32_t num) {
    const float millions = static_cast<float>(num) / 1000000;
    if (millions < 1) return std::to_string(num);
    // A value with at most one decimal is printed as it is, others are rounded to one: 2500000
    // gives 2.5M and 1260000 gives 1.3M.
    return Format(millions == std::trunc(millions * 10) / 10 ? "{0}M" : "{0:F1}M", millions);
}

// Each division drops its remainder: 1900000000 gives 1B, and three times 10 to the 18th gives
// 3BB. What reaches ConvertYI from above is below a billion, so it fits into 32 bits.
std::string GetBigNumberStr(int64_t n) {
    constexpr int64_t billion = 1000000000;
    return n >= billion ? GetBigNumberStr(n / billion) + "B" : ConvertYI(static_cast<int32_t>(n));
}

}  // namespace TD::RenderAPI
