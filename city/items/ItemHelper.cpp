/*
 * Scales or sizes a node to fit a box, and builds the tweens of flying cards. The fitting
 * functions take effect at once, while the moves only start a tween and return.
 * CloneCardAndEndMove runs EndMove on a copy and destroys that copy when the sequence completes.
 */
#include "city/items/ItemHelper.h"

#include "engine/anim/Tween.h"
#include "engine/device/Screen.h"
#include "engine/object/Node.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"

namespace {

constexpr double flightSeconds = 0.5, shrinkingSeconds = 0.3;

}  // namespace

void ItemHelper::AutoScaleFromParent(Ptr<Node> child, Ptr<Node> parent, float border) {
    if (!child || !parent) return;
    // With a border of 20, a child of 220 in a room of 100 gets 100 / 200 = 0.5, while one of 110
    // fits and gets 1. The smaller factor of the two axes is used for both, which keeps the
    // proportions.
    const auto factor = [border](float room, float size) { return room < size - border ? room / (size - border) : 1; };
    const float scale = std::min(factor(parent->Size().x, child->Size().x), factor(parent->Size().y, child->Size().y));
    child->SetLocalScale({scale, scale, 1});
}

void ItemHelper::AutoSizeFromParent(Ptr<Node> child, Ptr<Node> parent, float border) {
    child->SetSize({parent->Size().x - 2 * border, parent->Size().y - 2 * border});
}

void ItemHelper::AutoScaleBySize(Ptr<Image> image, Vector2 size) {
    // Goes first, because the ratio below must come from the picture's own size and not from one
    // set earlier.
    image->SetNativeSize();
    const Vector2 nativeSize = image->GetNode()->Size();
    // A picture without a size would lead to a division by zero; it keeps its scale.
    if (nativeSize.x <= 0 || nativeSize.y <= 0) return;
    const float scale = std::min(size.x / nativeSize.x, size.y / nativeSize.y);
    image->GetNode()->SetLocalScale({scale, scale, 1});
}

void ItemHelper::BeginMove(Ptr<Node> card, Vector3 from, Vector3 to) {
    card->SetPosition(from);
    Tween::Move(card, to, flightSeconds)->SetEase(Ease::OutQuart);
}

void ItemHelper::EndMove(Ptr<Node> card, Callback<> onComplete) {
    Vector3 middle = Agent::GetUICamera()->ScreenToWorld({Screen::Size().x / 2, Screen::Size().y / 2, 0});
    middle.z = 0;
    Ref<Tween> flight = Tween::Move(card, middle, flightSeconds);
    flight->SetEase(Ease::OutQuart);
    Ref<Tween> shrinking = Tween::Scale(card, {0, 0, 0}, shrinkingSeconds);
    Tween::Sequence()->Append(flight)->Append(shrinking)->OnComplete(std::move(onComplete));
}

void ItemHelper::CloneCardAndEndMove(Ptr<Node> card) {
    Ref<Node> copy = card->Clone(card->Parent());
    // The copy starts unrotated and at full scale whatever the original has, and takes over only
    // its position.
    copy->SetLocalRotation({});
    copy->SetLocalScale(Vector3::One);
    copy->SetPosition(card->Position());
    EndMove(copy, {copy, [node = copy.Raw()] { Destroy(Ptr<Node>(node)); }});
}
