/*
 * Draws kinds of troops as icon cells and lays them out in rows of four. A SoldierCell is filled
 * from a config line or from an ArmyModel; the model's path runs through the line's path and then
 * adds what the line can't tell. ShowRowsOf turns prepared rows into TroopLevelNodes, whose
 * TroopCellCommons fill an inner SoldierCell. Taps travel the other way: the inner cell's OnSelect
 * leads to the TroopCellCommon, and from there to the page's callback or to the description tip.
 */
#include "city/troops/views/SoldierCell.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/operations/PanelSources.h"
#include "city/troops/views/PromotionViews.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/effects/ImageExtension.h"

void SoldierCell::BindParts(Binder& node, const std::string& under) {
    node(under + "m_nodeIcon", mIcon, &SoldierCell::OnClick);
    node(under + "m_nodeLevel", mLevelIcon);
    node(under + "m_sprSelect", mSelectedMark);
    node(under + "m_nodeLockIcon", mLock);
    node(under + "mNodeSpecialTrain", mTrainingIcon);
}

void SoldierCell::Binding(const Ref<ArmyModel>& model) {
    SetDataWhenUsedByInfoView(model);
    // Must follow the fill, which ends by unlocking the cell.
    ShowLock(!IgnoreLock && OwnTroops().IsArmyLock(model->Id));
}

void SoldierCell::SetDataWhenUsedByInfoView(const Ref<ArmyModel>& model) {
    SetDataWhenUsedByInfoView(model->ArmsConfig);
    // Set after the line's overload, because that one clears mArmyModel.
    mArmyModel = model;
}

void SoldierCell::SetDataWhenUsedByInfoView(Ptr<const ArmsConfigLine> line) {
    mLine = line;
    // Otherwise a reused cell would hand its former model to OnClickCell.
    mArmyModel = nullptr;
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(line->GetHeadIcon()));
    RomanIconSpec::getRomanSprite(line->Level, mLevelIcon, line->IsChristmasArmy() || line->IsSpec11Army());
    const auto training = Special_Train_SkillConfig::GetDataById(line->Special_Train_Skill);
    mTrainingIcon->SetActive(bool(training));
    if (training) mTrainingIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(training->Icon)));
    ShowLock(/*isLocked=*/false);
}

void SoldierCell::ShowLock(bool isLocked) {
    mLock->SetActive(isLocked);
    for (Ptr<Graphic> part : {Ptr<Graphic>(mIcon), Ptr<Graphic>(mLevelIcon)})
        ImageExtension::SetGrayForUI(part, isLocked);
}

void SoldierCell::OnClick() {
    OnSelect();
    if (mArmyModel) OnClickCell(Ref<ArmyModel>(mArmyModel));  // a copy: the callback may fill this cell anew
    if (DetailFlag && mLine) PopupDetailView(mLine);
}

void SoldierCell::PopupDetailView(Ptr<const ArmsConfigLine> line) {
    std::string text = Lang::GetString(line->Description);
    if (const auto training = Special_Train_SkillConfig::GetDataById(line->Special_Train_Skill))
        text += Format("\n<color=#ffa500ff>{0}</color>", Lang::GetString(training->Desc));
    const Ref<CommonObjectTipView> tip = OpenAlert<CommonObjectTipView>();
    tip->ShowView(Lang::GetString(line->Name), text);
    // The cell in the tip keeps DetailFlag false, so a tap on it opens no second tip.
    tip->AddSubitemToNode<SoldierCell>(tip->IconNode())->SetDataWhenUsedByInfoView(line);
}

void ProductionSoldierCell::OnBind(Binder& node) {
    node("mNodeIcon", mIconPart);
    BindParts(node, "mNodeIcon/");
}

void ProductionSoldierCell::SetCellPosOffsetValue(float distance) {
    constexpr float smallest = 0.7f, growth = 0.35f;
    // At distance 0 the scale is 0.7 + 0.35 = 1.05, at 0.5 it is 0.875, and from 1 on it stays
    // 0.7. The distance must not be negative: -1 would give 1.4.
    const float scale = smallest + growth * std::max(1 - distance, 0.0f);
    mIconPart->SetLocalScale({scale, scale, 1});
}

// ---- with their number ----

void TroopCellCommon::OnBind(Binder& node) {
    node("m_armyFrame", &TroopCellCommon::OnClick)("m_armyFrame/Trap", mTrapGround);
    node("m_iconNode", mSoldier);
    node("m_numLabel", mCount);
    node("m_btnArmyUpgrade", mUpgradeButton, &TroopCellCommon::OnClickPromote);
}

void TroopCellCommon::setData(EnumTroopNodeDisplayType type, const Ref<ArmyModel>& model) {
    mArmyModel = model;
    mTrapGround->SetActive(!model->isArmy);
    mUpgradeButton->SetActive(type == EnumTroopNodeDisplayType::ViewTroops && model->isArmy &&
                              model->Level != ArmyController::ArmyMaxLevel && !model->ArmsConfig->IsChristmasArmy());
    mSoldier->OnSelect = {this, &TroopCellCommon::OnClick};
    // Not Binding: this cell stays in colour even if the kind is locked.
    mSoldier->SetDataWhenUsedByInfoView(model);
    // Read once: a later change of Free shows at the next setData.
    mCount->SetText(Format("{0:N0}", model->Free.Value()));
}

void TroopCellCommon::OnClick() {
    if (!ClickCallBack) return SoldierCell::PopupDetailView(mArmyModel->ArmsConfig);
    ClickCallBack(Ref<ArmyModel>(mArmyModel));  // a copy: the callback may fill this cell anew
}

void TroopCellCommon::OnClickPromote() {
    if (CheckUnlocked(EnumUnlockType::JS)) SoldierPromotionSoldierView::Open(mArmyModel);
}

void TroopLevelNode::ShowRowsOf(UIContainer& owner, Ptr<Node> column, const std::vector<Row>& rows,
                                EnumTroopNodeDisplayType type, const Callback<Ref<ArmyModel>>& onClick) {
    owner.ShowItems<TroopLevelNode>(column, rows, [&](TroopLevelNode& node, const Row& row) {
        for (size_t i = 0; i < node.mCells.size(); ++i) {
            // An empty place is hidden and not filled, as setData needs a model.
            node.mCells[i]->SetActive(bool(row[i]));
            node.mCells[i]->ClickCallBack = onClick;
            if (row[i]) node.mCells[i]->setData(type, row[i]);
        }
    });
}

// Turns lists by kind into rows by position, so each kind keeps its column. Lists of 3, 1, 0 and 2
// troops give three rows, and the second holds kinds 0 and 3. There may be at most four kinds, the
// width of a Row.
std::vector<TroopLevelNode::Row> TroopLevelNode::ByClass(const ClassifiedArmyDatas& troops) {
    std::vector<Row> rows(troops.MaxLength());
    for (size_t kind = 0; kind < troops.size(); ++kind)
        for (size_t i = 0; i < troops[kind].size(); ++i) rows[i][kind] = troops[kind][i];
    return rows;
}

std::vector<TroopLevelNode::Row> TroopLevelNode::InFours(const RefList<ArmyModel>& troops) {
    constexpr size_t width = std::tuple_size_v<Row>;
    // Rounds up: 6 troops need (6 + 3) / 4 = 2 rows, and the last one lands in rows[1][1] with two
    // empty places after it. No troops give no rows.
    std::vector<Row> rows((troops.size() + width - 1) / width);
    for (size_t i = 0; i < troops.size(); ++i) rows[i / width][i % width] = troops[i];
    return rows;
}

void ArmyCardBigItem::OnBind(Binder& node) {
    node("content/background", Background)("content/m_icon", Icon)("content/m_level", Level);
    node("content/m_numLabel", Number);
}

void ArmyCardSmallItem::OnBind(Binder& node) {
    node("background", Background)("m_icon", Icon)("m_sprLock", Lock)("m_level", Level)("m_sprSelect", Select);
}
