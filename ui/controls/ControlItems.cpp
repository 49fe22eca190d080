/*
 * Wraps a dropdown and a discount button, so that views work with indices, texts and callbacks.
 * Both find their parts by path in OnBind, which has to happen before any other method, as these
 * use the parts unchecked.
 */
#include "ui/controls/ControlItems.h"

#include "ui/controls/input/Dropdown.h"
#include "ui/core/UIButton.h"

// ---- dropdown ----

void DropdownBox::OnBind(Binder& node) {
    node("", mDropdown);
    node("HighlighBG", mHighlight);
    node("Label", mLabel);
}

int32_t DropdownBox::CurrentIndex() const { return mDropdown->Value(); }

void DropdownBox::SetValueChangedListener(const Callback<int32_t>& listener) {
    mDropdown->Changed.AddListener(listener);
}

void DropdownBox::InitOptions(const std::vector<std::string>& options) { mDropdown->SetOptions(options); }

bool DropdownBox::Has(int32_t index) const {
    // The sign is checked first, since a negative index would become a huge one in the cast.
    return index >= 0 && static_cast<size_t>(index) < mDropdown->Options().size();
}

void DropdownBox::SelectOption(int32_t index) {
    if (!Has(index)) return Log::Error("DropdownBox::Select Option error!!, index out of range.");
    mDropdown->SetValue(index);
}

void DropdownBox::SetOption(int32_t index, const std::string& text) {
    if (!Has(index)) return Log::Error("DropdownBox::Set Option error!!, index out of range.");
    mDropdown->SetOption(index, text);
}

void DropdownBox::AddOption(const std::string& text) { mDropdown->AddOption(text); }
void DropdownBox::HideList() { mDropdown->Hide(); }

// ---- discount ----

void DiscountNumberBtn::OnBind(Binder& node) {
    node("mBtn", mButton);
    node("mBtn/Widget/mNodeOriginal", mOldPricePart);
    node("mBtn/Widget/mNodeOriginal/mLabelOriginal", mOldPrice);
    node("mBtn/Widget/mNodeDiscount/mLabelDiscount", mPrice);
}

// Starts without a callback; the UIButton is kept so that SetClick can set it later.
void DiscountNumberBtn::OnInitializeComponent() { mClick = AddButton(mButton->GetNode(), {}); }

void DiscountNumberBtn::SetOriginal(const std::string& price) {
    // Hides the whole part and not just the text, so that nothing else in it stays behind.
    mOldPricePart->SetActive(!price.empty());
    mOldPrice->SetText(price);
}

void DiscountNumberBtn::SetClick(const Callback<>& callback) { mClick->Clicked.SetListener(callback); }
