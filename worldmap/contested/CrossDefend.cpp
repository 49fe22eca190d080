#include "worldmap/contested/CrossDefend.h"

#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/contested/ContestedTileStatusView.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

// ---- the building ----

void CrossDefendTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    StatusEndTime = int64_t{reader.EnsureGetInt("end_time")} * 1000;
    reader.Take("ab", OwnerAllianceName);
}

// "Alliance Bastion", "Kingdom Bastion"
std::string CrossDefendTileModel::Name() const { return Lang::GetString(IsOfAlliance() ? "165048" : "165049"); }

EnumSmallThroneInfoStatus CrossDefendTileModel::SmallThroneInfoStatus() const {
    // Once its time is up the bastion can be attacked, also if nobody holds it.
    if (TimeHelper::GetWorldTimestampInMilliSec() >= StatusEndTime) return EnumSmallThroneInfoStatus::Occupied;
    // A kingdom's that is held never shows as protected: only the game server knows its safe time, and turns others
    // away.
    const bool isInOwnHands = IsOfAlliance() && OwnerAllianceName == AllianceName;
    return HasOwner() && !isInOwnHands ? EnumSmallThroneInfoStatus::Battle : EnumSmallThroneInfoStatus::Protect;
}

ContestState CrossDefendTileModel::State() const {
    const EnumSmallThroneInfoStatus status = SmallThroneInfoStatus();
    if (status == EnumSmallThroneInfoStatus::Occupied) return {};
    return ContestState::Of(status, StatusEndTime);
}

void BigMapCrossDefendHud::OnBind(Binder& node) {
    node("HorizontalLayoutGroup/NameText", mNameText);
    node("OwerVerticalLayout", mOwnerPart);
    node("OwerVerticalLayout/OwnerAllianceText", mOwnerAllianceText);
    node("OwerVerticalLayout/OwnerNameText", mOwnerNameText);
}

void BigMapCrossDefendHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<CrossDefendTileModel> building = Cast<CrossDefendTileModel>(model);
    if (!building) return;
    const bool isOurs = building->TileOwnerType == EnumTileOwnerType::PlayerSelf ||
                        building->TileOwnerType == EnumTileOwnerType::PlayerAlliance;
    mNameText->SetText(building->IsOfAlliance()
                           ? Format("({0}){1}", AsTyped(building->OwnerAllianceName), building->Name())
                           : Format("(#{0}){1}", building->ServerId, building->Name()));
    mOwnerPart->SetActive(building->HasOwner());
    mOwnerNameText->SetText(AsTyped(building->OwnerName));
    mOwnerAllianceText->SetActive(building->HasAlliance());
    mOwnerAllianceText->SetText(AsTyped(building->AllianceName));
    mOwnerAllianceText->SetStyle(isOurs ? TextStyleEnum::KEL_Green_Normal_ : TextStyleEnum::KEL_Red_Normal_);
}

// ---- its window ----

namespace {

struct CrossDefendStatusModel : ContestedTileStatusView::Holder {
    int32_t Cd1 = 0, Cd2 = 0;     // seconds: for how long it must be held, and is safe then
    int32_t Score = 0;            // the points that it brings then
    int32_t Percent = 0, As = 0;  // how many percent of them count for the holder, and for the holder's side
    int32_t MaxSoldiers = 0, CurrSoldiers = 0;

    explicit CrossDefendStatusModel(const SFSObject& reply) : Holder(reply) {
        reply.Take("cd1", Cd1).Take("cd2", Cd2).Take("score", Score).Take("percent", Percent).Take("as", As);
        reply.Take("maxSoldiers", MaxSoldiers).Take("currSoldiers", CurrSoldiers);
    }
};

class CrossDefendStatusView : public ContestedTileStatusView {
public:
    void RequestStatus(const Ref<CrossDefendTileModel>& building) {
        mBuilding = building;
        Ask(building, building->Name());
    }

private:
    void OnCLickedHelpItem() override { GameHelpSpec::ShowHelpTips(Lang::GetString("bastion_rules")); }

    // The map knows the holder's name; the reply brings the picture, and what the building is worth.
    void Show(const SFSObject& reply) override {
        const CrossDefendTileModel& building = *mBuilding;
        CrossDefendStatusModel status(reply);
        status.Name = building.OwnerName;
        status.AllianceName = building.AllianceName;
        status.AllianceIcon = building.AllianceFlag;
        ShowHolder(status);

        constexpr float secondsPerHour = 3600;
        const auto hours = [](int32_t seconds) {
            return Format("{0:f0}", static_cast<float>(seconds) / secondsPerHour);
        };
        // "Whoever takes it must hold it for {0} h. Then it is safe for {1} h."
        const std::string times =
            Lang::GetString(building.IsOfAlliance() ? "165061" : "165063", hours(status.Cd1), hours(status.Cd2));
        // "Each time it is held for {1} h it brings...", "Each time it is held for {1} h it brings..."
        const std::string score = Lang::GetString(building.IsOfAlliance() ? "165062" : "165064", status.Score,
                                                  hours(status.Cd1), status.Percent, status.As);
        ShowFacts(times + "\n\n" + score);
    }

    Ref<CrossDefendTileModel> mBuilding;
};

}  // namespace

// ---- its pop-up ----

void BigMapCrossDefendTileView::Open(const Ref<CrossDefendTileModel>& model) {
    ShowBigMapView<BigMapCrossDefendTileView>()->ShowBastion(model);
}

void BigMapCrossDefendTileView::ShowBastion(const Ref<CrossDefendTileModel>& model) {
    const Callback<> showInfo = [model] {
        UIManager::CreateActionBarView<CrossDefendStatusView>()->RequestStatus(model);
    };
    ShowTile(model, model->Name());
    ResetButtons(showInfo, [&] {
        using namespace TileDetailViewHelper;
        const EnumTileOwnerType owner = model->TileOwnerType;
        const bool isOwn = owner == EnumTileOwnerType::PlayerSelf;
        AddInfo(showInfo);
        if (model->IsShielded()) return;
        if (!isOwn && owner != EnumTileOwnerType::PlayerAlliance) return AddWarButtons(owner, /*canScoutEmpty=*/false);
        // Unlike other contested buildings, it has limited room for soldiers: that is asked for first.
        AddAction("133169", ShowTroopsHelpView);                // "Reinforce"
        AddAction("110067", ShowMassMarchView);                 // "Rally"
        if (isOwn) AddAction("137424", ShowOccupiedTroopInfo);  // "Troops"
    });
}
