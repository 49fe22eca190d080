#pragma once
// The card of resources, points and all that needs no more than a picture before the colour of its quality.

#include "ui/items/ItemPresenter.h"

class UIHotImage;

// As other cards have them; on this one the first two look the same.
enum class EnumSimpleCardStyle { NormalStyle = 0, BorderIconOnlyStyle = 1, NoBorderIconOnlyStyle = 2 };

class SimpleCard : public UIItem, public IPresenterContextView {
public:
    SimpleCard();
    void SetCardIconByImageName(const std::string& imageName);
    void SetCardBGColorByImageName(const std::string& imageName);  // the sprite of a quality; empty: none
    void SetCardBGColorByColor(int32_t color);                     // white ones have none
    void SetCardStyle(EnumSimpleCardStyle style);
    void HideBG() { SetCardStyle(EnumSimpleCardStyle::NoBorderIconOnlyStyle); }

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }
    void SetGray(bool gray) override;
    void TakePresenterStyle(EnumPresenterStyle style) override { ConvertCardStyle<EnumSimpleCardStyle>(*this, style); }

protected:
    void OnBind(Binder& node) override;

private:
    Ref<AdvancedImage> mBackground, mQuality;
    Ref<UIHotImage> mIcon;
    Ref<ItemPresenterInfo> mContext;
};

// Any picture before the sprite of a quality, or before none.
class QualityIconCell : public SimpleCard {
public:
    void SetData(const std::string& iconStr, const std::string& qualityStr = "");
};

// For a row that offers an action in place of an item.
class HandItemCard : public SimpleCard {
public:
    void SetData(const std::string& icon) { SetCardIconByImageName(icon); }

protected:
    void OnInitializeComponent() override;
};
