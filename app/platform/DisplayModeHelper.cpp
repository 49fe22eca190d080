#include "app/platform/DisplayModeHelper.h"

#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"

namespace {
constexpr const char* JAVA_CLASS_DEVEICE = "com.petrel.displaymode.DisplayModeHelper";
Slot<Callback<>> onModeChanged;

float Ask(const char* method) { return static_cast<float>(PhoneBridge::Call(JAVA_CLASS_DEVEICE, method).ToDouble()); }
}  // namespace

float DisplayModeHelper::GetSafeInsetTopHeightRatio() { return Ask("GetSafeInsetTopHeightRatio"); }
float DisplayModeHelper::GetSafeInsetBottomHeightRatio() { return Ask("GetSafeInsetBottomHeightRatio"); }
Callback<>& DisplayModeHelper::OnModeChanged() { return onModeChanged.Get(); }
