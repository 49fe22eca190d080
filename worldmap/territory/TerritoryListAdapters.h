#pragma once
// An alliance's lists in which one row at a time is unfolded: its buildings, its bosses, and the troops in a building. A row
// that is pressed again folds up.

#include "ui/lists/TableViewAdapter.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

// A row says how large it is with GetCellSize().
template <class VIEW, class DATA, class CELL>
class UnfoldingTableViewAdapter : public SingleSelectableTableViewAdapte<VIEW, DATA, CELL> {
public:
    using Base = SingleSelectableTableViewAdapte<VIEW, DATA, CELL>;
    using Base::Base;

    void OnMade() override {
        this->UseDynamicSize = this->CanCancelSelect = true;
        Base::OnMade();
    }
    Vector2 GetViewSizeForIndex(int index) override {
        const Ptr<CELL> unfolded =
            index == this->SelectedDataIndex() ? this->GetDisplayedCellByIndex(index) : Ptr<CELL>();
        return unfolded ? unfolded->GetCellSize() : Base::GetViewSizeForIndex(index);
    }
};

// Unfolded, a member's row has his soldiers, two in a line, and his heroes; maybe the button that sends him home.
inline Vector2 AllianceWeaponAreaRowSize(const AreaMarchTeamMemberModel& row, bool isSelected) {
    constexpr float width = 608, folded = 110, line = 140, heroes = 126, button = 90;
    if (!isSelected || !row.MassMarchTeamMemberModel) return {width, folded};
    const size_t lines = (row.MassMarchTeamMemberModel->Soldiers.size() + 1) / 2;
    return {width, folded + line * static_cast<float>(lines) + heroes + (row.CanDismiss ? button : 0)};
}

template <class VIEW, class CELL>
class AllianceWeaponAreaTableViewAdapter : public UnfoldingTableViewAdapter<VIEW, Ref<AreaMarchTeamMemberModel>, CELL> {
public:
    using UnfoldingTableViewAdapter<VIEW, Ref<AreaMarchTeamMemberModel>, CELL>::UnfoldingTableViewAdapter;

    Vector2 GetViewSizeForIndex(int index) override {
        const Ref<AreaMarchTeamMemberModel> row = this->GetDataByIndex(index);
        return row ? AllianceWeaponAreaRowSize(*row, index == this->SelectedDataIndex()) : Vector2();
    }
};
