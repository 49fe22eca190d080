// What controls look like in a template that nobody has drawn: plain, in reach, and complete with their parts.

#include "engine/assets/Bind.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/InputField.h"
#include "engine/ui/text/Text.h"

namespace {

constexpr int letterSize = 24;
constexpr Vector2 pictureSize{60, 40}, controlSize{200, 40}, listSize{620, 320};
constexpr Color controlColor{0.27f, 0.33f, 0.45f, 1}, markColor{0.55f, 0.8f, 0.45f, 1},
    listColor{0.2f, 0.22f, 0.27f, 1}, hintColor{1, 1, 1, 0.5f};
constexpr int typedSize = 26;
constexpr float fieldMargin = 8;

Ptr<Image> GrowFilling(Ptr<Node> node, const char* name, const Color& color) {
    Ptr<Image> part = Bind<Image>(node, name);
    part->SetColor(color);
    // A part lies over its control, so it must not take the presses meant for it.
    part->SetHitTarget(false);
    part->GetNode()->FillParent();
    return part;
}

}  // namespace

void Text::OnGrown() {
    SetFontSize(letterSize);
    SetAnchor(TextAnchor::MiddleLeft);
}
void Image::OnGrown() {
    GrowSize(this, pictureSize);
    isGrown = true;
}
void RawImage::OnGrown() { GrowSize(this, pictureSize); }

void Selectable::OnGrown() {
    GrowSize(this, controlSize);
    // A graphic that is already on the node stays as it is; otherwise the control gets a plain
    // picture as its background.
    if (!Get<Graphic>()) GetNode()->Add<Image>()->SetColor(controlColor);
}

void Toggle::OnGrown() {
    Selectable::OnGrown();
    mark = GrowFilling(GetNode(), "Checkmark", markColor);
    // The left fifth of the control: 40 of 200 units, which makes a square at a height of 40.
    mark->GetNode()->SetAnchors({0, 0}, {0.2f, 1});
}

void Slider::OnGrown() {
    Selectable::OnGrown();
    fill = GrowFilling(GetNode(), "Fill", markColor)->GetNode();
}

void InputField::OnGrown() {
    Selectable::OnGrown();
    // The label must exist before the loop below, which treats it and the hint alike so that typed
    // text appears just where the hint was.
    label = GrowLabel();
    Ptr<Text> hint = Bind<Text>(GetNode(), "Placeholder");
    hint->SetColor(hintColor);
    placeholderGraphic = hint;
    for (const Ref<Text>& each : {label, Ref<Text>(hint)}) {
        each->SetFontSize(typedSize);
        each->SetAnchor(TextAnchor::MiddleLeft);
        each->SetHitTarget(false);
        each->GetNode()->FillParent();
        // The right offset counts from the right edge and so is negative: 184 of 200 units are
        // left for the text.
        each->GetNode()->SetOffsets({fieldMargin, 0}, {-fieldMargin, 0});
    }
}

Ptr<Text> InputField::GrowLabel() { return Bind<Text>(GetNode(), "Text"); }

void ScrollArea::OnGrown() {
    GrowSize(this, listSize);
    if (!Get<Graphic>()) GetNode()->Add<Image>()->SetColor(listColor);
    // The clip cuts off what scrolls out of the view.
    viewport = Bind<RectClip>(GetNode(), "Viewport")->GetNode();
    viewport->FillParent();
    content = Bind<Node>(viewport, "Content");
    // Tied to the top edge over the full width, with the pivot there too, so content that gets
    // higher grows downwards.
    content->SetAnchors({0, 1}, {1, 1});
    content->SetPivot({0.5f, 1});
    // The content starts exactly as high as the list, so there is nothing to scroll until it
    // grows.
    content->SetOffsets({0, -listSize.y}, {0, 0});
}
