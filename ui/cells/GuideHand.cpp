#include "ui/cells/GuideHand.h"

#include <limits>

#include "app/audio/UIPlayAudio.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/tools/Sight.h"

namespace {

// Sizes are in the canvas's units.
constexpr float handLength = 84;

// A side of the target from which the hand can touch it.
struct HandSide {
    Vector2 direction;  // from the target's middle
    float angle;        // of the hand
    float overlap = 4;
};
constexpr float besideWords = 50;  // onto a wide button, where there is no room around it
constexpr HandSide handSides[] = {
    {{0, -1}, 0}, {{0, 1}, 180}, {{-1, 0}, -90}, {{1, 0}, 90}, {{-1, 0}, -90, besideWords}, {{1, 0}, 90, besideWords}};

// From the left and the right it touches only what is as wide as a button: icons have others beside them.
bool SuitsTarget(const HandSide& side, Vector2 targetSize) {
    constexpr float buttonShape = 1.5f;  // width to height
    return side.direction.x == 0 || targetSize.x >= targetSize.y * buttonShape;
}

// Where the finger's tip lies, seen from the target's middle.
Vector2 TipOf(const HandSide& side, Vector2 targetSize) {
    constexpr float farthest = 150;  // the target may fill the screen
    const float edge = (side.direction.x != 0 ? targetSize.x : targetSize.y) / 2;
    return side.direction * (std::min(edge, farthest) - side.overlap);
}

float AreaOf(const Rect& rect) { return std::max(rect.width, 0.0f) * std::max(rect.height, 0.0f); }

using Things = std::vector<const Sight::Thing*>;

// The area of the words and other buttons that a hand there hides. The target's own words count ten times, and so does
// what the screen's edge cuts off the hand.
float HiddenBy(const Rect& hand, const Rect& target, const Things& labels, const Things& buttons) {
    constexpr float muchWorse = 10;
    const Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    float hidden = (AreaOf(hand) - AreaOf(hand.Intersection(screen))) * muchWorse;
    for (const Sight::Thing* label : labels)
        hidden += AreaOf(hand.Intersection(label->shown)) * (target.Overlaps(label->shown) ? muchWorse : 1);
    for (const Sight::Thing* button : buttons)
        if (!button->shown.Contains(target.Center())) hidden += AreaOf(hand.Intersection(button->shown));
    return hidden;
}

}  // namespace

void GuideHand::SetDirection(float angle, bool flip) {
    Root()->SetRotation(Quaternion::Euler(0, 0, angle));
    Root()->SetLocalScale({flip ? -1.0f : 1.0f, 1, 1});
}

void GuideHand::TouchEdge(Vector2 targetSize) {
    constexpr float farAway = 10'000;
    constexpr float nearby = 8;  // words so near are the target's own
    const float pixels = Canvas::Of(Root())->Root()->PixelScale();
    const Vector2 middle = Agent::GetUICamera()->WorldToScreen(Root()->Position()).XY();
    const Vector2 around = (targetSize + Vector2{nearby, nearby} * 2) * pixels;
    const Rect target{middle.x - around.x / 2, middle.y - around.y / 2, around.x, around.y};
    Ptr<Node> drawn = Root()->Child(0);
    drawn->SetAnchoredPosition({farAway, farAway});  // it covers no words while these are looked for
    const Sight sight;
    const Things labels = sight.Labels(), buttons = sight.Buttons();

    float fewest = std::numeric_limits<float>::max();
    for (const HandSide& side : handSides) {
        if (!SuitsTarget(side, targetSize)) continue;
        const Vector2 tip = TipOf(side, targetSize);
        const Vector2 handMiddle = tip + side.direction * (handLength / 2);
        const Vector2 corner = middle + (handMiddle - Vector2{handLength, handLength} / 2) * pixels;
        const Rect hand{corner.x, corner.y, handLength * pixels, handLength * pixels};
        const float hidden = HiddenBy(hand, target, labels, buttons);
        if (hidden >= fewest) continue;
        fewest = hidden;
        drawn->SetAnchoredPosition(tip);
        drawn->SetLocalRotation(Quaternion::Euler(0, 0, side.angle));
    }
}

void GuideHand::TouchEdge() {
    Canvas::UpdateAll();  // its window may have opened just now
    TouchEdge(Root()->Parent()->Size());
}

void GuideHand::AutoRemoveSelf(float delayTime) {
    Timer::After(delayTime, {this, &GuideHand::Close}).AddTo(Disposables());
}

void GuideHand::PointBriefly(UIContainer& view, Ptr<Node> target) {
    constexpr float seconds = 2.5f;
    if (!target) return;
    const Ref<GuideHand> hand = view.AddSubitemToNode<GuideHand>(target);
    hand->AutoRemoveSelf(seconds);
    hand->TouchEdge();
}

// The tutorial has a hand of its own.
void GuideHand::ShowWithJumperEvent(QuestJumperPlayerEvent evt) {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    if (!jumps || GuideProvider::IsInTutorial()) return Close();
    SetDirection(0, evt == QuestJumperPlayerEvent::UIMain_WorldFind);  // whose button lies at the right edge
    const auto onEvent = [this, evt](QuestJumperPlayerEvent done) {
        if (QuestJumperPlayerEventGroup::HaveSameGroup(evt, done)) Close();
    };
    jumps->EventObservable.Subscribe({this, onEvent}).AddTo(Disposables());
}

void GuideHand::CloseSilently() {
    mIsSilent = true;
    Close();
}

void GuideHand::OnDestroy() {
    UIItem::OnDestroy();
    if (!mIsSilent && !Engine::IsQuitting()) UIPlayAudio::sDoPlayAudio()("button_lesson");
}
