#pragma once
// Cells for a kind of troops, with its picture, level and special training.

#include "city/troops/ArmyModel.h"
#include "ui/core/UIObject.h"

class Image;

class SoldierCell : public UIItem {
public:
    bool IgnoreLock = false;
    bool DetailFlag = false;  // true: a tap describes the troops
    Callback<> OnSelect;
    Callback<Ref<ArmyModel>> OnClickCell;

    void Binding(const Ref<ArmyModel>& model);                       // grey while it is locked
    void SetDataWhenUsedByInfoView(Ptr<const ArmsConfigLine> line);  // never locked
    void SetDataWhenUsedByInfoView(const Ref<ArmyModel>& model);
    void PresentAsSelected() { mSelectedMark->SetActive(true); }
    void PresentAsUnselected() { mSelectedMark->SetActive(false); }
    static void PopupDetailView(Ptr<const ArmsConfigLine> line);

protected:
    void OnBind(Binder& node) override { BindParts(node, ""); }
    void BindParts(Binder& node, const std::string& under);

private:
    void ShowLock(bool isLocked);
    void OnClick();

    Ref<Image> mIcon, mLevelIcon, mTrainingIcon;
    Ref<Node> mSelectedMark, mLock;
    Ptr<const ArmsConfigLine> mLine;
    Ref<ArmyModel> mArmyModel;
};

// For a carousel: the cell grows toward the middle.
class ProductionSoldierCell : public SoldierCell {
public:
    void SetCellPosOffsetValue(float distance);  // the distance from the middle, in cells

private:
    void OnBind(Binder& node) override;

    Ref<Node> mIconPart;
};

// The page that shows the troops. Only on ViewTroops they have a button for their promotion; the others look the same.
enum class EnumTroopNodeDisplayType { ViewTroops = 0, Promote, SpecialTrain, RefugeTroops };

// Also shows how many are at home.
class TroopCellCommon : public UIItem {
public:
    Callback<Ref<ArmyModel>> ClickCallBack;  // if it isn't set, a tap describes the troops
    void setData(EnumTroopNodeDisplayType type, const Ref<ArmyModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnClick();
    void OnClickPromote();

    Ref<SoldierCell> mSoldier;
    Ref<Node> mTrapGround;
    Ref<StyledText> mCount;
    Ref<Node> mUpgradeButton;
    Ref<ArmyModel> mArmyModel;
};

// A row of up to four kinds of troops.
class TroopLevelNode : public UIItem {
public:
    using Row = std::array<Ref<ArmyModel>, 4>;  // null: an empty place

    // Shows the rows in a column of `owner`.
    static void ShowRowsOf(UIContainer& owner, Ptr<Node> column, const std::vector<Row>& rows,
                           EnumTroopNodeDisplayType type, const Callback<Ref<ArmyModel>>& onClick = nullptr);
    static std::vector<Row> ByClass(const ClassifiedArmyDatas& troops);
    static std::vector<Row> InFours(const RefList<ArmyModel>& troops);

private:
    void OnBind(Binder& node) override { node("positionAnchor{0}/cell", mCells, 4); }

    RefList<TroopCellCommon> mCells;
};

// Simple cards, which their owners fill.
class ArmyCardBigItem : public UIItem {
public:
    Ref<Image> Background, Icon, Level;
    Ref<StyledText> Number;

private:
    void OnBind(Binder& node) override;
};

class ArmyCardSmallItem : public UIItem {
public:
    Ref<Image> Background, Icon, Lock, Level, Select;

private:
    void OnBind(Binder& node) override;
};
