#include "towerdefence/game/ui/RenderAPI.h"

#include "app/localization/Lang.h"

namespace TD::RenderAPI {
namespace {
Slot<RenderEvent> renderEvent;
Slot<Setup> setup;
}  // namespace

RenderEvent& GRenderEvent() { return *renderEvent; }
Setup& GetSetup() { return *setup; }

std::string GetTextByLanId(int32_t id) { return Lang::GetString("td_" + std::to_string(id)); }
void ShowTip(int32_t lanId) { GRenderEvent().OnShowTip.Invoke(GetTextByLanId(lanId), TipType::Normal); }

}  // namespace TD::RenderAPI
