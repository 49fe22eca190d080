/*
 * Reads the alliance arena's buildings from the server's data, picks their models on the map, and
 * opens their pop-up and status window. Parse settles one status and one end time, from which both
 * State and the pop-up's choice of buttons follow. The pop-up's info action opens the status
 * window, which asks for the building's details and fills in kingdom and holder when the reply
 * comes.
 */
#include "worldmap/arena/AllianceArenaTiles.h"

#include "ui/ViewParts.h"
#include "worldmap/contested/ContestedTileStatusView.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/popups/TileDetailViewHelper.h"

// ---- the building ----

std::string AllianceArenaTileModel::Name() const {
    // "Arena Centre", "Arena Base"
    return Lang::GetString(TileType == EnumTileType::ALLIANCE_ARENA_CENTER ? "guildbattle_58" : "guildbattle_59");
}

// As long as it is protected, nothing else counts.
void AllianceArenaTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    // Widened to 64 bits before the multiplication: 1,700,000,000 seconds times 1000 would
    // overflow 32 bits.
    const int64_t protectedUntil = int64_t{reader.EnsureGetInt("pt")} * 1000;
    const bool isProtected = TimeHelper::GetWorldTimestampInMilliSec() < protectedUntil;
    Range = reader.EnsureGetInt("range");
    // While protection lasts, status and end_time aren't even read: with pt a minute ahead, the
    // status is Protect and the end is pt. The choice is made at parsing, so the passing of pt
    // alone doesn't change these fields.
    SmallThroneInfoStatus =
        isProtected ? EnumSmallThroneInfoStatus::Protect : EnumSmallThroneInfoStatus{reader.EnsureGetInt("status")};
    StatusEndTime = isProtected ? protectedUntil : int64_t{reader.EnsureGetInt("end_time")} * 1000;
}

ContestState AllianceArenaTileModel::State() const { return ContestState::Of(SmallThroneInfoStatus, StatusEndTime); }

TileAsset AllianceArenaRender::AssetOf(const AllianceArenaTileModel& building) const {
    // The arena borrows its looks: the centre has the big throne's body, a base that of a small
    // throne.
    return building.TileType == EnumTileType::ALLIANCE_ARENA_CENTER
               ? WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo()
               : WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType::CommandoAttack);
}

// ---- its window ----

namespace {

class AllianceArenaStatusView : public ContestedTileStatusView {
public:
    AllianceArenaStatusView() : ContestedTileStatusView("alliancearenastatusview") {}

    void RequestStatus(const Ref<AllianceArenaTileModel>& building) {
        // Set before asking, because the record button takes its place and name from here.
        mBuilding = building;
        Ask(building, building->Name());
    }

private:
    void OnBind(Binder& node) override {
        ContestedTileStatusView::OnBind(node);
        node("Bottom/RecordButton", [this] {  // its fights are kept with those for small thrones
            ThroneHistoryKingView::Open(EnumTileType::SmallThrone, mBuilding->LocationId, mBuilding->Name());
        });
    }
    void OnCLickedHelpItem() override { SmallThroneRuleDescriptionView::Open(ThroneRuleType::AllianceArena); }

    void Show(const SFSObject& reply) override {
        ShowKingdom(reply.EnsureGetUtfString("kingdomName"));
        ShowHolder(Holder(reply));
    }

    Ref<AllianceArenaTileModel> mBuilding;
};

}  // namespace

// ---- its pop-up ----

void BigMapAllianceArenaView::Open(const Ref<AllianceArenaTileModel>& model) {
    ShowBigMapView<BigMapAllianceArenaView>()->ShowBuilding(model);
}

void BigMapAllianceArenaView::ShowBuilding(const Ref<AllianceArenaTileModel>& model) {
    // Captures the model by value, so the callback keeps it alive and can still run after
    // ShowBuilding has returned.
    const Callback<> showInfo = [model] {
        UIManager::CreateActionBarView<AllianceArenaStatusView>()->RequestStatus(model);
    };
    ShowTile(model, model->Name());
    ResetButtons(showInfo, [&] {
        using enum EnumSmallThroneInfoStatus;
        const EnumSmallThroneInfoStatus status = model->SmallThroneInfoStatus;
        // Idle alone isn't free: the tile must also have no owner. A free, embattled or occupied
        // building gets both info and war buttons, a protected one just info.
        const bool isFree = status == Idle && model->TileOwnerType == EnumTileOwnerType::PlayerNone;
        if (isFree || status == Protect || status == Battle || status == Occupied) AddInfo(showInfo);
        if (isFree || status == Battle || status == Occupied)
            AddWarButtons(model->TileOwnerType, /*canScoutEmpty=*/false);
    });
}
