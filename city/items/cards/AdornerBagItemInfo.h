#pragma once
// The panel that opens under an item of the bag: its description and the buttons to use it.

#include "ui/items/ItemPresenterAdorner.h"

class ItemInfo;

class AdornerBagItemInfo : public UIItem, public IAdornerContextView {
public:
    void SetContext(const Ref<ItemPresenterInfo>& target) override;
    void ShowHandOnUseBtn() override;
    static float HeightFor(const ItemInfo& item);  // lower if there are no buttons

private:
    void OnBind(Binder& node) override;
    void ShowButtons();
    void ShowVanishTime();
    void OnUse();
    bool AskAboutDecoration(const Callback<>& use);  // asks if he has the decoration already

    Ref<StyledText> mName, mDescription, mRatesLink;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mFavourite;
    Ref<UIHotImage> mFavouriteStar;
    Ref<StyledButton> mUseButton, mCompoundButton, mSellButton;
    Ref<ItemInfo> mItem;
    Ref<UIItem> mHand;
};
