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

float AreaOf(const Rect& rect) { return std::max(rect.width, 0.0f) * std::max(rect.height, 0.0f); }

// The area of the words that a hand there hides. Those of the target itself count ten times, and so does what the
// screen's edge cuts off the hand.
float HiddenBy(const Rect& hand, const Rect& target, const std::vector<const Sight::Thing*>& labels) {
    constexpr float muchWorse = 10;
    const Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    float hidden = (AreaOf(hand) - AreaOf(hand.Intersection(screen))) * muchWorse;
    for (const Sight::Thing* label : labels)
        hidden += AreaOf(hand.Intersection(label->shown)) * (target.Overlaps(label->shown) ? muchWorse : 1);
    return hidden;
}

}  // namespace

void GuideHand::SetDirection(float angle, bool flip) {
    Root()->SetRotation(Quaternion::Euler(0, 0, angle));
    Root()->SetLocalScale({flip ? -1.0f : 1.0f, 1, 1});
}

void GuideHand::TouchEdge(Vector2 targetSize) {
    constexpr struct {
        Vector2 direction;
        float angle;
    } sides[] = {{{0, -1}, 0}, {{0, 1}, 180}, {{-1, 0}, -90}, {{1, 0}, 90}};
    constexpr float length = 84, overlap = 4;
    constexpr float farthest = 150;  // from the middle of a target that may fill the screen
    constexpr float farAway = 10'000;
    constexpr float buttonShape = 1.5f;  // width to height; narrower ones are icons, which have others beside them
    constexpr float nearby = 8;          // words so near are the target's own
    const float pixels = Canvas::Of(Root())->Root()->PixelScale();
    const Vector2 middle = Agent::GetUICamera()->WorldToScreen(Root()->Position()).XY();
    const Vector2 around = (targetSize + Vector2{nearby, nearby} * 2) * pixels;
    const Rect target{middle.x - around.x / 2, middle.y - around.y / 2, around.x, around.y};
    Ptr<Node> drawn = Root()->Child(0);
    drawn->SetAnchoredPosition({farAway, farAway});  // it covers no words while these are looked for
    const Sight sight;
    const std::vector<const Sight::Thing*> labels = sight.Labels();

    float fewest = std::numeric_limits<float>::max();
    for (const auto& [direction, angle] : sides) {
        if (direction.x != 0 && targetSize.x < targetSize.y * buttonShape) continue;
        const float edge = (direction.x != 0 ? targetSize.x : targetSize.y) / 2;
        const Vector2 tip = direction * (std::min(edge, farthest) - overlap);
        const Vector2 corner = middle + (tip + direction * (length / 2) - Vector2{length, length} / 2) * pixels;
        const float hidden = HiddenBy({corner.x, corner.y, length * pixels, length * pixels}, target, labels);
        if (hidden >= fewest) continue;
        fewest = hidden;
        drawn->SetAnchoredPosition(tip);
        drawn->SetLocalRotation(Quaternion::Euler(0, 0, angle));
    }
}

void GuideHand::AutoRemoveSelf(float delayTime) {
    Timer::After(delayTime, {this, &GuideHand::Close}).AddTo(Disposables());
}

void GuideHand::PointBriefly(UIContainer& view, Ptr<Node> target) {
    if (!target) return;
    const Ref<GuideHand> hand = view.AddSubitemToNode<GuideHand>(target);
    hand->AutoRemoveSelf(2.5f);
    hand->TouchEdge(target->Size());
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
