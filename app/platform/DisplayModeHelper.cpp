/*
 * Keeps the phone's navigation bar as the game wants it across pauses and resumes. A resume either
 * hides the bar or, if it should be visible, hides it for a moment and shows it again with two
 * timers. One shared DisplayMode holds the wish, the application's state and the running timer.
 * OnApplicationInitialize() must come before the first resume, which uses its argument.
 */
#include "app/platform/DisplayModeHelper.h"

#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"
#include "engine/time/Timer.h"

namespace {

enum class ApplicationState { None, Paused, Running };

struct DisplayMode {
    // barAtFirstResume is used up by the first resume; after a pause, isBarVisible and
    // isComingBack decide.
    bool isBarVisible = false, barAtFirstResume = false;
    bool isComingBack = false;  // hidden for a moment only
    ApplicationState state{};
    Callback<> onModeChanged;
    // The pending step of hiding or showing; disposing it stops the sequence.
    Disposable workaround;
};
Slot<DisplayMode> mode;

// Counted one after the other: the bar is back about 0.6 seconds after the resume.
constexpr double secondsBeforeHiding = 0.1, hiddenSeconds = 0.5;

JsonValue Phone(const char* method, const BridgeArguments& arguments = {}) {
    return PhoneBridge::Call("com.petrel.displaymode.DisplayModeHelper", method, arguments);
}

// The new value is stored before the listener runs, so NavigationBarVisible() already answers with
// it there.
void Apply(bool isBarVisible) {
    mode->isBarVisible = isBarVisible;
    Phone("SetNavigationBarVisible", {isBarVisible});
    mode->onModeChanged();
}

// Screens with a notch make room for the bar only if it was hidden before.
void ShowBarAgain() {
    Apply(false);
    // Replaces the timer that has just fired. Until this one fires, NavigationBarVisible() is
    // false though the bar is wanted.
    mode->workaround = Timer::After(hiddenSeconds, [] {
        mode->isComingBack = false;
        Apply(true);
    });
}

}  // namespace

bool DisplayModeHelper::GetDefaultNavigationBarVisible() {
    const int32_t sdk = Phone("GetSdkInt").ToInt();
    const std::string brand = Phone("GetBrand").ToText(), maker = Phone("GetManufacturer").ToText();
    // Android 7 to 8.1
    return sdk >= 24 && sdk <= 27 && (maker == "samsung" || brand == "samsung");
}

void DisplayModeHelper::OnApplicationInitialize(bool showNavigationBar) {
    mode->barAtFirstResume = showNavigationBar;
    mode->state = ApplicationState::None;
}

void DisplayModeHelper::OnApplicationPause() { mode->state = ApplicationState::Paused; }

void DisplayModeHelper::OnApplicationResume() {
    const ApplicationState before = std::exchange(mode->state, ApplicationState::Running);
    // A second resume without a pause between must not restart the sequence or hide a bar that was
    // shown meanwhile.
    if (before == ApplicationState::Running) return;
    // A pause during the hidden moment finds isBarVisible false; isComingBack then still tells
    // that the bar is wanted.
    mode->isComingBack = before == ApplicationState::Paused ? mode->isBarVisible || mode->isComingBack
                                                            : std::exchange(mode->barAtFirstResume, false);
    mode->workaround.Dispose();
    if (mode->isComingBack)
        mode->workaround = Timer::After(secondsBeforeHiding, &ShowBarAgain);
    else
        SetNavigationBarVisible(false);
}

bool DisplayModeHelper::NavigationBarVisible() { return mode->isBarVisible; }
void DisplayModeHelper::SetNavigationBarVisible(bool visible) {
    // Otherwise a pending ShowBarAgain() would bring the bar back after the player has hidden it.
    mode->workaround.Dispose();  // a later choice counts
    mode->isComingBack = false;
    Apply(visible);
}
Callback<>& DisplayModeHelper::OnModeChanged() { return mode->onModeChanged; }

float DisplayModeHelper::GetSafeInsetTopHeightRatio() {
    return static_cast<float>(Phone("GetSafeInsetTopHeightRatio").ToDouble());
}
float DisplayModeHelper::GetSafeInsetBottomHeightRatio() {
    return static_cast<float>(Phone("GetSafeInsetBottomHeightRatio").ToDouble());
}
