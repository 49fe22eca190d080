/*
 * Builds a button with a label above a row of icons and numbers, and changes it through setters.
 * They reach the pieces through Parts(), which on first use finds ControlNode in the template or
 * has MakeParts create it, and then caches the pieces by their node names. MakeMore lets a variant
 * add to the row: the discount button puts its crossed out price there.
 */
#include "ui/controls/IconNumberButton.h"

#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/GoodsTables.h"
#include "engine/assets/Bind.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/ButtonParts.h"

namespace {

constexpr Vector2 grownButtonSize{208, 88}, iconSize{34, 34};
// The label and the costs share this line: in a button 88 high it lies about 46 above the bottom.
constexpr float labelBottom = 0.52f;  // as a part of the button's height
constexpr Color crossedOut{1, 0.48f, 0.4f, 1};
constexpr Color groundColor{0, 0, 0, 0.45f};
constexpr const char *iconNames[] = {"IconImage", "IconImage2"}, *numberNames[] = {"NumberText", "NumberText2"};

Ptr<StyledText> MakeText(Ptr<Node> parent, const char* name, TextStyleEnum style) {
    Ptr<StyledText> text = UIControlUtilitys::CreateStyledTextFor(parent, name);
    text->SetStyle(style);
    return text;
}

template <class T>
Ptr<T> FindPart(Ptr<Node> control, const char* name) {
    Ptr<Node> node = control->FindDeep(name);
    return node ? node->Get<T>() : nullptr;
}

// Places the costs on a dark ground that is as wide as they are: there each colour can be read.
class CostRow : public HorizontalLayout {
public:
    // The ground can be sized only once the row's width is known, so the base class goes first.
    // Costs 100 wide get a ground of 100 + 2 * 12 = 124, but never wider than the row, and without
    // costs it shrinks to 0. Its height is fixed in MakeGround, so the other axis needs nothing.
    void PlaceChildren(int axis) override {
        constexpr float margin = 12;
        HorizontalLayout::PlaceChildren(axis);
        if (axis != 0) return;
        const float costs = PreferredSize(0);
        GetNode()->Find("Ground")->SetWidth(costs > 0 ? std::min(costs + 2 * margin, GetNode()->Size().x) : 0);
    }
};

void MakeGround(Ptr<Node> row) {
    Ref<Node> ground = UIControlUtilitys::CreateUIObject("Ground", row);
    // The layout must pass over the ground, or it would get a place beside the costs and add to
    // the very width it is sized by. As the row's first child it is drawn beneath them.
    ground->Add<LayoutElement>()->SetIgnored(true);
    ground->SetSize({0, iconSize.y});
    Ptr<Image> image = ground->Add<Image>();
    image->SetSprite(SpriteCollectionManager::GetSprite("bar_back"));
    image->SetType(ImageType::Sliced);
    image->SetColor(groundColor);
    image->SetHitTarget(false);
}

// An unknown id gives an empty name, which hides the icon.
std::string IconOfGoods(int32_t goodsId) {
    auto goods = GoodsConfig::GetDataById(goodsId);
    return goods ? std::string(goods->mIcon) : "";
}

}  // namespace

// ---- parts ----

IconNumberButton::Bound& IconNumberButton::Parts() {
    // The button also marks the cache as filled; the other pieces are looked up only together with
    // it.
    if (mParts.button) return mParts;
    if (!GetNode()->Find("ControlNode")) MakeParts();
    Ptr<Node> control = GetNode()->Find("ControlNode");
    mParts.button = control->Get<StyledButton>();
    // Stays null if a template's ControlNode has no Text1, which is why the setters ask before
    // they use the label.
    mParts.label = FindPart<StyledText>(control, "Text1");
    mParts.costs.clear();
    for (size_t i = 0; i < CostCount(); ++i)
        mParts.costs.push_back(
            {FindPart<UIHotImage>(control, iconNames[i]), FindPart<StyledText>(control, numberNames[i])});
    return mParts;
}

void IconNumberButton::MakeParts() {
    Ref<Node> control = UIControlUtilitys::CreateUIObject("ControlNode", GetNode());
    control->FillParent();
    control->SetSiblingIndex(0);  // beneath a template's red dot
    control->Add<StyledButton>()->SetStyle(mButtonStyle);
    MakeLabel(control);
    MakeCosts(control);
}

void IconNumberButton::MakeLabel(Ptr<Node> control) {
    Ptr<StyledText> label = MakeText(control, "Text1", TextStyleEnum::White_Small_);
    label->SetText(mLabelText);
    label->GetNode()->SetAnchors({0, labelBottom}, {1, 1});
    label->GetNode()->SetOffsets({8, 0}, {-8, -8});
}

void IconNumberButton::MakeCosts(Ptr<Node> control) {
    // Without a label the costs take the whole height, less 12 below and 4 above. This is settled
    // when the row is built, from the text the label has at that moment.
    const bool fillsButton = mLabelText.empty();
    Ref<Node> row = UIControlUtilitys::CreateUIObject("HorizonLayout", control);
    row->SetAnchors({0, 0}, {1, fillsButton ? 1 : labelBottom});
    row->SetOffsets({8, 12}, {-8, fillsButton ? -4.0f : 0});
    MakeGround(row);
    Ptr<HorizontalLayout> layout = row->Add<CostRow>();
    layout->ChildAnchor = TextAnchor::MiddleCenter;
    layout->Spacing = 8;
    layout->ExpandsWidth = layout->ExpandsHeight = false;
    for (size_t i = 0; i < CostCount(); ++i) {
        Ref<Node> icon = UIControlUtilitys::CreateUIObject(iconNames[i], row);
        const Ptr<UIHotImage> image = icon->Add<UIHotImage>();
        image->SetHitTarget(false);
        image->SetKeepsAspect(true);
        if (i == 0) icon->SetActive(false);  // until one is set; the second icon's setters don't show it
        Ptr<LayoutElement> size = icon->Add<LayoutElement>();
        size->SetPreferredSize(0, iconSize.x);
        size->SetPreferredSize(1, iconSize.y);
        // The outline lets a red price be read on any button.
        MakeText(row, numberNames[i], TextStyleEnum::Yellow_Button_Medium_)->GetNode()->Add<StyledOutline>();
    }
    // Comes last, so that what a variant adds stands to the right of all costs.
    MakeMore(row);
}

// The label is a text, or a key as "@confirm". A text may begin with a mark, as in templates: "#OK".
void IconNumberButton::OnWake() {
    // The key is resolved before the mark is removed, so a looked up text that begins with "#"
    // loses it too, while "#@home" is shown as "@home" and not taken for a key.
    if (mLabelText.starts_with('@')) mLabelText = Lang::GetString(mLabelText.substr(1));
    if (mLabelText.starts_with('#')) mLabelText.erase(0, 1);
    OnStart();
}

// A template's texts come up empty. LocalizeTexts calls this as well, so that no frame is drawn without the word.
void IconNumberButton::OnStart() { SetButtonLabelString(mLabelText); }

void IconNumberButton::OnGrown() {
    // A control that a binding made has no size or label from a template: it gets a default size,
    // and its word from its node's name.
    GrowSize(this, grownButtonSize);
    SetButtonLabelString(StyledButton::PurposeOf(Name()));
}

void IconNumberButton::ListFields(Fields& f) { f("buttonStyle", mButtonStyle)("label", mLabelText); }

// ---- looks ----

void IconNumberButton::SetButtonStyle(ButtonStyleEnum buttonStyle) {
    // Stored before Parts() is called, because that may only now build the button and reads the
    // style from this field.
    mButtonStyle = buttonStyle;
    Parts().button->SetStyle(buttonStyle);
}

void IconNumberButton::SetButtonLabelStyleChanged(TextStyleEnum style) {
    // The call to Parts() also fills mParts for the loop below, even where there is no label.
    if (Parts().label) mParts.label->SetStyle(style);
    for (const Cost& cost : mParts.costs) cost.number->SetStyle(style);
}

void IconNumberButton::SetInteractable(bool interactable) { Parts().button->SetInteractable(interactable); }

void IconNumberButton::SetButtonLabelString(const std::string& text) {
    // The field comes first here as well: if the parts are built by the next line, MakeCosts reads
    // it to choose the height of the row.
    mLabelText = text;
    if (Parts().label) mParts.label->SetText(text);
}

void IconNumberButton::SetNumberTextColorOverride(EnumTextStyleColorOverride styleColor) {
    Parts().costs[0].number->SetColorOverride(styleColor);
}

void IconNumberButton::SetGrayForUIHotImage(bool gray) { ImageExtension::SetGrayForUI(Parts().costs[0].icon, gray); }

// ---- icons ----

void IconNumberButton::Show(const Cost& cost, Ptr<Sprite> sprite) {
    cost.icon->SetActive(sprite != nullptr);
    // Clearing the id gives up a download under way, so that a late picture can't replace the
    // sprite that is set next.
    cost.icon->SetHotImageId("");
    cost.icon->SetOverrideSprite(sprite);
}

void IconNumberButton::Show(const Cost& cost, const std::string& name) {
    cost.icon->SetActive(!name.empty());
    cost.icon->SetHotImageId(name);
}

void IconNumberButton::SetIconItemId(int32_t goodsId) { SetSpriteName(IconOfGoods(goodsId)); }

// ---- two costs ----

void TwoIconNumberButton::SetIconSprite2(Ptr<Sprite> sprite) {
    Show(Parts().costs[1], sprite);
    // The second number goes with its icon: without a sprite the whole second cost disappears.
    Parts().costs[1].number->SetActive(sprite != nullptr);
}

void TwoIconNumberButton::SetIconItemId2(int32_t goodsId) { SetSpriteName2(IconOfGoods(goodsId)); }

void TwoIconNumberButton::SetNumberTextColorOverride2(EnumTextStyleColorOverride styleColor) {
    Parts().costs[1].number->SetColorOverride(styleColor);
}

// ---- discount ----

void DiscountIconNumberButton::MakeMore(Ptr<Node> row) {
    Ptr<StyledText> original = MakeText(row, "LblDiscount", TextStyleEnum::KEL_White_W1_Normal_);
    // Hidden until an original price is set. The line is a child of the text, so it is as wide as
    // the text and hides with it.
    original->SetActive(false);
    Ref<Node> line = UIControlUtilitys::CreateUIObject("Line", original->GetNode());
    line->SetAnchors({0, 0.5f}, {1, 0.5f});
    // Reaches 2 beyond the text on either side and is 3 thick, from 1 below the middle to 2 above.
    line->SetOffsets({-2, -1}, {2, 2});
    line->Add<Image>()->SetColor(crossedOut);
}

Ptr<StyledText> DiscountIconNumberButton::DiscountText() {
    // Not among the cached parts, so it is searched for at each call; going through Parts() makes
    // sure that the row has been built.
    return FindPart<StyledText>(Parts().button->GetNode(), "LblDiscount");
}

void DiscountIconNumberButton::SetOriginalText(const std::string& original) {
    // An empty original price ends the discount: the old price hides and the number returns to its
    // medium style. With "980" over a price of "490", both are shown.
    const bool isDiscount = !original.empty();
    Ptr<StyledText> discount = DiscountText();
    Parts().costs[0].number->SetStyle(isDiscount ? TextStyleEnum::Green_Button_Normal_
                                                 : TextStyleEnum::Green_Button_Medium_);
    discount->SetText(original);
    discount->SetActive(isDiscount);
}
