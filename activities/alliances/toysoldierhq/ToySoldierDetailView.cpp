/*
 * Fills a window with the players who stand on one point of the battlefield, one row each, and
 * unfolds the row whose uid is in mOpenUid. For his own point the view follows the data provider's
 * list and its news, for another point it requests the list; both ways end in ShowOccupants, which
 * builds the rows anew from the provider. A tap changes mOpenUid, requests the troop if the
 * player's model has none yet, and then has the rows rebuilt around the tapped one.
 */
#include "activities/alliances/toysoldierhq/ToySoldierDetailView.h"

#include "heroes/core/HeroCardInfo.h"
#include "ui/ViewParts.h"
#include "ui/lists/StayInPlace.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"
#include "worldmap/toysoldier/ToySoldierTiles.h"

namespace {

class ToySoldierDetailCell : public UIItem {
public:
    Callback<> OnSelect;

    // Must agree with ShowOccupant on what counts as unfolded: an open row whose troop hasn't come
    // is as high as a folded one. With heroes to show and 5 known kinds of soldiers, (5 + 1) / 2
    // gives 3 rows, so the height is 112 + 124 + 3 * 100 = 536.
    static float HeightFor(const ToySoldierInfoModel& occupant, bool isOpen) {
        constexpr float foldedHeight = 112, heroesHeight = 124, soldierRowHeight = 100;
        if (!isOpen || !occupant.MemberModel) return foldedHeight;
        const bool hasHeroes = !TroopParts::SeenCardsOf(occupant.MemberModel->Heroes).empty();
        const size_t soldierRows = (TroopParts::Known(occupant.MemberModel->Soldiers).size() + 1) / 2;  // two in each
        return foldedHeight + (hasHeroes ? heroesHeight : 0) + soldierRowHeight * static_cast<float>(soldierRows);
    }

    void ShowOccupant(const ToySoldierInfoModel& occupant, bool isOpen) {
        const bool showsTroop = isOpen && occupant.MemberModel;
        mPlayerHead->SetPlayerInfo(occupant.Uid, occupant.PicVer);
        mName->SetText(AsTyped(occupant.FullName()));
        mPower->SetText(Lang::GetString(Lang::PowerOf, Format("{0:N0}", occupant.Power)));
        // The arrow follows the troop, not the tap: a row that still waits for its troop looks
        // folded.
        mArrow->SetLocalRotation(Quaternion::Euler(0, 0, showsTroop ? -90 : 0));
        TroopParts::ShowTroop(*this, mHeroes, mSoldiers, showsTroop ? occupant.MemberModel : nullptr);
    }

private:
    void OnBind(Binder& node) override {
        node("m_moveNode", [this] { OnSelect(); });
        node("m_moveNode/PlayerHead", mPlayerHead)("m_moveNode/Texts/m_nameTxt", mName);
        node("m_moveNode/Texts/m_armyNum", mPower)("m_moveNode/m_arrow", mArrow);
        node("HeroHorizontalLayout", mHeroes)("ArmyGridLayout", mSoldiers);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPower;
    Ref<Node> mArrow, mHeroes, mSoldiers;
};

}  // namespace

void ToySoldierDetailView::Open(const Ref<ToySoliderHqBaseTileModel>& point) {
    UIManager::CreateActionBarView<ToySoldierDetailView>()->ShowView(point);
}

void ToySoldierDetailView::OnBind(Binder& node) { node("mNoneLabel", mNobody)("m_listContainer", mOccupants); }

void ToySoldierDetailView::ShowView(const Ref<ToySoliderHqBaseTileModel>& point) {
    mLocationId = point->LocationId;
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, point->GetName());
    if (IsOwnPoint()) {
        ToySoldiers().OccupantsChanged.Subscribe({this, &ToySoldierDetailView::ShowOccupants}).AddTo(Disposables());
        const auto closeOnceGone = [this](bool stands) {
            if (!stands) Close();  // he was beaten, and is shown his city
        };
        ToySoldiers().ToySoldierHqNodeVisible.ObserveChange().Subscribe({this, closeOnceGone}).AddTo(Disposables());
        return ShowOccupants();
    }
    ToySoldiers().RequestOccupants(mLocationId, {this, &ToySoldierDetailView::ShowOccupants});
}

bool ToySoldierDetailView::IsOwnPoint() const { return ToySoldiers().IsSelfOccupidLoaction(mLocationId); }

// Asks IsOwnPoint again each time, so the choice of list follows what he holds now and not what he
// held when the window opened.
void ToySoldierDetailView::ShowOccupants() {
    const ToySoldierDataProvider& field = ToySoldiers();
    const ToySoldierDataProvider::Occupants occupants =
        IsOwnPoint() ? field.GetSelfInfoModelList() : field.GetDetailInfoModelList();
    mNobody->SetActive(occupants.empty());
    RowList rows;
    for (const Ref<ToySoldierInfoModel>& occupant : occupants) {
        const bool isOpen = mOpenUid == occupant->Uid;
        // The copied Ref keeps this player's model for the row and its tap, even if the provider
        // puts new objects into its list. The index is taken before the row is added, so it is the
        // row's own: 0 for the first.
        rows.Add<ToySoldierDetailCell>([=, this, index = rows.Count()](ToySoldierDetailCell& row) {
                row.OnSelect = {this, [=, this] { OnClickOccupant(occupant, index); }};
                row.ShowOccupant(*occupant, isOpen);
            })
            .Height(ToySoldierDetailCell::HeightFor(*occupant, isOpen));
    }
    ShowRows(mOccupants, rows);
}

void ToySoldierDetailView::OnClickOccupant(const Ref<ToySoldierInfoModel>& occupant, int row) {
    const auto showInPlace = [this, row] {
        StayInPlace(*mOccupants, row, {this, &ToySoldierDetailView::ShowOccupants});
    };
    const std::string uid = occupant->Uid;
    // After news of the point its players are new objects, without a troop: all rows are folded.
    const bool isUnfolded = mOpenUid == uid && occupant->MemberModel;
    // A tap folds the row only if its troop is there. If this uid is open but its model has no
    // troop, the uid stays and the troop is requested once more.
    mOpenUid = isUnfolded ? "" : uid;
    if (mOpenUid.empty() || occupant->MemberModel) return showInPlace();
    // The rows change when the reply comes. ShowOccupants reads mOpenUid only then, so if he has
    // tapped another player meanwhile, it is the later choice that counts.
    ToySoldiers().RequestTroop(mLocationId, uid, {this, showInPlace});
}
