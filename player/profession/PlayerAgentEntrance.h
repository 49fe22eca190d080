#pragma once
// The way to the lord's profession.

#include "engine/core/Unbuilt.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/core/UIObject.h"

namespace PlayerAgentEntrance {
inline bool CanShow() { return Unbuilt(); }
inline bool IsUnlocked() { return Unbuilt(); }
inline int32_t RequiredMainLevel() { return Unbuilt(); }
inline void Open(int32_t tab) { Unbuilt(); }  // HeroViewContainerView::Open()->SelectTabByIndex(tab)
}  // namespace PlayerAgentEntrance

// Its page on the heroes' screen.
class PlayerAgentContainerView : public UIItem {
public:
    Callback<EShowSafeBound> SetParentSafeBound;
    void SelectTabByIndex(int32_t index) { Unbuilt(); }
};
