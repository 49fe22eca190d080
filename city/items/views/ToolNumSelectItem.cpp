/*
 * Lets the player choose a count on a slider and confirm it, either to use or sell an item or to
 * pay a price per piece. Each of the two Init methods stores its data and then calls InitSlider,
 * which sets the range and registers the method that redraws the texts for a count. That method
 * also runs once at the start, so whatever it reads must be stored before InitSlider is called.
 * Confirming passes the slider's value to OnClicked and closes the dialog.
 */
#include "city/items/views/ToolNumSelectItem.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemSpec.h"
#include "city/items/views/ItemViewParts.h"
#include "city/resources/ResourceModel.h"
#include "config/types/GuideTarget.h"
#include "ui/cells/SlideBars.h"

namespace {

// What he gets for anything that he sells: the table's first row stands for all. Live tables may have rows, ours has
// none.
std::string SellGainName() {
    Ptr<const Sell_ItemConfigLine> first = Sell_ItemConfig::LineAt(0);
    // Either lookup can give null, for an empty table or an unknown Target_Id; both end in the
    // fallback name below.
    Ptr<const GoodsConfigLine> gain = first ? GoodsConfig::GetDataById(first->Target_Id) : nullptr;
    return gain ? Lang::GetString(gain->Name) : Lang::GetString(164875);  // "Tokens"
}

// How much he has of what a pack contains; none if the client doesn't count it.
std::optional<int64_t> StockOf(const GoodsConfigLine& pack) {
    if (EnumResItemType{pack.Type2} == EnumResItemType::ResItem_Power)
        return IconInfo::GetIconValueByType(IconType::Can);  // his stamina
    const EnumWorldResourceType resource = ItemType2Spec::BasicResourceIn(pack);
    // Empty rather than 0, so that ShowWhatItBrings can tell an uncounted resource from one he has
    // none of, and hide the line.
    if (resource == EnumWorldResourceType::NotResource) return {};
    return Resources().GetCurResourceByType(resource);
}

}  // namespace

Ref<ToolNumSelectItem> UIManager::CreateToolNumSelectItem(const std::string& content, const std::string& btnName,
                                                          Callback<int32_t> callBack, int32_t price,
                                                          int32_t defaultCount, int32_t maxCount, IconType iconType) {
    // Opens the dialog in its price form and returns it, so the caller can still adjust it, for
    // instance with SetAutoTipSwitch.
    Ref<ToolNumSelectItem> body = OpenAlert<ToolNumSelectItem>();
    body->InitToolNumSelectNum(content, btnName, std::move(callBack), price, defaultCount, maxCount, iconType);
    return body;
}

void ToolNumSelectItem::OnBind(Binder& node) {
    node("m_infoNode/m_infoLabel", mContentText);
    node("m_infoNode/m_infoLabel2", mSecondText);
    node("m_infoNode/m_slider", mSlider);
    node("m_infoNode/m_useBtn", mUseButton, &ToolNumSelectItem::OnConfirm);
    node("m_infoNode/TwoBtns", mPricePart);
    // Only closes: OnClicked isn't called, so the caller of the price form hears nothing when he
    // backs out.
    node("m_infoNode/TwoBtns/mBtnLeft", &ToolNumSelectItem::CloseAlert);
    node("m_infoNode/TwoBtns/IconNumBtn", mPriceButton, &ToolNumSelectItem::OnConfirm);
}

void ToolNumSelectItem::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mUseButton->GetNode(), {Idientify_Index_Enum::Toolnumselectitem_30150600});
}

void ToolNumSelectItem::InitSlider(int64_t maxCount, int32_t defaultCount,
                                   void (ToolNumSelectItem::*onChange)(int32_t)) {
    // Clamped while still 64 bits wide, because a larger count wouldn't survive the cast. The
    // lower end is 1 unless there is nothing to choose: a maximum of 5 gives 1 to 5, a maximum of
    // 0 gives 0 to 0.
    const auto max = static_cast<int32_t>(std::clamp<int64_t>(maxCount, 0, INT32_MAX));
    mSlider->SetSliderRange(std::min(1, max), max);
    mSlider->SetValue(defaultCount);
    // From here on onChange redraws the texts at each move. The direct call after it fills them
    // for the starting value, read back from the slider and not taken from defaultCount.
    mSlider->SetValueChangeListener({this, onChange});
    (this->*onChange)(mSlider->Value());
}

void ToolNumSelectItem::SetContentText(const std::string& content) {
    // Kept as well as shown, because ShowPrice uses it as the format for the running total.
    mContent = content;
    mContentText->SetText(content);
}
void ToolNumSelectItem::SetContentSecondText(const std::string& content) { mSecondText->SetText(content); }
void ToolNumSelectItem::SetUseBtnText(const std::string& text) { mUseButton->SetButtonText(text); }

void ToolNumSelectItem::OnConfirm() {
    const Ref<ToolNumSelectItem> held = this;  // the callback may close it
    OnClicked(mSlider->Value());
    CloseAlert();
}

// ---- of an item ----

void ToolNumSelectItem::InitToolNumSelectItem(const Ref<ItemInfo>& itemInfo, int32_t defaultCount, int32_t maxCount,
                                              bool isSell) {
    // mItem and mIsSell must be set before InitSlider, which calls ShowItemCount at once. When
    // selling, that method writes the main text, since it contains the count; when using, the text
    // is fixed and set here.
    mItem = itemInfo;
    mIsSell = isSell;
    if (!isSell) mContentText->SetText(Lang::GetString(Lang::UseIt, itemInfo->Name()));
    SetUseBtnText(isSell ? Lang::GetString("shelves_sell") : Lang::GetString("airforce_skill_do_use"));
    const int64_t owned = itemInfo->Count.Value();
    // -1 means no limit but the stock. With 8 owned, -1 gives 8 and a maxCount of 5 gives 5; with
    // 3 owned, 5 gives 3.
    InitSlider(maxCount == -1 ? owned : std::min<int64_t>(owned, maxCount), defaultCount,
               &ToolNumSelectItem::ShowItemCount);
}

void ToolNumSelectItem::ShowItemCount(int32_t count) {
    ShowWhatItBrings(count);
    if (mIsSell)  // he gets one for each
        mContentText->SetText(Lang::GetString("sell_confrim_desc", mItem->Name(), count, SellGainName(), count));
}

void ToolNumSelectItem::ShowWhatItBrings(int32_t count) {
    constexpr int32_t packWithoutSum = 200361;  // in live tables; what it brings isn't in its row
    const GoodsConfigLine& row = *mItem->Config;
    Ptr<Node> line = mSecondText->GetNode();
    if (!mShowsSecondText) return line->SetActive(false);
    if (row.IsSpeedUpCard()) {
        // Multiplied in 64 bits and then capped at INT32_MAX: five cards of 300 seconds each show
        // 1500 seconds.
        const int64_t seconds = std::min<int64_t>(int64_t{mItem->GetTimeDisplayWithSpeedUp()} * count, INT32_MAX);
        SetContentSecondText(Lang::GetString("speedCoin_descTime", TimeSpec::SecondsToTimeString(seconds)));
        line->SetActive(true);
    } else if (row.Type() == EnumItemType::Res && row.Id != packWithoutSum) {
        const std::optional<int64_t> stock = StockOf(row);
        // The total he would have afterwards, not just the gain: 3 packs of 1000 with 500 in stock
        // show 3500. If the stock is unknown it counts as 0 here, but the line is then hidden
        // below.
        const double sum = static_cast<double>(row.Para2Num()) * count + stock.value_or(0);
        SetContentSecondText(Lang::GetString("used_totally_had", ResourcePresentSpec::GetFormattedResourceString(sum)));
        line->SetActive(stock.has_value());
    }
}

// ---- of something that has a price ----

void ToolNumSelectItem::InitToolNumSelectNum(const std::string& content, const std::string& btnName,
                                             Callback<int32_t> callBack, int32_t price, int32_t defaultCount,
                                             int32_t maxCount, IconType iconType) {
    mPricePart->SetActive(true);
    mUseButton->SetActive(false);
    SetContentText(content);
    mPriceButton->SetButtonLabelString(btnName);
    mPriceButton->SetSpriteName(IconSpriteName(iconType));
    // Price and icon type have to be in place before InitSlider, because ShowPrice reads both on
    // its first run.
    mPrice = price;
    mIconType = iconType;
    OnClicked = std::move(callBack);
    // As many as he can pay for, rounded down: 100 at a price of 30 gives 3. A price of 0 can't be
    // divided by, so the count is then 1. This is used only when maxCount is -1; any other
    // maxCount is taken as given, even beyond what he can pay.
    const int64_t affordable = price > 0 ? IconInfo::GetIconValueByType(iconType) / price : 1;
    InitSlider(maxCount == -1 ? affordable : maxCount, defaultCount, &ToolNumSelectItem::ShowPrice);
}

void ToolNumSelectItem::SetAutoTipSwitch(bool isOn, float multi) {
    mTellsTotal = isOn;
    mTipFactor = multi;
    // Redraws at once, so the text doesn't wait for the next move of the slider. Call this after
    // InitToolNumSelectNum, which sets the price and the content used here.
    if (isOn) ShowPrice(mSlider->Value());
}

void ToolNumSelectItem::ShowPrice(int32_t count) {
    // Widened before multiplying, so a large count times a large price doesn't overflow 32 bits.
    const int64_t total = int64_t{count} * mPrice;
    mPriceButton->SetNumberText(std::to_string(total));
    // Checked again for each count, since the slider may reach totals above what he has; having
    // exactly the total doesn't count as too little.
    mPriceButton->SetNumberTextColorOverride(WarnIf(IconInfo::GetIconValueByType(mIconType) < total));
    // The content is a format that takes the factor times the count: a factor of 0.5 at a count of
    // 4 puts in 2.
    if (mTellsTotal) mContentText->SetText(Format(mContent, mTipFactor * count));
}
