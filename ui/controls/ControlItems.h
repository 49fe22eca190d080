#pragma once
// Small controls with templates of their own, which views hold as items.

#include "ui/core/UIObject.h"
#include "ui/style/StyledButton.h"

class Dropdown;

// A choice of one from a list; it may be marked as active.
class DropdownBox : public UIItem {
public:
    int32_t CurrentIndex() const;
    void SetValueChangedListener(const Callback<int32_t>& listener);  // adds one; earlier ones stay
    void InitOptions(const std::vector<std::string>& options);
    void ClearOptions() { InitOptions({}); }
    Ptr<StyledText> DropdownStyledText() const { return mLabel; }
    void SetAsHighlight(bool highlight) { mHighlight->SetActive(highlight); }
    void SelectOption(int32_t index);
    void SetOption(int32_t index, const std::string& text);
    void AddOption(const std::string& text);
    void HideList();

protected:
    void OnBind(Binder& node) override;

private:
    bool Has(int32_t index) const;

    Ref<Dropdown> mDropdown;
    Ref<Node> mHighlight;
    Ref<StyledText> mLabel;
};

// Buys at a discount: the price, and above it the old one crossed out.
class DiscountNumberBtn : public UIItem {
public:
    void SetDiscount(const std::string& price) { mPrice->SetText(price); }  // what it costs now
    void SetOriginal(const std::string& price);                             // none hides it
    void SetClick(const Callback<>& callback);                              // replaces the earlier one
    void SetEnable(bool enable) { mButton->SetInteractable(enable); }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<StyledButton> mButton;
    Ref<UIButton> mClick;
    Ref<Node> mOldPricePart;
    Ref<StyledText> mOldPrice, mPrice;
};
