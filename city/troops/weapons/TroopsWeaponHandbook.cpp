// The handbook of troops' weapons, and the page that recycles them, which it opens.

#include "city/troops/weapons/TroopsWeaponAlerts.h"
#include "city/troops/weapons/TroopsWeaponView.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"

// ---- the handbook ----

void TroopsWeaponListView::Open() {
    // The page goes on the action bar layer as a full-screen view; the recycling page opened from
    // it uses the default arguments instead.
    UIManager::CreateActionBarView<TroopsWeaponListView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void TroopsWeaponListView::OnCreateProvider() {
    // "Handbook"
    SetActionBar(EProviderType::TITLE_BACK_Decompose_NORMALBG_MUTEX, Lang::GetString("weapon_design_btn_name2"));
}

void TroopsWeaponListView::OnClickDecomposeItem() { UIManager::CreateActionBarView<TroopsWeaponRecycleSelectView>(); }

void TroopsWeaponListView::OnBind(Binder& node) {
    node("TypeTabView", mTypeTab)("PartTabView", mPartTab)("GridTableView", mWeaponGrid)("mLabelNone", mNoWeaponHint);
    // Closes the handbook first, so that the weapon pages take its place and are not stacked on
    // top of it.
    node("Footer/mBtnGo", [this] {
        Close();
        Systems().Player()->ShowTroopsWeaponView();
    });
}

void TroopsWeaponListView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    std::vector<std::string> types;
    for (const auto& look : TroopsWeaponDefines::Types()) types.push_back(Lang::GetString(look.TitleKey));
    mTypeTab->InitTabs(types);
    mPartTab->InitTabs({"A", "B", "C", "D", "E", "F", "G", "H"});
    // A tap on a type only leads to a redraw by way of the part tabs, whose listener, ShowWeapons,
    // is the one that fills the grid.
    mTypeTab->onTabChanged.AddListener({this, &TroopsWeaponListView::OnTypeTabChange});
    mPartTab->onTabChanged.AddListener({this, &TroopsWeaponListView::ShowWeapons});
    TroopsWeapons().Refresh.Subscribe({this, &TroopsWeaponListView::ShowWeapons}).AddTo(Disposables());
}

// std::exchange stores the new index and hands back the old one, so a second tap on the same type
// keeps the chosen part. A negative index is ignored and mTypeIndex stays valid for ShowWeapons.
// The list isn't drawn here but by the part tab's listener, hence the forced selection even where
// the first part is already selected.
void TroopsWeaponListView::OnTypeTabChange(int32_t typeIndex) {
    if (typeIndex >= 0 && std::exchange(mTypeIndex, typeIndex) != typeIndex) mPartTab->Select(0, /*force=*/true);
}

void TroopsWeaponListView::ShowWeapons() {
    // Tabs count from 0 and parts from 1: tab "C" has index 2 and stands for part 3.
    const auto weapons = TroopsWeapons().GetWeaponModelListByTypeAndPart(TroopsWeaponDefines::Types()[mTypeIndex].Type,
                                                                         mPartTab->SelectedIndex() + 1);
    mNoWeaponHint->SetActive(weapons.empty());
    ShowRows<TroopsWeaponCell>(mWeaponGrid, weapons, [](TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) {
        cell.SetData(weapon);
        cell.SetState(TroopsWeaponCell::State::Info);
        cell.SetEquip(weapon->Equip);
    });
}

// ---- recycling ----

void TroopsWeaponRecycleSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("TroopsWeaponRecycle_Name"));
}

void TroopsWeaponRecycleSelectView::OnBind(Binder& node) {
    node("mNodeList", mWeaponRows)("mNoItemDesc", mEmptyHint);
    node("Footer/mBtnRecycle", &TroopsWeaponRecycleSelectView::OnClickBtnRecycle);
}

void TroopsWeaponRecycleSelectView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // Nothing else in this class calls ShowView, so the list depends on this subscription alone.
    TroopsWeapons().Refresh.Subscribe({this, &TroopsWeaponRecycleSelectView::ShowView}).AddTo(Disposables());
}

// Runs on a Refresh and starts over: the list is fetched anew and the selection is dropped, so
// that uuids of weapons that are gone can't stay in mSelected.
void TroopsWeaponRecycleSelectView::ShowView() {
    constexpr size_t maxListed = 1000;
    mWeapons = TroopsWeapons().GetUnEquipedWeaponModelList();
    // The minimum makes this a cut and never a growth, which would append null weapons. Of 1200
    // spares the first 1000 are listed, and only those can be recycled, since OnClickBtnRecycle
    // walks mWeapons.
    mWeapons.resize(std::min(mWeapons.size(), maxListed));
    mSelected.clear();
    mEmptyHint->SetActive(mWeapons.empty());
    ShowRows<TroopsWeaponCell>(mWeaponRows, mWeapons,
                               [this](TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) {
                                   cell.SetData(weapon);
                                   cell.SetState(TroopsWeaponCell::State::Normal);
                                   cell.SetSelect(mSelected.contains(weapon->Uuid));
                                   cell.OnSelect = {this, [this, uuid = weapon->Uuid] {
                                                        // A toggle: erase returns 0 if the uuid wasn't
                                                        // selected, and only then is it inserted. The redraw
                                                        // after it lets SetSelect read the changed set.
                                                        if (!mSelected.erase(uuid)) mSelected.insert(uuid);
                                                        mWeaponRows->RefreshDisplay();
                                                    }};
                               });
}

void TroopsWeaponRecycleSelectView::OnClickBtnRecycle() {
    if (mSelected.empty()) {
        UIManager::CreateConfirmAlert(Lang::GetString(166063));  // "Choose the weapons to recycle."
        return;
    }
    std::vector<std::string> uuids;
    // Adds up by item, so that the dialog names each material once. With one weapon returning 80
    // of an item and another 15 of the same, it holds a single entry of 95.
    OrderedMap<int32_t, int64_t> returned;
    for (const Ref<TroopsWeaponModel>& weapon : mWeapons) {
        if (!mSelected.contains(weapon->Uuid)) continue;
        uuids.push_back(weapon->Uuid);
        // A weapon without a known return is still recycled; it just adds nothing to the sum.
        if (const auto goods = weapon->RecycleReturn()) returned[goods->ItemId] += goods->Count;
    }
    AskToRecycleWeapons(Lang::GetString("TroopsWeaponRecycle_Confirm"), uuids, returned);
}
