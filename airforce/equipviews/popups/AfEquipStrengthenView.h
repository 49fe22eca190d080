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
    struct Tools {
        int32_t Id, Count;
    };

    void OnBind(Binder& node) override;
    void SetData(const Ref<AirplaneEquipInfo>& piece);
    void UpdateUI();
    void UpdateBottomBtns();
    void SetRefineView();

    int32_t Level() const { return mEquipInfo->StrengthenLevel.Value(); }
    // May pass a level that asks for refining: the server stops there, and takes less steel.
    int32_t BatchLevels() const { return std::min(10, mEquipInfo->GetMaxStrengthenLevel() - Level()); }
    int32_t CalNeedToolNum(int32_t levels) const;  // from the current level, reduced by his effects
    std::optional<Tools> CommonRefineTools() const;
    bool CheckStrengthenAble(int32_t needItemCount) const;
    void Strengthen(bool isBatch) const;
    void OnBtnNewToolClick();

    Ref<AirplaneEquipInfo> mEquipInfo;
    Ref<AirplaneEquipCell> mEquipCell, mRefinedCell;
    Ref<StyledText> mLblWeaponName, mLblStrengthenLevel, mLblAddLevel, mLblRefineLevel, mLblRefineAddLevel;
    Ref<IconNumberButton> mBtnConfirm, mBtnConfirmTen, mBtnNewTool, mBtnRefine;
    Ref<Node> mNodeRefine, mRefineLevelNode;
    Ref<TableView> mAttributes;
    SerialDisposable mToolsHeld;
    bool mHasJustRisen = false;
};
