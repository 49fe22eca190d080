#include "engine/ui/PressMemory.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"

namespace {

constexpr double secondsToSee = 0.2, secondsBetweenPresses = 0.5;
constexpr double secondsToSeeWindow = 0.35;  // what it is, before he can mean to close it
constexpr double secondsRemembered = 1;
constexpr ptrdiff_t longestWait = 8;          // frames, of a press that follows others within one long frame
constexpr int32_t sceneId = 0, coverId = -1;  // what no thing covers, and the picture of a waiting screen

struct Thing {
    int32_t id;  // of its node, which may be gone, or coverId
    Rect area;
};
// What could be pressed in one frame. Those of the last second are kept.
struct ShownFrame {
    std::vector<Thing> things;  // all that take presses, from back to front
    std::vector<Touch> touches;
    double end = INFINITY;  // real time
};
Slot<std::deque<ShownFrame>> shownFrames;
Slot<bool> isUsed;

float FingerRadius() { return Screen::Dpi() / 5; }  // 5 millimetres

std::vector<Thing> ThingsNow() {
    const Vector2 finger = Input::PointerPosition();
    const Rect touched{finger.x - FingerRadius(), finger.y - FingerRadius(), 2 * FingerRadius(), 2 * FingerRadius()};
    std::vector<Thing> things;
    for (const Canvas::HitPlace& hit : Canvas::HitPlaces())
        things.push_back(hit.node->Get<SeenThrough>() ? Thing{coverId, hit.area.Intersection(touched)}
                                                      : Thing{hit.node->InstanceId(), hit.area});
    return things;
}

int32_t FrontAt(const std::vector<Thing>& things, Vector2 point) {
    const auto front =
        std::find_if(things.rbegin(), things.rend(), [&](const Thing& each) { return each.area.Contains(point); });
    return front == things.rend() ? sceneId : front->id;
}

bool IsWaitingAt(const ShownFrame& frame, Vector2 point) { return FrontAt(frame.things, point) == coverId; }

// Who gets the click of a press on a thing; none if that has gone.
Ptr<Node> ClickTakerOf(int32_t id) {
    for (const Canvas::HitPlace& hit : Canvas::HitPlaces())
        if (hit.node->InstanceId() == id) return EventSystem::FindTaker<TakesClick>(hit.node);
    return nullptr;
}

// A button and the hand that taps on it are one thing to him.
bool LeadToSameClick(int32_t id, int32_t otherId) {
    const Ptr<Node> taker = ClickTakerOf(id);
    return taker && ClickTakerOf(otherId) == taker;
}

// Whether he saw what he presses at a point: there, or elsewhere on the screen.
bool Showed(const ShownFrame& frame, int32_t pressedId, Vector2 point) {
    const int32_t frontId = FrontAt(frame.things, point);
    if (frontId == pressedId || LeadToSameClick(frontId, pressedId)) return true;
    return frontId != coverId && std::ranges::any_of(frame.things, [&](const Thing& each) {
               return each.id == pressedId && !each.area.Contains(point);
           });
}

// When his finger came down there: a long frame reads it late.
double PressTime(Vector2 point) {
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began && touch.position == point) return touch.pressTime;
    return Clock::RealTime();
}

auto FrameAt(double time) {
    return std::ranges::find_if(*shownFrames, [&](const ShownFrame& frame) { return frame.end > time; });
}

bool BeganPressAt(const ShownFrame& frame, Vector2 point) {
    return std::ranges::any_of(frame.touches, [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && Distance(touch.position, point) < FingerRadius();
    });
}

bool IsBesideWindow(Vector2 point) {
    const RefList<Graphic> hits = Canvas::GraphicsAt(point);
    return !hits.empty() && hits.front()->GetNode()->Get<BesideWindow>();
}

// The first press there of an impatient finger, or else this one. Who only closes a window with it may have pressed
// more than twice.
auto FirstPress(Vector2 point, double pressTime) {
    const bool mayBeLong = IsBesideWindow(point);
    auto first = shownFrames->end() - 1;
    for (double time = pressTime;; time = first->end) {
        const auto before = std::find_if(FrameAt(time - secondsBetweenPresses), first,
                                         [&](const ShownFrame& frame) { return BeganPressAt(frame, point); });
        const bool isFirst = before == first;
        first = before;
        if (isFirst || !mayBeLong) return first;
    }
}

}  // namespace

void PressMemory::Use() { *isUsed = true; }

void PressMemory::RememberFrame() {
    if (!*isUsed) return;
    if (!shownFrames->empty()) shownFrames->back().end = Clock::RealTime();
    shownFrames->emplace_back(ThingsNow(), Input::Touches());
    if (std::ssize(*shownFrames) <= longestWait) return;
    const double earliestPress = (shownFrames->end() - 1 - longestWait)->end;
    while (shownFrames->front().end <= earliestPress - secondsRemembered) shownFrames->pop_front();
}

bool PressMemory::Counts(Vector2 screenPoint) {
    const int32_t pressedId = FrontAt(ThingsNow(), screenPoint);
    if (shownFrames->empty() || pressedId == coverId) return true;
    const double pressTime = PressTime(screenPoint);
    const double secondsBefore = IsBesideWindow(screenPoint) ? secondsToSeeWindow : secondsToSee;
    if (!Showed(*FrameAt(pressTime - secondsBefore), pressedId, screenPoint)) return false;
    const auto now = shownFrames->end() - 1, firstPress = FirstPress(screenPoint, pressTime);
    if (firstPress == now) return true;  // this is the first one
    return Showed(*firstPress, pressedId, screenPoint) &&
           std::none_of(firstPress, now, [&](const ShownFrame& frame) { return IsWaitingAt(frame, screenPoint); });
}
