/*
 * Fills the window of ways to get something and sends the player off to the one he picks. Open
 * creates the window and passes the info to SetData, which keeps it for the packs button and turns
 * its ids into rows of the table. Each cell works out from the player's buildings whether its way
 * is open. Both a row and the packs button first return to the main screen, then leave the rest to
 * the item system's controller.
 */
#include "player/views/ApproachOfAchievingView.h"

#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "config/general/BuildingTables.h"
#include "engine/text/Parse.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

using Place = Ptr<const Approach_Of_Achieving_GotoConfigLine>;

class ApproachOfAchievingCell : public UIItem {
public:
    void ShowPlace(Place place, int32_t type2) {
        mPlace = place;
        mKind = type2;
        mIcon->SetHotImageId(std::string(place->Icon));
        mName->SetText(Lang::GetString(place->Name));
        // mPlace must be set by now, because MissingBuilding reads it. The button's state is
        // worked out only here, when the row is shown.
        mGoButton->SetInteractable(!MissingBuilding());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon)("mLblDesc", mName);
        node("mBtnGoto", mGoButton, &ApproachOfAchievingCell::OnClickGoTo);
    }

    // The first building that he still has to raise for this way: its type, and the level that it takes.
    std::optional<std::pair<int32_t, int32_t>> MissingBuilding() const {
        // The highest building of the type counts. If a pair asks for level 5, a highest level of
        // 4 returns that pair, and 5 goes on to the next. With no pairs the way is open.
        for (const auto& need : ParsePairs(mPlace->Building))
            if (City().GetMaxLvOfBuildByType(EnumBuildingType(need.first)) < need.second) return need;
        return {};
    }

    void OnClickGoTo() {
        if (const auto need = MissingBuilding()) {  // the button is disabled then, unless that has changed since
            // The pair's type serves as the id in the table. A type without a line there still
            // gets its toast, with an empty name.
            const auto building = BuildingConfig::GetDataById(need->first);
            // "You need {0} at level {1}."
            return ToastOf(104986, building ? Lang::GetString(building->Name) : "", need->second);
        }
        // The return comes first; after the jump it would take the player away from where he was
        // led.
        UIManager::BackToUIMain();
        Systems().Item()->GetApproachOfAchievingController().GotoJump(mPlace, mKind);
    }

    Place mPlace;
    int32_t mKind = -1;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
    Ref<StyledButton> mGoButton;
};

}  // namespace

void ApproachOfAchievingView::Open(const ApproachOfAchievingInfo& info, int32_t type2, const std::string& itemId) {
    // SetData uses the bound nodes at once, so OnBind has to be done when OpenAlert returns.
    OpenAlert<ApproachOfAchievingView>()->SetData(info, type2, itemId);
}

void ApproachOfAchievingView::OnBind(Binder& node) {
    node("CCLayer/mTableView", mPlaces);
    node("CCLayer/mBtnGift", mPacksButton, &ApproachOfAchievingView::OnClickGift);
}

void ApproachOfAchievingView::SetData(const ApproachOfAchievingInfo& info, int32_t type2, const std::string& itemId) {
    // Copied, since the caller's object may be gone by the time OnClickGift needs it.
    mApproach = info;
    mItemId = itemId;
    // This asks whether packs are offered at all, not whether one contains the item.
    mPacksButton->SetActive(PackOffers::AreOffered());
    std::vector<Place> places;
    // An id without a line in the table gives no row. The others keep the order of ListGoTo.
    for (int32_t id : info.ListGoTo)
        if (Place place = Approach_Of_Achieving_GotoConfig::GetDataById(id)) places.push_back(place);
    // type2 is captured by value so that the function doesn't depend on this call's variables.
    ShowRows<ApproachOfAchievingCell>(
        mPlaces, places, [type2](ApproachOfAchievingCell& cell, Place place) { cell.ShowPlace(place, type2); });
}

void ApproachOfAchievingView::OnClickGift() {
    UIManager::BackToUIMain();
    Systems().Item()->GetApproachOfAchievingController().OpenPackageListView(*mApproach, mItemId);
}
