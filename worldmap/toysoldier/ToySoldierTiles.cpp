/*
 * Handles the toy soldier points on the map: reading them from map data, the words and model that
 * show them, and the window a tap opens. Parse fills a point and registers it with ToySoldiers(),
 * which also holds the shared start time and the player's march queue. The window offers a march,
 * a return or just details, depending on whether the point is in reach and who holds it.
 */
#include "worldmap/toysoldier/ToySoldierTiles.h"

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "activities/alliances/toysoldierhq/ToySoldierDetailView.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

// ---- the points ----

bool ToySoliderHqBaseTileModel::Status() const {
    // ReadyTime is in seconds and shared by all points; the very second it names already counts as
    // started.
    return TimeHelper::GetWorldTimestampInSec() >= ToySoldiers().ReadyTime;
}

std::string ToySoliderHqBaseTileModel::GetName() const {
    using enum EnumToySoldierHqTransferType;
    switch (Type) {
        case VehicleDef: return Lang::GetString("toy_soldier_name7");  // "Vehicle Base"
        case CopterDef: return Lang::GetString("toy_soldier_name9");   // "Helicopter Base"
        case TowerDef: return Lang::GetString("toy_soldier_hq31");     // "Headquarters"
        default: return Lang::GetString("toy_soldier_name8");          // "Commando Base"
    }
}

void ToySoliderHqBaseTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    // Read before the early return, so it is taken even when the point's own block is missing. The
    // division drops the remainder: 90500 becomes 90.
    if (reader.Contains("tshq_cd")) CdTime = reader.EnsureGetLong("tshq_cd") / 1000;
    const Ref<IDataReader> point = reader.GetObject("t_s_h_b");
    if (!point) return;
    point->Take("index", Index).Take("type", Type);
    if (point->Contains("ad")) NeighborPoints = ParseNumbers(point->EnsureGetString("ad"), ';');
    // Comes last, so the point is registered with its index, type and neighbours already read.
    ToySoldiers().AddTileModelByIndex(this);
}

// The words over a point: empty where the player's march can't reach it.
ContestState ToySoliderHqBaseTileModel::State() const {
    using enum TextStyleEnum;
    // The order of the checks decides which words win: out of reach, then not started, then
    // cooling down, then open or held. Times are compared in seconds but handed over multiplied by
    // 1000, so a ReadyTime of 900 is passed as 900000.
    if (!IsInAttackRange) return {};
    // "The battle starts in"
    if (!Status()) return {Lang::GetString("guildbattle_2"), KEL_White_Normal_, ToySoldiers().ReadyTime * 1000};
    if (AttackCdTime > TimeHelper::GetWorldTimestampInSec())
        return {Lang::GetString(Lang::CoolingDown), New_Red_Normal_, AttackCdTime * 1000};
    return {Lang::GetString(SelfOccupid ? "toy_soldier_hq21" : "toy_soldier_hq_open"), New_Green_Normal_};  // "Yours"
}

// ---- how they look ----

TileAsset ToySoldierBaseAsset(EnumToySoldierHqTransferType type) {
    using enum EnumToySoldierHqTransferType;
    using enum EnumSmallThroneInfoType;
    switch (type) {
        case CommandoDef: return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(CommandoAttack);
        case VehicleDef: return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(VehicleAttack);
        case CopterDef: return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(CopterAttack);
        default: return {};
    }
}

// The tile type is tested first: the headquarters borrows the body of a level 4 alliance area, and
// other points go by their Type. A Type that ToySoldierBaseAsset doesn't list gets an empty asset.
TileAsset ToySoliderHqTileRender::AssetOf(const ToySoliderHqBaseTileModel& point) const {
    constexpr int32_t largestFortressLevel = 4;
    if (point.TileType == EnumTileType::TOY_SOLDIER_HQ_DEF)
        return WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(largestFortressLevel);
    return ToySoldierBaseAsset(point.Type);
}

void BigMapToySoldierHqBottomeHud::SetModel(const Ref<BaseTileModel>& model) {
    // A model of another kind leaves the text as it was.
    if (const auto point = Cast<ToySoliderHqBaseTileModel>(model)) mNameText->SetText(point->GetName());
}

// ---- what a tap opens ----

void BigMapToySoliderHqTileView::Open(const Ref<ToySoliderHqBaseTileModel>& point) {
    ShowBigMapView<BigMapToySoliderHqTileView>()->ShowPoint(point);
}

void BigMapToySoliderHqTileView::ShowPoint(const Ref<ToySoliderHqBaseTileModel>& point) {
    const Callback<> showInfo = [point] { ToySoldierDetailView::Open(point); };
    // Set before the buttons are built, because AddMarchButton and the button handlers read it.
    mPoint = point;
    AttachTo(point, point->GetName());
    mTemplate->SetShareInfo(point->GetName());
    mDetails->SetActive(false);
    // The builder captures by reference and is valid only while this method runs. The details
    // action outlives it, so it takes its own copy of showInfo, which in turn holds the point.
    ResetButtons(showInfo, [&] {
        if (point->IsInAttackRange) AddMarchButton();
        AddAction("115331", [this, showInfo] {  // "Details"
            showInfo();
            CloseAlert();
        });
    });
}

// The choice is made when the buttons are built, not when one is tapped.
void BigMapToySoliderHqTileView::AddMarchButton() {
    if (mPoint->SelfOccupid)
        AddAction("108725", [this] { CallTroopsHome(); });  // "Return"
    else if (ToySoldiers().HasMarchQueue())  // it goes on from where it stands; otherwise he chooses its troops
        AddAction("108720", [this] { SendTroopsOn(); });  // "Camp"
    else
        AddAction("108720", TileDetailViewHelper::ShowMarchView);  // "Camp"
}

// The rest time is checked at the tap, as it may run out while the window is open. With an
// AttackCdTime of 500, a tap at 499 gets the toast and leaves the window open; at 500 the march
// goes.
void BigMapToySoliderHqTileView::SendTroopsOn() {
    // "Your troops have to rest before they can go on."
    if (TimeHelper::GetWorldTimestampInSec() < mPoint->AttackCdTime) return ToastOf("toy_soldier_hq23");
    World().MarchController().SendToySoldierMarch(mPoint);
    CloseAlert();
}

void BigMapToySoliderHqTileView::CallTroopsHome() {
    // Captures only this, so it can be copied into the confirm alert and run after the method has
    // returned. From the headquarters the troops leave at once; elsewhere the player is asked
    // first.
    const auto goHome = [this] {
        ToySoldiers().Return();
        CloseAlert();
    };
    if (mPoint->TileType == EnumTileType::TOY_SOLDIER_HQ_DEF) return goHome();
    UIManager::CreateConfirmAlert(Lang::GetString("toy_soldier_hq26"), {this, goHome});  // "Call your troops home..."
}
