/*
 * Shows one kind of troops from its row in the troop table; an id without a row hides the soldier
 * and empties the name.
 */
#include "city/troops/views/ArmyCommonDetailCell.h"

#include "city/troops/views/SoldierCell.h"
#include "ui/ViewParts.h"

ArmyCommonDetailCell::ArmyCommonDetailCell() { SetAsset("customcontrols"); }
ArmyCommonDetailCell::~ArmyCommonDetailCell() = default;

void ArmyCommonDetailCell::OnBind(Binder& node) {
    node("SoldierCell", mSoldier);
    node("Texts/m_nameTxt", mNameTxt);
    node("Texts/m_numTxt", mNumTxt);
}

void ArmyCommonDetailCell::SetArmyCell(int32_t armyID, int32_t armyNumber) {
    Ptr<const ArmsConfigLine> line = ArmsConfig::GetDataById(armyID);
    mSoldier->SetActive(line.WasSet());
    if (line) mSoldier->SetDataWhenUsedByInfoView(line);
    mNameTxt->SetText(line ? Lang::GetString(line->Name) : "");
    // The number doesn't depend on the row: 5 is shown even for an unknown id.
    mNumTxt->SetText(armyNumber == 0 ? "" : std::to_string(armyNumber));
}
