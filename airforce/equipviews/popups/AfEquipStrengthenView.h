#pragma once
// Raises the level of one of his pieces, by one or by up to ten; at a cap it refines the piece instead.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/alerts/UIAlertBody.h"

class AfEquipStrengthenView : public UIAlertBody {
public:
    AfEquipStrengthenView() { SetAsset("airplanesystem/prefab/airforceequipstrengthenview.assetbundle"); }
    static void Open(const Ref<AirplaneEquipInfo>& piece);

private:
    static constexpr int32_t MaxBatch = 10;  // levels
    struct ToolPrice {
        int32_t ItemId, Count;
    };

    void OnBind(Binder& node) override;
    void SetData(const Ref<AirplaneEquipInfo>& piece);
    void UpdateUI();
    void ShowCosts();
    void ShowCost(IconNumberButton& button, int32_t levels) const;
    void ShowRefining();
    void ShowRefinedPiece(const Air_Force_Equip_Strengthen_BreakthroughConfigLine& refine);
    void ShowToolPrice(ToolPrice price);

    int32_t Level() const { return mPiece->StrengthenLevel.Value(); }
    // May pass a level that asks for refining: the server stops there, and takes less steel.
    int32_t BatchLevels() const { return std::min(MaxBatch, mPiece->GetMaxStrengthenLevel() - Level()); }
    int32_t SteelFor(int32_t levels) const;              // from the current level, reduced by his effects
    std::optional<ToolPrice> CommonRefineTools() const;  // refine it without spare copies; none if that isn't possible
    void Strengthen(bool isBatch) const;
    void OnBtnNewToolClick();

    Ref<AirplaneEquipInfo> mPiece;
    Ref<AirplaneEquipCell> mCard, mRefinedCard;  // as the piece is, and as refining would make it
    Ref<StyledText> mName, mLevel, mLevelGain, mMaxLevelTitle, mMaxLevelGain;
    Ref<IconNumberButton> mStrengthenButton, mStrengthenManyButton, mNewToolButton, mRefineButton;
    Ref<Node> mRefinedPart, mMaxLevelPart;
    Ref<TableView> mAttributes;
    SerialDisposable mToolCountSubscription;
    bool mHasJustRisen = false;
};
