#pragma once
// Asks for a count: of an item to use or sell (ItemSystem::ShowToolNumSelectItem), or of something with a price
// (UIManager::CreateToolNumSelectItem).

#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/IconType.h"

class ItemInfo;
class SlideBarWithButton;

class ToolNumSelectItem : public UIAlertBody {
public:
    Callback<int32_t> OnClicked;  // gets the count, before it closes

    // maxCount -1: all that he has, or can pay.
    void InitToolNumSelectItem(const Ref<ItemInfo>& itemInfo, int32_t defaultCount, int32_t maxCount, bool isSell);
    void InitToolNumSelectNum(const std::string& content, const std::string& btnName, Callback<int32_t> callBack,
                              int32_t price, int32_t defaultCount, int32_t maxCount, IconType iconType);

    void SetContentText(const std::string& content);
    void SetContentSecondText(const std::string& content);
    // Whether the second text tells what the count of an item brings. To be set before InitToolNumSelectItem.
    void SetContentSecondTextDisplay(bool display) { mShowsSecondText = display; }
    void SetUseBtnText(const std::string& text);
    void SetAutoTipSwitch(bool isOn, float multi);  // the content is a format for the count times `multi`

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void InitSlider(int64_t maxCount, int32_t defaultCount, void (ToolNumSelectItem::*onChange)(int32_t));
    void ShowItemCount(int32_t count);
    void ShowWhatItBrings(int32_t count);
    void ShowPrice(int32_t count);
    void OnConfirm();

    Ref<StyledText> mContentText, mSecondText;
    Ref<StyledButton> mUseButton;
    Ref<Node> mPricePart;
    Ref<IconNumberButton> mPriceButton;
    Ref<SlideBarWithButton> mSlider;

    Ref<ItemInfo> mItem;
    bool mIsSell = false, mShowsSecondText = true, mTellsTotal = false;
    int32_t mPrice = 0;
    IconType mIconType = IconType::None;
    std::string mContent;
    float mTipFactor = 1;
};
