#include "engine/ui/PressMemory.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace {

constexpr double timeToSee = 0.2, timeToRead = 1, betweenPresses = 0.5;  // seconds
constexpr int32_t scene = 0, cover = -1;

struct Thing {
    int32_t id;  // of its node, which may be gone
    Rect area;
};
// What could be pressed in one frame. Those of the last second are kept.
struct ShownFrame {
    std::vector<Thing> things;  // all that take presses, from back to front
    std::vector<Touch> touches;
    double end = INFINITY;
};
Slot<std::deque<ShownFrame>> shownFrames;
Slot<bool> isUsed;

float FingerRadius() { return Screen::Dpi() / 5; }  // 5 millimetres

std::vector<Thing> ThingsNow() {
    const Vector2 finger = Input::PointerPosition();
    const Rect touched{finger.x - FingerRadius(), finger.y - FingerRadius(), 2 * FingerRadius(), 2 * FingerRadius()};
    std::vector<Thing> things;
    for (const Canvas::HitPlace& hit : Canvas::HitPlaces())
        things.push_back(hit.node->Get<SeenThrough>() ? Thing{cover, touched}
                                                      : Thing{hit.node->InstanceId(), hit.area});
    return things;
}

int32_t FrontAt(const std::vector<Thing>& things, Vector2 point) {
    const auto front =
        std::find_if(things.rbegin(), things.rend(), [&](const Thing& each) { return each.area.Contains(point); });
    return front == things.rend() ? scene : front->id;
}

bool IsBesideWindow(Vector2 point) {
    const RefList<Graphic> hits = Canvas::GraphicsAt(point);
    return !hits.empty() && hits.front()->GetNode()->Get<BesideWindow>();
}

}  // namespace

void PressMemory::Use() { *isUsed = true; }

void PressMemory::Keep() {
    if (!*isUsed) return;
    const double now = Clock::GameTime();
    if (!shownFrames->empty()) shownFrames->back().end = now;
    shownFrames->emplace_back(ThingsNow(), Input::Touches());
    while (shownFrames->front().end <= now - Clock::FrameTime() - timeToRead) shownFrames->pop_front();
}

bool PressMemory::Counts(Vector2 screenPoint) {
    const int32_t pressed = FrontAt(ThingsNow(), screenPoint);
    if (shownFrames->empty() || pressed == cover) return true;
    const auto isCovered = [&](const ShownFrame& frame) { return FrontAt(frame.things, screenPoint) == cover; };
    const auto wasSeen = [&](const ShownFrame& frame) {
        const auto layElsewhere = [&](const Thing& each) {
            return each.id == pressed && !each.area.Contains(screenPoint);
        };
        return FrontAt(frame.things, screenPoint) == pressed ||
               (!isCovered(frame) && std::ranges::any_of(frame.things, layElsewhere));
    };
    // He may have pressed right after the last frame was read.
    const auto frameBefore = [then = Clock::GameTime() - Clock::FrameTime()](double seconds) {
        return std::ranges::find_if(*shownFrames, [&](const ShownFrame& frame) { return frame.end > then - seconds; });
    };
    if (!wasSeen(*frameBefore(IsBesideWindow(screenPoint) ? timeToRead : timeToSee))) return false;

    const auto beganHere = [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && Distance(touch.position, screenPoint) < FingerRadius();
    };
    const auto now = shownFrames->end() - 1,
               first = std::find_if(frameBefore(betweenPresses), now, [&](const ShownFrame& frame) {
                   return std::ranges::any_of(frame.touches, beganHere);
               });
    return first == now || (wasSeen(*first) && std::none_of(first, now, isCovered));
}
