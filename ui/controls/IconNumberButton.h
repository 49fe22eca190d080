#pragma once
// Buttons with a price: a label, and below it an icon and a number, centred together. A template needs to contain only
// the button itself: missing parts are created.

#include "ui/controls/UIHotImage.h"
#include "ui/core/UIButton.h"
#include "ui/style/StyledButton.h"

class IconNumberButton : public Component, public IUIButton {
public:
    ButtonStyleEnum ButtonStyle() const { return mButtonStyle; }
    void SetButtonStyle(ButtonStyleEnum buttonStyle);
    void SetButtonLabelStyleChanged(TextStyleEnum style);  // nobody calls it yet
    void SetInteractable(bool interactable);
    Ptr<Button> GetButton() override { return Parts().button; }
    Ptr<Node> StyleButton() { return Parts().button->GetNode(); }

    const std::string& ButtonLabelString() const { return mLabelText; }
    void SetButtonLabelString(const std::string& text);

    // Without an icon the number stands alone.
    void SetIconSprite(Ptr<Sprite> sprite) { Show(Parts().costs[0], sprite); }
    void SetSpriteName(const std::string& name) { Show(Parts().costs[0], name); }
    void SetIconItemId(int32_t goodsId);
    void SetGrayForUIHotImage(bool gray);
    void SetNumberText(const std::string& text) { Parts().costs[0].number->SetText(text); }
    void SetNumberTextColorOverride(EnumTextStyleColorOverride styleColor);
    void ActiveNumberTextRichText(bool active) { Parts().costs[0].number->SetMarkup(active); }

    void OnWake() override;
    void OnStart() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

protected:
    struct Cost {
        Ref<UIHotImage> icon;
        Ref<StyledText> number;
    };
    struct Bound {
        Ref<StyledButton> button;
        Ref<StyledText> label;
        std::vector<Cost> costs;
    };
    Bound& Parts();  // made at the first call, if the template hasn't drawn them
    static void Show(const Cost& cost, Ptr<Sprite> sprite);
    static void Show(const Cost& cost, const std::string& name);
    virtual size_t CostCount() const { return 1; }
    virtual void MakeMore(Ptr<Node> row) {}  // what a derived button shows behind its costs

private:
    void MakeParts();
    void MakeLabel(Ptr<Node> control);
    void MakeCosts(Ptr<Node> control);

    ButtonStyleEnum mButtonStyle = ButtonStyleEnum::LargeButtonNormalYellow;
    std::string mLabelText = "Button";
    Bound mParts;
};

// Two costs.
class TwoIconNumberButton : public IconNumberButton {
public:
    void SetIconSprite2(Ptr<Sprite> sprite);  // none hides the number, too
    void SetSpriteName2(const std::string& name) { Parts().costs[1].icon->SetHotImageId(name); }
    void SetIconItemId2(int32_t goodsId);
    void SetNumberText2(const std::string& text) { Parts().costs[1].number->SetText(text); }
    void SetNumberTextColorOverride2(EnumTextStyleColorOverride styleColor);  // only tests call it

protected:
    size_t CostCount() const override { return 2; }
};

// With the price before the discount.
class DiscountIconNumberButton : public IconNumberButton {
public:
    void SetOriginalText(const std::string& original);  // none: no discount

protected:
    void MakeMore(Ptr<Node> row) override;

private:
    Ptr<StyledText> DiscountText();
};
