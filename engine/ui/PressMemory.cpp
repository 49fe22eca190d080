#include "engine/ui/PressMemory.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <unordered_map>

#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace {

// Seconds for which new things can't be pressed. If he has moved his finger there, he knows what he wants. At the same
// place it takes longer, as the second press of a double one comes up to half a second after the first.
constexpr double elsewhere = 0.3, whereHeHasPressed = 0.6;
// If he goes on pressing there, with pauses no longer than the first of these, he means what he pressed first. After
// the second, he may have read what has appeared meanwhile.
constexpr double betweenPresses = 1.1, timeToRead = 1.6;
// Who has pressed while a reply was awaited tries again after a longer pause, too.
constexpr double betweenPressesWhileWaiting = 1.5;
// Two presses at once are one wish: where the first didn't count, the second doesn't either.
constexpr double twoAtOnce = 0.3;
// A second press that comes later than that wants to undo what the first one did, and so does one of many, after a while.
constexpr double impatient = 0.7, impatientForLong = 1.2;

constexpr double betweenLooks = 0.1;  // how often it is noted what can be pressed where

// Numbers only: what was there may be gone.
struct Place {
    int32_t control;
    Rect area;
};
struct Look {
    double time;
    std::vector<Place> places;  // from back to front
};
Slot<std::deque<Look>> looks;
Slot<bool> isUsed;
// Fingers are read once a frame, so a press may have begun right after the last reading. In slow frames, as when a page
// opens, that is long ago.
Slot<double> askedNow, askedBefore;

enum class Part : uint8_t { Other, Control, SeenThrough };
Slot<std::unordered_map<const ComponentType*, Part>> parts;

Part PartOf(Component& component) {
    auto [known, isNew] = parts->try_emplace(&component.Type(), Part::Other);
    if (isNew && dynamic_cast<SeenThrough*>(&component))
        known->second = Part::SeenThrough;
    else if (isNew && (dynamic_cast<TakesPress*>(&component) || dynamic_cast<TakesClick*>(&component)))
        known->second = Part::Control;
    return known->second;
}

// The control that a press there would reach, or the picture itself; none if it is SeenThrough.
Ptr<Node> ControlOf(Node& hit) {
    for (Node* node = &hit; node; node = node->Parent().Raw()) {
        Part part = Part::Other;
        for (const Ref<Component>& component : node->Components()) part = std::max(part, PartOf(*component.Raw()));
        if (part != Part::Other) return part == Part::Control ? node : nullptr;
    }
    return &hit;
}

std::vector<Place> PlacesNow() {
    std::vector<Place> places;
    for (const Canvas::HitPlace& hit : Canvas::HitPlaces())
        if (Ptr<Node> control = ControlOf(*hit.node)) places.push_back({control->InstanceId(), hit.area});
    return places;
}

constexpr int32_t none = 0;

int32_t ControlAt(const std::vector<Place>& places, Vector2 point) {
    const auto front =
        std::find_if(places.rbegin(), places.rend(), [&](const Place& each) { return each.area.Contains(point); });
    return front == places.rend() ? none : front->control;
}

const Look* LookAt(double time) {
    const auto look = std::find_if(looks->rbegin(), looks->rend(), [&](const Look& each) { return each.time <= time; });
    return look == looks->rend() ? nullptr : &*look;
}

bool Holds(const std::vector<Place>& places, int32_t control) {
    return std::ranges::count(places, control, &Place::control) > 0;
}

// It lay there, but under something else: a row's buttons, say, that the row has uncovered by sliding aside.
bool WasHidden(const std::vector<Place>& places, int32_t control, Vector2 point) {
    return ControlAt(places, point) != control && std::ranges::any_of(places, [&](const Place& each) {
               return each.control == control && each.area.Contains(point);
           });
}

// His last press, with the word on its button: "Claim" may have become "Go" when he presses again.
struct LastPress {
    Vector2 place;
    uint64_t frame = 0;
    double began = -INFINITY, time = -INFINITY;  // of the presses there without a pause: the first and the last
    double meant = -INFINITY;                    // the last one that wasn't a second one
    bool isSecond = false, isHeld = false;       // while it is under way
    bool isIgnored = false;                      // the last one didn't count
    bool hasMetCover = false;                    // of all that he pressed there without a pause: a reply was awaited
    double uncovered = -INFINITY;                // when that was last so, or when he pressed on it
    double beside = -INFINITY;                   // of the last one that met no cover
    Look seen;                                   // what he saw then
    bool hasWaitedLong = false;                  // wherever: he pressed again, and not as the second of a double press
    Weak<Node> button;
    std::string word;
    double changed = -INFINITY;
};
Slot<LastPress> last;

// Within about 5 millimetres.
bool IsAtLastPlace(Vector2 screenPoint) { return Distance(screenPoint, last->place) < Screen::Dpi() / 5; }

bool GoesOn(double now) { return now - last->time < betweenPresses; }
bool TriesAgain(double now) {
    return GoesOn(now) || (last->hasMetCover && now - last->time < betweenPressesWhileWaiting);
}

// Its letters, without numbers and marks; nothing for a row or a page, which say more than a word.
std::string WordOf(const Node& button) {
    constexpr size_t shortest = 3;  // "1.2K" is a price
    std::string word;
    for (const Ref<Text>& label : button.GetAllBelow<Text>()) {
        std::string letters;
        bool isTag = false;
        for (const char each : label->GetText()) {
            isTag = (isTag && each != '>') || (each == '<' && label->HasMarkup());
            if (!isTag && (std::isalpha(each & 0xff) || each & 0x80)) letters += each;
        }
        if (letters.size() < shortest) continue;
        if (!word.empty()) return "";
        word = std::move(letters);
    }
    return word;
}

// A label that is being written letter by letter doesn't count as changed.
void WatchLastPress() {
    const Ref<Node> button = last->button.Lock();
    if (!button) return;
    std::string word = WordOf(*button);
    if (!word.starts_with(last->word)) last->changed = Clock::RealTime();
    last->word = std::move(word);
}

// A waiting screen lies there, or another one that is SeenThrough.
bool IsSeenThroughAt(Vector2 screenPoint) {
    const std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(screenPoint);
    return !hits.empty() && !ControlOf(*hits.front()->GetNode());
}

void WatchCover() {
    const double now = Clock::RealTime();
    if (now - last->uncovered < timeToRead && IsSeenThroughAt(last->place)) last->uncovered = now;
}

// If he keeps pressing here and there until the reply comes, he hasn't seen yet what appears with it.
bool CameWithReply(const Node& pressed) {
    if (!last->hasWaitedLong || *askedBefore - last->uncovered >= timeToRead) return false;
    const Look* look = LookAt(last->uncovered);
    return look && !Holds(look->places, pressed.InstanceId());
}

// Moving the finger away is a drag, not a press: the next press there is a new one.
void WatchFinger() {
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.empty()) last->isSecond = last->isHeld = false;  // what keys and timers do is no second press
    const auto isAway = [](const Touch& touch) {
        return touch.phase != TouchPhase::Began && !IsAtLastPlace(touch.position);
    };
    if (last->isHeld && std::ranges::any_of(touches, isAway)) last->time = last->meant = -INFINITY;
}

}  // namespace

void PressMemory::Use() { *isUsed = true; }

void PressMemory::Keep() {
    if (!*isUsed) return;
    const double now = Clock::RealTime();
    *askedBefore = std::exchange(*askedNow, now);
    WatchFinger();
    WatchLastPress();
    WatchCover();
    if (!looks->empty() && now < looks->back().time + betweenLooks) return;
    looks->push_back({now, PlacesNow()});
    // Those that Counts may still ask for stay.
    while (looks->size() > 1 && (*looks)[1].time <= *askedBefore - timeToRead - twoAtOnce) looks->pop_front();
}

bool PressMemory::Counts(Vector2 screenPoint) {
    // A scene asks for the same press after the event system.
    const bool isPressedAgain = last->frame != Clock::FrameNumber() && IsAtLastPlace(screenPoint);
    const bool goesOn = isPressedAgain && TriesAgain(*askedBefore);
    const bool isWithLast = goesOn && last->isIgnored && *askedBefore - last->time < twoAtOnce;
    const double now = isWithLast ? last->time : *askedBefore;
    const double recently = now - (isPressedAgain ? whereHeHasPressed : elsewhere);
    // A page may have closed with his press. He can read what lay under it only once no reply is awaited any more.
    const bool isStillReading =
        goesOn && last->hasMetCover && last->beside >= last->began && *askedBefore - last->uncovered < timeToRead;
    const double then = isStillReading ? std::min(recently, last->beside)
                        : goesOn       ? std::min(recently, std::max(last->began, now - timeToRead))
                                       : recently;
    const Look* look = isStillReading ? &last->seen : LookAt(then);
    if (!look) return true;  // the program has just begun

    const std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(screenPoint);
    if (hits.empty()) {  // he hits the scene; if he goes on pressing where a page was, he still means the page
        const int32_t meant = ControlAt(look->places, screenPoint);
        return meant == none || (!goesOn && Holds(PlacesNow(), meant));
    }
    const Ref<Node> pressed = ControlOf(*hits.front()->GetNode());
    if (!pressed) return true;
    // He pressed while a reply was under way, and goes on before he can have seen what it brought: "Use" uses one.
    if (goesOn && GoesOn(now) && last->hasMetCover && now - last->uncovered < whereHeHasPressed) return false;
    if (!Holds(look->places, pressed->InstanceId()) || CameWithReply(*pressed)) return false;
    if (isPressedAgain && WasHidden(look->places, pressed->InstanceId(), screenPoint)) return false;
    WatchLastPress();
    if (pressed == last->button.Lock()) {
        if (last->changed > then) return false;
    } else if (goesOn && !last->word.empty() && WordOf(*pressed) == last->word) {
        look = LookAt(recently);  // the next "Claim" has moved up: he means that, too
    }
    const int32_t meant = ControlAt(look->places, screenPoint);
    return meant == none || Holds(PlacesNow(), meant);
}

void PressMemory::Renew(const Node& part) {
    for (const Ref<Selectable>& button : part.GetAllBelow<Selectable>()) {
        const auto forget = [id = button->GetNode()->InstanceId()](Look& look) {
            std::erase_if(look.places, [=](const Place& each) { return each.control == id; });
        };
        std::ranges::for_each(*looks, forget);
        forget(last->seen);
    }
}

void PressMemory::Pressed(Vector2 screenPoint, Ptr<Node> button) {
    const double now = Clock::RealTime();
    const bool isCovered = IsSeenThroughAt(screenPoint);
    const bool goesOn = IsAtLastPlace(screenPoint) && (GoesOn(now) || isCovered);
    const bool isButton = button && button->Get<Button>();
    last->isSecond = WouldBeSecond(screenPoint);
    last->isHeld = true;
    last->isIgnored = false;
    if (!last->isSecond) last->meant = now;
    last->place = screenPoint;
    last->frame = Clock::FrameNumber();
    last->time = now;
    if (!goesOn) last->began = now;
    (isCovered ? last->uncovered : last->beside) = now;
    if (!isCovered && !looks->empty()) last->seen = looks->back();
    last->hasWaitedLong = isCovered && (last->hasWaitedLong || now - last->beside > impatient);
    last->hasMetCover = (goesOn && last->hasMetCover) || isCovered;
    if (goesOn && !isButton) return;  // on the waiting screen, say
    last->button = isButton ? Weak<Node>(Ref<Node>(button)) : Weak<Node>();
    last->word = isButton ? WordOf(*button) : "";
    last->changed = -INFINITY;
}

void PressMemory::Ignored(Vector2 screenPoint) {
    const double now = Clock::RealTime();
    last->isHeld = IsAtLastPlace(screenPoint);
    if (!last->isHeld) return;
    if (!TriesAgain(now)) last->began = now;
    last->isIgnored = true;
    last->time = now;
}

bool PressMemory::IsSecond() { return last->isSecond; }

bool PressMemory::WouldBeSecond(Vector2 screenPoint) {
    return *isUsed && IsAtLastPlace(screenPoint) && *askedBefore - last->time < impatient &&
           *askedBefore - last->meant < impatientForLong;
}
