#pragma once
// Strengthens the troops of a barracks in three ways. When all three are at their highest level, he can reform the
// troops.

#include "ui/bars/UIActionBarBaseView.h"

class SoldierStrengthModel;
struct TroopClass;
enum class EnumBuildingType : int32_t;

class SoldierStrengthView : public UIActionBarBaseView {
public:
    void ShowView(EnumBuildingType barracks);
    void OnResume() override;
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void RefreshView();  // selects the first step
    void ShowTabs();
    void ChooseClass(const TroopClass& kind);
    void ShowDiscount();
    void ShowPortrait();
    void Select(Ref<SoldierStrengthModel> model);
    std::string LevelTitle() const;
    void ShowEffects();
    void ShowPrice();
    void ShowReformPrice();
    void ShowCrystalPrice();
    bool HasReformed() const;
    bool IsReformNext() const;

    void OnStrengthen();
    bool CheckReform() const;
    void StrengthSucceed(const Ref<SoldierStrengthModel>& model, bool wasReform);

    Ref<Node> mTop, mBottom, mBusy, mTabs, mSteps;
    Ref<UIHotImage> mPortrait;
    Ref<StyledText> mCrystal, mLevelTitle, mDiscountText;
    Ref<TableView> mEffects;
    Ref<IconNumberButton> mStrengthenButton;

    const TroopClass* mClass = nullptr;  // null until the levels are known
    RefList<SoldierStrengthModel> mNormalModels;
    Ref<SoldierStrengthModel> mReformModel, mSelectedModel;
};
