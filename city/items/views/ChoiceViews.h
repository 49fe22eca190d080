#pragma once
// Alerts in which he chooses how to use an item. ItemSystem opens them and gets the answer.

#include "ui/alerts/UIAlertBody.h"

class ItemInfo;
class ItemPresenter;
class ItemPresenterInfo;
class SlideBarWithButton;
struct ChooseItemInfo;

// Chooses one of a box's rewards, and how many boxes to open.
class FreeToChooseView : public UIAlertBody {
public:
    Callback<int32_t, int32_t> OnConfirmClicked;  // the count, the index of the choice
    // `defaultCount` is also the least that he can choose.
    void SetData(const RefList<ChooseItemInfo>& listData, int32_t defaultCount, int32_t maxCount);

private:
    void OnBind(Binder& node) override;
    void Select(int index);
    void OnConfirm();

    Ref<TableView> mChoices;
    Ref<SlideBarWithButton> mSlider;
    Ref<StyledButton> mConfirmButton;
    int mSelectedIndex = 0;
};

// Searches for a city that has much of a resource and isn't too strong.
class FindPlayerView : public UIAlertBody {
public:
    static constexpr int32_t POWER_MAX_VALUE = 9999999, MaxLevel = 30;

    // Gets the resource, the highest power and level, and whether players in alliances are included. The alert stays
    // open.
    Callback<int32_t, int32_t, int32_t, bool> OnConfirmClicked;
    void SetData(const Ref<ItemInfo>& item, int32_t canUseCount, int32_t allCount);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResource(int index);
    void OnSearch();

    RefList<Node> mResourceOptions;
    Ref<InputField> mPowerField, mLevelField;
    Ref<StyledToggleButton> mAllianceSwitch;
    Ref<StyledText> mSearchesLeft;
    Ref<ItemInfo> mItem;
    int32_t mResourceIndex = 0, mHighestPower = 1, mHighestLevel = 1, mCanUseCount = 0;
};

// Asks how many times to combine pieces.
class HeroMaterialInfoDlg : public UIAlertBody {
public:
    HeroMaterialInfoDlg() { SetAsset("itemview/prefab/heromaterialinfodlg.assetbundle"); }
    Callback<int32_t> OnConfirmClicked;
    void SetData(const Ref<ItemInfo>& info);

protected:
    // `composeNum` pieces of the material become `targetNum` of the product.
    void ShowRecipe(const Ref<ItemPresenterInfo>& material, int32_t composeNum, const Ref<ItemPresenterInfo>& product,
                    int32_t targetNum);
    virtual void OnSliderValueChanged(int32_t value);
    virtual void OnClickConfirmBtn();
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mCard, mRecipeMaterial, mRecipeProduct;
    Ref<StyledText> mMaterialName, mMaterialDescription, mRecipeText, mMaxText, mMaterialHeld, mMaterialSpent,
        mProductHeld, mProductMade;
    Ref<SlideBarWithButton> mSlider;
    Ref<StyledButton> mComposeButton;

private:
    int64_t mMaterialsPerStep = 0, mProductsPerStep = 0;
};
