/*
 * Shows who marches in an army and, if it is the player's own at a resource field, how the
 * gathering goes. Open fills the gathering part at once from the map's tile model, and requests
 * the army's detail, whose reply reaches ShowArmies and becomes one row for the march and one for
 * each member. The gathering part is decided once, in ShowResources; after that a timer runs
 * ShowGathered, which renews the gathered amount and the time left of the boost.
 */
#include "worldmap/march_views/MarchArmyInfoNewView.h"

#include "airforce/core/planes/OfferedPlanes.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/PlaneTables.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "login/session/SessionSystem.h"
#include "player/switches/SwitchModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/marches/MarchQueueEntry.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

class MarchArmyInfoNewItem : public UIItem {
public:
    // A template, because the march's detail and its members are different types: both must offer
    // Name, Heroes, PlaneId, TotalTroops and Soldiers.
    void ShowTroop(const auto& troop) {  // a march, or a member of it
        mPlayerNameText->SetText(AsTyped(troop.Name));
        ShowHeroes(troop.Heroes);
        ShowPlane(troop.PlaneId);
        mTroopsText->SetText(Lang::GetString("102100", troop.TotalTroops));  // "Troops: {0:N0}"
        TroopParts::ShowSoldiers(*this, mSoldierGrid, troop.Soldiers, "{0}");
    }

private:
    void OnBind(Binder& node) override {
        node("Name/PlayerNameText", mPlayerNameText)("ArmyInfoText", mTroopsText);
        node("HeroRootRect", mHeroSeats)("ArmyGridLayout", mSoldierGrid)("AirplaneRootRect", mPlanePanel);
        node("AirplaneRootRect/mSprAirplane", mPlaneImage)("AirplaneRootRect/AirplaneNameText", mPlaneNameText);
    }

    void ShowHeroes(const std::vector<HeroesModel>& heroes) {
        constexpr size_t seatCount = 4;
        const bool isShown = !TroopParts::Switches().TowerDefence_HideHeroSwitch;
        mHeroSeats->SetActive(isShown);
        if (!isShown) return;
        RefList<HeroCardInfo> cards = TroopParts::CardsOf(heroes);
        // Pads the list with null cards, which are drawn as locked seats: two heroes give two
        // cards and two locked seats. The max keeps a longer list from being cut.
        cards.resize(std::max(cards.size(), seatCount));
        ShowItems<ItemPresenter>(mHeroSeats, cards, [](ItemPresenter& seat, const Ref<HeroCardInfo>& hero) {
            seat.SetContextScaleSize(TroopParts::HeroSize);
            if (hero)
                seat.SetContext(hero, EnumPresenterStyle::BorderIconOnlyStyle);
            else
                seat.SetPresenterStyle(EnumPresenterStyle::LockedStyle);
        });
    }

    void ShowPlane(int32_t planeId) {
        // 0 is a plane, too: -1 is none. No planes fly where everybody fights alone.
        const bool isHidden =
            planeId < 0 || TroopParts::Switches().TowerDefence_HideAirforceSwitch || User().IsSinglePVP();
        // The id is first mapped by GetExperienceAirplaneSpecId, so name and picture come from the
        // row found and not from planeId. An id without a row hides the panel, just as no plane
        // does.
        const auto row =
            isHidden
                ? nullptr
                : Air_Force_PlaneConfig::GetDataById(AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(planeId));
        mPlanePanel->SetActive(bool(row));
        if (!row) return;
        mPlaneNameText->SetText(Lang::GetString(row->Name));
        mPlaneImage->SetSprite(SpriteCollectionManager::GetSprite(Format("airplane_{0}", row->Id)));
    }

    Ref<Node> mHeroSeats, mPlanePanel, mSoldierGrid;
    Ref<StyledText> mPlayerNameText, mPlaneNameText, mTroopsText;
    Ref<AdvancedImage> mPlaneImage;
};

}  // namespace

// The view opens without rows, and they appear when the reply comes. The callback is bound to the
// view, not to the march.
void MarchArmyInfoNewView::Open(const Ref<MarchQueueEntry>& march) {
    const auto view = OpenAlert<MarchArmyInfoNewView>({.Layer = ViewLayer::ActionBarView});
    view->ShowResources(*march);
    march->System.MarchController().RequestDetail(march->Uuid, {view.Raw(), &MarchArmyInfoNewView::ShowArmies});
}

void MarchArmyInfoNewView::OnBind(Binder& node) {
    node("Frame/Content/Armies/Viewport/Content", mRows);
    const auto line = [](const char* path) { return std::string("Frame/Content/ResourceRect/") + path; };
    node("Frame/Content/ResourceRect", mGatheringPanel);
    node(line("Total/Icon"), mResourceIconImage)(line("Total/Value"), mTotalText);
    node(line("Speed/Value"), mSpeedText)(line("Speed/Added"), mAddSpeedText)(line("Gathered/Value"), mGatheredText);
    node(line("Bonus/Title"), mBonusTitleText)(line("Bonus/Value"), mBonusTimeText);
    node(line("Bonus/mBtnUseSpeedTool"), mBoostButton, [this] {
        CloseAlert();
        Systems().Buff()->ShowUseItemStatusView(EnumItemStatusType::GatheringSpeedBonus);
    });
}

// Rows are only appended, never cleared, so this must run once for each opened view.
void MarchArmyInfoNewView::ShowArmies(const Ref<MarchDetailModel>& detail) {
    AddSubitemToNode<MarchArmyInfoNewItem>(mRows)->ShowTroop(*detail);
    for (const Ref<MembersModel>& member : detail->Members)
        AddSubitemToNode<MarchArmyInfoNewItem>(mRows)->ShowTroop(*member);
}

void MarchArmyInfoNewView::ShowResources(const MarchQueueEntry& march) {
    const Ref<ResourceTileModel> field =
        Cast<ResourceTileModel>(march.System.Tiles().GetModelByLocationId(march.DstLocationId));
    // The last two tests also guard the code below: the tile may be unknown, not a resource field,
    // or still without its detail, and both pointers are dereferenced after the return.
    const bool gathers = march.IsMine() && !march.IsElsewhere() && march.DstTileType == EnumTileType::Resource &&
                         march.Stays() && field && field->ResourceTileDetailModel;
    mGatheringPanel->SetActive(gathers);
    if (!gathers) return;

    const ResourceTileDetailModel& detail = *field->ResourceTileDetailModel;
    const auto perHour = [](double perSecond) { return Round32(perSecond * TimeHelper::ONE_HOUR); };
    mResourceIconImage->SetSprite(
        SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(field->ResourceType)));
    mTotalText->SetText(Format("{0:###.###}", detail.Tq));  // digits, nothing for 0
    mSpeedText->SetText(Format("{0}/h", perHour(detail.SpdBasic)));
    // DigSpeed is the whole speed, bonus included, so the bonus is what exceeds the basic one:
    // 1000 an hour basic and 1250 in all show as +250/h. The difference is rounded, not the two
    // speeds before it.
    mAddSpeedText->SetText(Format("+{0}/h", perHour(detail.DigSpeed - detail.SpdBasic)));

    const bool isGold = field->ResourceType == EnumWorldResourceType::Gold;
    mBoostButton->SetActive(!isGold);
    mBonusTitleText->SetText(isGold ? "" : Lang::GetString("102361"));  // "Gathering boost"
    // Set once for gold, and it stays: ShowGathered returns for gold before it would write a time
    // into the same text.
    if (isGold) mBonusTimeText->SetText(Lang::GetString("135011"));     // "Gold can't be gathered faster"
    ShowGathered(*field);
    // The lambda holds its own reference to the field, so the model outlives this call even if the
    // map drops the tile.
    Timer::Every(1, {this, [this, field] { ShowGathered(*field); }}).AddTo(Disposables());
}

void MarchArmyInfoNewView::ShowGathered(const ResourceTileModel& field) {
    // Tested again on each tick, since the timer holds the field and not its detail, which can be
    // gone by then.
    if (!field.ResourceTileDetailModel) return;
    mGatheredText->SetText(Format("{0:N0}", GatheredSoFar(*field.ResourceTileDetailModel)));
    if (field.ResourceType == EnumWorldResourceType::Gold) return;
    // Without a running boost the time left may be negative; the max below shows that as zero.
    const int32_t secondsLeft =
        Systems().Buff()->DataController().GetLeftTimeToolStatus(EnumItemStatusType::GatheringSpeedBonus);
    mBonusTimeText->SetText(TimeSpec::SecondsToTimeString(std::max(secondsLeft, 0)));
}
