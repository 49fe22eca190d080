#pragma once
// The screens for troops' weapons: those in use, all that he owns, and recycling.

#include <set>

#include "config/ConfigEnums.h"
#include "ui/bars/UIActionBarBaseView.h"

class CenterOnChildTableView;
class StyledTabView;
class TroopsWeaponModel;
struct TroopsWeaponGoods;

// The selected part, which is the same on all pages, and its next upgrade.
class TroopsWeaponViewHandler : public Counted {
public:
    EnumTroopsWeaponType CurType = EnumTroopsWeaponType::Tank;
    int32_t SelectPart = 0;  // 0: none

    Ptr<TroopsWeaponModel> Selected() const;
    bool BreakColor() const;         // true: it has the highest level of its colour
    bool CanBreakColor() const;      // there is a higher colour
    TroopsWeaponGoods Cost() const;  // without an item while the prices are unknown
};

// A page for each kind of troops.
class TroopsWeaponView : public UIActionBarBaseView {
public:
    static void Open(EnumTroopsWeaponType type = EnumTroopsWeaponType::Tank);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void SetType(EnumTroopsWeaponType type);
    void ShowPage(int index);
    void UpdateArrows();
    void EnableArrows(bool isEnabled);

    const Ref<TroopsWeaponViewHandler> mHandler = Make<TroopsWeaponViewHandler>();
    Ref<CenterOnChildTableView> mPages;
    Ref<UIButton> mLeftButton, mRightButton;
    Ref<Node> mLeftArrow, mRightArrow;
    SerialDisposable mArrowPause;
};

// All his weapons, by kind of troops and part.
class TroopsWeaponListView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCreateProvider() override;
    void OnClickDecomposeItem() override;
    void OnTypeTabChange(int32_t typeIndex);
    void ShowWeapons();

    Ref<StyledTabView> mTypeTab, mPartTab;
    Ref<TableView> mWeaponGrid;
    Ref<Node> mNoWeaponHint;
    int32_t mTypeIndex = 0;  // its index in Types()
};

class TroopsWeaponRecycleSelectView : public UIActionBarBaseView {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCreateProvider() override;
    void ShowView();
    void OnClickBtnRecycle();

    Ref<TableView> mWeaponRows;
    Ref<Node> mEmptyHint;
    RefList<TroopsWeaponModel> mWeapons;
    std::set<std::string> mSelected;  // uuids
};
