#pragma once
// The card of an item: its picture, its value, and its marks.

#include "ui/items/ItemPresenter.h"

class ItemInfo;

enum class EnumItemCardStyle {
    NormalStyle = 0,  // the only style that marks new items
    BorderIconOnlyStyle = 1,
    NoBorderIconOnlyStyle = 2,
    BorderIconWithBgStyle = 3,  // despite its name without the background: only the quality's
};

class ItemCard : public UIItem, public IPresenterContextView {
public:
    void SetCardStyle(EnumItemCardStyle style);
    void SetGot(bool isGot);
    void SetFavouriteIconActive(bool active) { mFavouriteMark->SetActive(active); }

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }
    void SetGray(bool gray) override;
    void TakePresenterStyle(EnumPresenterStyle style) override;
    void PlayAni() override;

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void ShowStyle();
    void SetIcon();
    void SetDesc();
    void SetMarks();

    Ref<Node> mBackground, mFavouriteMark, mNewMark, mDescriptionPart, mGotMark, mExchangeMark, mNoGiftLock;
    Ref<AdvancedImage> mQualityBackground, mSecondIcon, mDescriptionBackground;
    Ref<UIHotImage> mItemIcon;
    Ref<StyledText> mDescription;
    Ref<ItemPresenterInfo> mContext;
    Ref<ItemInfo> mItem;  // mContext as an item; null if it isn't one
    EnumItemCardStyle mCardStyle = EnumItemCardStyle::NormalStyle;
};
