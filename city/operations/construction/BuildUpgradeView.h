#pragma once
// The next level of a building, or the first of a new one: what it brings, what it needs, and how he can pay.

#include "city/buildings/control/BuildController.h"
#include "city/operations/BuildFocusView.h"

class BuildUpgradeConditionGroupChecker;
struct BuildUpgradeEffect;

class BuildUpgradeView : public BuildFocusView {
public:
    void RefreshUpgradeUIByLogic(Ptr<BuildingLogic> logic);
    void RefreshBuildingUIByLogic(Ptr<BuildingLogic> logic, EnumBuildingType newType);  // to be built there

    void OnResume() override;
    void OnUnloaded() override;

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    // ---- what it shows ----
    bool IsNewBuilding() const { return mNewType != EnumBuildingType::_None; }
    void Refill();
    void Fill(Ptr<BuildingLogic> logic, EnumBuildingType newType);
    void ShowUnlocks();
    std::vector<BuildUpgradeEffect> NextEffects() const;
    void ShowEffects();
    void ShowConditions();
    void DropChecker();
    void UpdatePrices(int32_t paidTime);
    void ShowButtons();
    void ShowButtonThatFinishes(bool isFree);
    void ShowExpansion();
    void ShowLabels();
    void ShowSending(bool isSending);

    // ---- what he does (BuildUpgradeActions.cpp). Whatever stops him says why ----
    void OnUpgrade();
    void FinishAtOnce(bool isFree);
    void FinishWithItem();
    void OnOperation(BuildPosOperation op, Ptr<BuildingLogic> target, EnumBuildingType type);
    bool CheckPackItems();
    static bool CheckQueues();
    void AfterShieldWarning(Callback<> action);
    void OfferMissing();
    void Upgrade(BuildCommandType type, int32_t gold);
    Callback<> UseItems() const;  // returns the call that takes the items; nothing is taken before

    Ref<StyledText> mNextLevel, mInsight, mExpansionLevel, mExpansionText, mFormerTime;
    Ref<Node> mUnlocks, mEffects, mEffectRows, mExpansionMark, mExpansionPart, mTimeComparison, mButtons, mBusy;
    Ref<Slider> mExpansionBar;
    Ref<TableView> mConditions;
    Ref<IconNumberButton> mUpgradeButton, mInstantButton, mFreeButton, mItemButton;

    Ref<BuildingLogic> mLogic;
    Ref<IBuildDisplayModel> mModel;
    EnumBuildingType mNewType{};  // the building to be built; none for an upgrade
    Ref<BuildUpgradeConditionGroupChecker> mChecker;
    SerialDisposable mConditionWatch;
    int32_t mGoldForMissing = 0;  // price of everything that is missing
    int32_t mInstantPrice = 0;
    bool mIsSending = false;
};
