/*
 * Shows the chosen option in a field and, on a click, builds a list of the options over the whole
 * screen. SetValue, SetOptions and SetOption keep the caption up to date, but of these only
 * SetValue calls listeners. Show makes the rows anew from the options of that moment; a click on a
 * row goes through Choose, which closes the list before it sets the value. A set mList is what
 * counts as open, so the list is closed through Hide.
 */
#include "ui/controls/input/Dropdown.h"

#include <algorithm>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollArea.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "ui/controls/BackKeyButton.h"
#include "ui/style/StyledText.h"

namespace {

constexpr int listSortNumber = 30000;                        // over all layers
constexpr float rowHeight = 72, border = 8, maxRows = 6.5f;  // half a row shows that there are more
constexpr Vector2 grownSize{280, 72};
constexpr Color selectedRow{0.17f, 0.24f, 0.33f, 1}, otherRow{0, 0, 0, 0};

Ptr<Image> AddFrame(Ptr<Node> node, const char* picture) {
    Ptr<Image> frame = node->Add<Image>();
    frame->SetSprite(SpriteCollectionManager::GetSprite(picture));
    frame->SetType(ImageType::Sliced);
    return frame;
}

}  // namespace

// ---- options ----

void Dropdown::SetValue(int32_t index) {
    // The size becomes signed before 1 is taken off, so no options give -1 and then 0, and clamp
    // gets a valid range. With three options, 7 becomes 2 and -4 becomes 0.
    const int32_t last = std::max(static_cast<int32_t>(mOptions.size()) - 1, 0);
    const int32_t chosen = std::clamp(index, 0, last);
    if (std::exchange(mValue, chosen) == chosen) return;
    ShowCaption();
    Changed.Invoke(mValue);
}

void Dropdown::SetOptions(std::vector<std::string> texts) {
    mOptions = std::move(texts);
    mValue = 0;
    ShowCaption();
}

void Dropdown::SetOption(int32_t index, const std::string& text) {
    // at() throws for an index without an option; a negative one becomes a huge size_t and throws,
    // too.
    mOptions.at(index) = text;
    if (index == mValue) ShowCaption();
}

Ptr<StyledText> Dropdown::Caption() const {
    Ptr<Node> label = GetNode()->Find("Label");
    return label ? label->Get<StyledText>() : nullptr;
}

void Dropdown::ShowCaption() {
    if (Ptr<StyledText> caption = Caption())
        caption->SetText(static_cast<size_t>(mValue) < mOptions.size() ? mOptions[mValue] : "");
}

// ---- the list ----

void Dropdown::OnPointerClick(PointerEvent* event) {
    if (!IsOn() || !IsInteractable()) return;
    if (IsOpen())
        Hide();
    else
        Show();
}

void Dropdown::Show() {
    Ptr<Canvas> canvas = Canvas::Of(GetNode());
    if (IsOpen() || mOptions.empty() || !canvas) return;
    mList = UIControlUtilitys::CreateUIObject("Dropdown List", canvas->Root()->GetNode());
    mList->FillParent();
    mList->Add<Canvas>()->SetSortNumber(listSortNumber);
    mList->Add<NoDrawcallRect>();  // a click beside it closes it
    mList->Add<Button>()->Clicked.AddListener({this, &Dropdown::Hide});
    mList->Add<BackKeyButton>();
    MakeRows(MakeFrame());
}

// Below the field, or above it where there is no room.
Ref<Node> Dropdown::MakeFrame() {
    const Rect ownRect = GetNode()->LocalRect();
    // Three options give 72 * 3 + 16 = 232; ten give 72 * 6.5 + 16 = 484, and the rest is reached
    // by scrolling.
    const float height = rowHeight * std::min(static_cast<float>(mOptions.size()), maxRows) + 2 * border;
    const Vector2 below = mList->LocalPoint(GetNode()->WorldPoint({ownRect.x, ownRect.y, 0})).XY();
    const Vector2 above = mList->LocalPoint(GetNode()->WorldPoint({ownRect.x, ownRect.YMax(), 0})).XY();
    // On a tablet, pages are smaller than the list's canvas.
    const float scale = GetNode()->Scale().x / mList->Scale().x;
    // Both sides are in the list's units, hence the scale. With the field's lower edge at -200, a
    // height of 232 and a scale of 1, the frame would end at -432: it opens down if the list's
    // lower edge is below that, and up otherwise.
    const bool opensDown = below.y - height * scale > mList->LocalRect().y;
    Ref<Node> frame = UIControlUtilitys::CreateUIObject("Frame", mList);
    AddFrame(frame, "panel_field");
    // The pivot is the corner that touches the field: the upper left one when it opens down, the
    // lower left one when it opens up.
    frame->SetPivot({0, opensDown ? 1.0f : 0.0f});
    frame->SetSize({ownRect.width, height});
    frame->SetLocalScale({scale, scale, 1});
    frame->SetAnchoredPosition(opensDown ? below : above);
    return frame;
}

void Dropdown::MakeRows(Ptr<Node> frame) {
    Ref<Node> view = UIControlUtilitys::CreateUIObject("Viewport", frame);
    view->FillParent();
    view->SetOffsets({border, border}, {-border, -border});
    view->Add<NoDrawcallRect>();
    view->Add<RectClip>();
    Ref<Node> rows = UIControlUtilitys::CreateUIObject("Content", view);
    rows->SetAnchors({0, 1}, {1, 1});
    rows->SetPivot({0.5f, 1});
    rows->SetOffsets({0, -rowHeight * static_cast<float>(mOptions.size())}, {0, 0});
    Ptr<ScrollArea> scroll = view->Add<ScrollArea>();
    scroll->SetContent(rows);
    scroll->Horizontal = false;
    for (int32_t i = 0; static_cast<size_t>(i) < mOptions.size(); ++i) MakeRow(rows, i);
}

void Dropdown::MakeRow(Ptr<Node> rows, int32_t index) {
    Ref<Node> row = UIControlUtilitys::CreateUIObject("Item" + std::to_string(index), rows);
    row->SetAnchors({0, 1}, {1, 1});
    // Counted down from the upper edge of the content: row 2 reaches from -144 to -216.
    row->SetOffsets({0, -rowHeight * static_cast<float>(index + 1)}, {0, -rowHeight * static_cast<float>(index)});
    row->Add<Image>()->SetColor(index == mValue ? selectedRow : otherRow);
    row->Add<Button>()->Clicked.AddListener(Callback<>(this, [this, index] { Choose(index); }));
    Ptr<StyledText> text = UIControlUtilitys::CreateStyledTextFor(row, "Text", /*stretchToParent=*/true);
    text->GetNode()->SetOffsets({16, 0}, {-16, 0});
    text->SetStyle(index == mValue ? TextStyleEnum::KEL_Yellow_Normal_ : TextStyleEnum::KEL_White_Normal_);
    text->SetAnchor(TextAnchor::MiddleLeft);
    text->SetForceBestFit(true);
    text->SetText(mOptions[index]);
}

void Dropdown::Choose(int32_t index) {
    Hide();
    // This must come before SetValue: afterwards the index would equal mValue, and a real change
    // would be told twice. If 2 is chosen while 2 is selected, the listeners are called here, and
    // SetValue(2) returns early.
    if (index == mValue && Get<UIDropDown>() != nullptr) Changed.Invoke(mValue);
    SetValue(index);
}

void Dropdown::Hide() { Destroy(std::exchange(mList, nullptr)); }

// ---- life ----

void Dropdown::OnDisable() {
    // The list hangs under the canvas's root, not under this node, so it wouldn't vanish with it.
    Hide();
    Selectable::OnDisable();
}

void Dropdown::OnGrown() {
    GrowSize(this, grownSize);
    AddFrame(GetNode(), "panel_field");
    // Caption looks for this name. The text ends 56 before the right edge, which leaves room for
    // the arrow.
    Ptr<StyledText> label = UIControlUtilitys::CreateStyledTextFor(GetNode(), "Label", /*stretchToParent=*/true);
    label->GetNode()->SetOffsets({16, 0}, {-56, 0});
    label->SetAnchor(TextAnchor::MiddleLeft);
    label->SetStyle(TextStyleEnum::KEL_White_Normal_);
    Ref<Node> arrow = UIControlUtilitys::CreateUIObject("Arrow", GetNode());
    arrow->SetAnchors({1, 0.5f}, {1, 0.5f});
    arrow->SetAnchoredPosition({-32, 0});
    arrow->SetSize({32, 32});
    Ptr<Image> picture = arrow->Add<Image>();
    picture->SetSprite(SpriteCollectionManager::GetSprite("icon_down"));
    picture->SetHitTarget(false);
}

void Dropdown::ListFields(Fields& f) {
    Selectable::ListFields(f);
    f("options", mOptions)("value", mValue)("changed", Changed);
}
