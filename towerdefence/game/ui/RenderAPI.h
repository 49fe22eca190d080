#pragma once
// What the battle and its windows share: the hub of their events, texts, and the sounds of controls.

#include "towerdefence/game/core/Events.h"

namespace TD::RenderAPI {

RenderEvent& GRenderEvent();

std::string GetTextByLanId(int32_t id);  // the text "td_" + id
void ShowTip(int32_t lanId);

struct Setup {
    int32_t LanguageVersion = 0;
    int32_t ButtonClickSound = 0, ToggleChangedSound = 0, DropdownChangedSound = 0;
};
Setup& GetSetup();

}  // namespace TD::RenderAPI
