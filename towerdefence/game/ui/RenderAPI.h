#pragma once
// What the battle and its windows share: the hub of their events, texts, and the sounds of controls.

#include "engine/text/Format.h"
#include "towerdefence/game/core/Events.h"
#include "towerdefence/game/ui/Tool.h"

class Button;
class Dropdown;
class InputField;
class ScrollArea;
class Slider;
class Text;
class Toggle;

namespace TD {
class UIArray;
class UIDraggable;
}  // namespace TD

namespace TD::RenderAPI {

RenderEvent& GRenderEvent();

std::string GetTextByLanId(int32_t id);  // the text "td_" + id
template <class First, class... More>
std::string GetTextByLanId(int32_t id, const First& first, const More&... more) {
    return Format(GetTextByLanId(id), first, more...);
}
void SetTextLan(Ptr<Text> text, int32_t lanId);
void ShowTip(int32_t lanId);
void ShowTip(int32_t lanId, int32_t number);  // for a text with {0}

// These replace what the control did until now. NoId: the usual sound of such controls. A button drops a second tap
// within a tenth of a second. Only buttons are given any yet.
void AddButtonClick(Ptr<Button> button, Callback<> action, int32_t soundId = NoId);
void AddToggleChanged(Ptr<Toggle> toggle, Callback<int32_t, bool> action, int32_t index, int32_t soundId = NoId);
void AddDrapDownChanged(Ptr<Dropdown> dropdown, Callback<int32_t> action, int32_t soundId = NoId);
void AddSliderChanged(Ptr<Slider> slider, Callback<double> action);
void AddScrollbarChanged(Ptr<ScrollArea> scroll, Callback<Vector2> action);  // with the position, from 0 to 1
void AddInputFieldChanged(Ptr<InputField> field, Callback<std::string> action);
void AddDragEvent(Ptr<UIDraggable> draggable, Callback<Vector2> begin, Callback<Vector2> dragging,
                  Callback<Vector2> end);
// Shows the first `count` children of a list and returns them. Missing ones are copied from the first.
RefList<Node> UIArrayCopy(Ptr<Node> list, size_t count);
void UIArrayCopy(Ptr<UIArray> array, size_t count);  // likewise, with copies of its template

// No window shows numbers in these forms yet: they use ToLargeNum.
std::string ConvertYI(int32_t num);      // 999999, 2M, 1.2M
std::string GetBigNumberStr(int64_t n);  // with a "B" for each nine digits

struct Setup {
    int32_t LanguageVersion = 0;  // nobody reads it yet
    int32_t ButtonClickSound = 0, ToggleChangedSound = 0, DropdownChangedSound = 0;
};
Setup& GetSetup();

}  // namespace TD::RenderAPI
